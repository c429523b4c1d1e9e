// A bar that goes round and sweeps pirates away.
#pragma once

#include "islands/traps/ObstacleApplyForce.h"

// Base of the turning bars: it holds side, speed and the transform to turn, and leaves the sounds
// to derived classes. Because _pSounds is pure, only a class that names both sounds can be
// created.
class ObstacleSpinner : public ObstacleApplyForce {
    DESCRIBED(ObstacleSpinner)
public:
    // Here 0 while stopped. An override decides for itself whether being stopped matters.
    virtual float _pRotationThisFrame() const;  // degrees

    void StartOperation() override;
    void StopOperation() override;
    void OnHopperEnteredTriggerVolume(int triggerGroupId, const Hopper& hopper) override;
    void OnHopperStayTriggerVolume(int triggerGroupId, const Hopper& hopper) override;
    void EachFrame() override;

protected:
    struct Sounds {
        const char *turning, *impact;
    };
    virtual Sounds _pSounds() const = 0;
    float _pSpeedDegPerSec() const { return _speedDegPerSec; }
    // Expects a speed without a side: the sign comes from _clockwise, so a negative speed would
    // turn it the other way.
    float Turned(float degreesPerSecond) const;  // in this frame, to its side

private:
    // Authored.
    bool _clockwise = false;
    float _speedDegPerSec = 360;
    Ref<Transform> _transSpinner;
};

class ObstacleSpinnerWood : public ObstacleSpinner {
    DESCRIBED(ObstacleSpinnerWood)
protected:
    Sounds _pSounds() const override { return {"GAME_OBST_TURN_WOOD", "GAME_IMPACT_WOOD"}; }
};
