// Who steps into it gets slow, cannot jump, and goes down.
#pragma once

#include "islands/traps/ObstacleTrapBase.h"

class ObstacleQuickSand : public ObstacleTrapBase {
    DESCRIBED(ObstacleQuickSand)
public:
    void StopOperation() override;
    void OnHopperEnteredTriggerVolume(int triggerGroupId, const Hopper& hopper) override;
    void OnHopperExitedTriggerVolume(int triggerGroupId, const Hopper& hopper) override;
};
