// The player's pirate on an island beside a real battle, which was begun from the title.
#pragma once

#include <string>

#include "islands/hopper/ActorLogicIslandHopper.h"
#include "runtime/core/SceneObject.h"
#include "ships/ActorLogicBoat.h"

class Ashore {
public:
    // In a started game; false when it leads nowhere. He flies there, which takes some seconds.
    bool Begin(const std::string& place = "Islands/Playground");
    bool Land();  // once more, when he was thrown off; the same

    Ref<SceneObject> island;
    Ref<ActorLogicBoat> ship;
    Ref<ActorLogicIslandHopper> hopper;
};
