// Lets traps run only while somebody is near.
#pragma once

#include "islands/traps/ObstacleTrapBase.h"

// What happens when somebody comes by.
class ObstacleEventBase : public ObstacleBase {
    DESCRIBED(ObstacleEventBase)
};

class ObstacleEventStartStop : public ObstacleEventBase {
    DESCRIBED(ObstacleEventStartStop)
public:
    void OnHopperEnteredTriggerVolume(int triggerGroupId, const Hopper& hopper) override;
    void OnHopperExitedTriggerVolume(int triggerGroupId, const Hopper& hopper) override;

private:
    std::vector<Ref<ObstacleTrapBase>> _obstaclesToControl;  // authored
};
