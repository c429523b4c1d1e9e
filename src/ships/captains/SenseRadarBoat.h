// All ships and turrets around, whichever side they are on.
#pragma once

#include "ai/SenseBase.h"

class ActorLogicProject;

class SenseRadarBoat : public SenseBase {
public:
    static constexpr float TIME_BETWEEN_UPDATE = 1;

    SenseRadarBoat(ActorLogicProject& owner, KnowledgeSystemBase& knowledgeSystem, float range,
                   float period = TIME_BETWEEN_UPDATE);

protected:
    void UpdateSense() override;
};
