// All ships, however far.
#pragma once

#include "ai/SenseBase.h"

// The constructor settles everything the base class asks for beyond owner and knowledge; the
// search itself is in UpdateSense.
class SenseRadarStorm : public SenseBase {
public:
    static constexpr float TIME_BETWEEN_UPDATE = 0.75f;  // seconds

    SenseRadarStorm(ActorLogicBase& owner, KnowledgeSystemBase& knowledgeSystem)
        : SenseBase(owner, knowledgeSystem, 0, TIME_BETWEEN_UPDATE) {}

protected:
    void UpdateSense() override;
};
