// Ground on which one slides.
#pragma once

#include "islands/traps/ObstacleBase.h"

// Takes the notices of hoppers entering and leaving; as it derives straight from ObstacleBase, it
// has no start or stop.
class ObstacleIceRink : public ObstacleBase {
    DESCRIBED(ObstacleIceRink)
public:
    void OnHopperEnteredTriggerVolume(int triggerGroupId, const Hopper& hopper) override;
    void OnHopperExitedTriggerVolume(int triggerGroupId, const Hopper& hopper) override;
};
