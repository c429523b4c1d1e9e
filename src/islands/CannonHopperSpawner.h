// Not built yet: the cannon that fires a pirate onto an island.
#pragma once

#include "islands/LandingArea.h"
#include "islands/hopper/ActorLogicIslandHopper.h"

class CannonHopperSpawner : public Component {
    DESCRIBED(CannonHopperSpawner)
public:
    void SetUpAndGo(ActorVisualBoat& /*ship*/, const Ref<Transform>& /*target*/, const Ref<LandingArea>& /*area*/,
                    ActorLogicIslandHopper& /*hopper*/) {}
};
