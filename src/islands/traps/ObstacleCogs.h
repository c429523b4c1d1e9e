// Wheels that pass a pirate on.
#pragma once

#include "islands/traps/ObstacleTrapBase.h"

class ClipPlayer;
class ParticleSystem;

// Volumes of group 0 push forward, all others back.
class ObstacleCogs : public ObstacleTrapBase {
    DESCRIBED(ObstacleCogs)
public:
    void LookUpMovingParts();

    void StartOperation() override;
    void StopOperation() override;
    void OnHopperEnteredTriggerVolume(int triggerGroupId, const Hopper& hopper) override;
    void OnActivation() override;

private:
    float _forceAmount = 0;  // authored: impulse

    std::vector<Ref<ParticleSystem>> _pfxOnStart;
    std::vector<Ref<ClipPlayer>> _animsOnStart;
};
