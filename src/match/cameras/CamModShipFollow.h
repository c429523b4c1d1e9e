// How the player sees his own ship in the battle.
#pragma once

#include "presentation/camera/CamModBase.h"

class ActorLogicProject;

// From above and behind, and always looking north: the ship turns, the view does not.
class CamModShipFollow : public CamModBase {
    DESCRIBED(CamModShipFollow)
public:
    eCameraMods _pModType() const override { return eCameraMods::SHIP_FOLLOW; }
    void StartUse() override;
    void Update() override;

private:
    Vec3 Offset() const;

    // Authored.
    float _elevationAngleFromTargetGameplay = 0;  // degrees
    float _distanceFromTargetGameplay = 0;        // metres
    float _smoothingMultiplierGamePlay = 0;       // share of the way to the ship in a second
    float _positionEaseTimeGameplay = 0;          // seconds

    Ref<ActorLogicProject> _targetActor;
};
