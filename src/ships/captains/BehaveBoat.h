// What the behaviours of ships share.
#pragma once

#include "ai/BehaveProject.h"
#include "ships/captains/BrainBoat.h"

class BehaveBoat : public BehaveProject {
public:
    void InitialiseData() override;

protected:
    Ref<BrainBoat> _brainBoatOwner;
    Ref<ActorLogicBoat> _actorBoatOwner;
};
