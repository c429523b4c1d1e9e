// A chain that takes a while to get going, and to come to rest.
#pragma once

#include "islands/traps/ObstacleSpinner.h"

class ObstacleSpinnerChain : public ObstacleSpinner {
    DESCRIBED(ObstacleSpinnerChain)
public:
    // What swings out the faster it turns.
    struct CentrifugalObject {
        DESCRIBED(CentrifugalObject)
        Vec3 _eulersMin, _eulersMax;  // at rest, and at full speed
        Ref<Transform> _transform;
    };

    float _pImpactPercentage() const override;
    float _pRotationThisFrame() const override { return Turned(_speedActual); }

    void StartOperation() override;
    void OnCreation() override;
    void EachFrame() override;

protected:
    Sounds _pSounds() const override { return {"GAME_OBST_TURN_WOOD", "GAME_IMPACT_CHAIN"}; }

private:
    void SwingOut();

    // Authored.
    float _acceleration = 0;  // degrees a second²
    std::vector<CentrifugalObject> _chainTrans;

    float _speedActual = 0;  // degrees a second
};
