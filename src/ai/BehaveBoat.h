// What the behaviours of ships share.
#pragma once

#include "ai/BehaveProject.h"
#include "ai/BrainBoat.h"

class BehaveBoat : public BehaveProject {
public:
    void InitialiseData() override;

protected:
    // T::ID picks the behaviour and the cast is unchecked, so the brain must hand out a T for that
    // number.
    template <class T>
    T* Push(eBType stack, bool replace) {
        return static_cast<T*>(_brainBoatOwner->PushBehaviour(T::ID, stack, replace));
    }

    Ref<BrainBoat> _brainBoatOwner;
    Ref<ActorLogicBoat> _actorBoatOwner;
};
