// What a turret has around it: ships and turrets of all sides, its own among them.
#pragma once

#include "ai/SenseBase.h"

class ActorLogicTurret;

class SenseRadarTurret : public SenseBase {
public:
    static constexpr float TIME_BETWEEN_UPDATE = 0.75f;

    SenseRadarTurret(ActorLogicTurret& owner, KnowledgeSystemBase& knowledgeSystem, float range);

protected:
    void UpdateSense() override;
};
