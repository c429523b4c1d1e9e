// A move that only ships make, and only with their pirate aboard: it is over when he goes ashore.
#pragma once

#include "ships/captains/BehaveBoatMove.h"

class ActorLogicBoat;

class BehaveBoatErrand : public BehaveBoatMove {
public:
    void InitialiseData() override;

protected:
    bool _pIsPirateAshore() const;

    Ref<ActorLogicBoat> _actorBoatOwner;
};
