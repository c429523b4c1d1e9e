// How a sound is played, besides its group and place.
#pragma once

#include <string>

#include "runtime/core/Callback.h"

class SoundFacadeSoundEffectInfo;

struct SoundRequest {
    float delay = 0;  // real seconds
    // Two seconds after the sound has ended; never when another sound has taken its source.
    Callback<void(SoundFacadeSoundEffectInfo&)> onCompletedAction = nullptr;
    std::string tagName = {};
    std::string spawnBehaviour = "SoundSpawnBehaviourBase";  // see SoundSpawnBehaviour
};
