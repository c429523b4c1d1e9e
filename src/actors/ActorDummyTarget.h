// A thing that draws attention as an actor would. The game has none yet, and each answer says so.
#pragma once

#include "actors/ActorLogicBase.h"

class ActorDummyTarget : public ActorLogicBase {
    DESCRIBED(ActorDummyTarget)
public:
    static ActorDummyTarget* FindActorDummyTarget(int /*idActor*/) { return nullptr; }
    static bool DoesActorIdBelongToDummyTarget(int /*idActor*/) { return false; }

    float _pEffectiveRange() const { return 0; }
    float _pPriorityScore() const { return 0; }
};
