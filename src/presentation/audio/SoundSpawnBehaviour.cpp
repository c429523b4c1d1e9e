/*
 * Finds by its exact name how a request treats a sound of its group that is there already.
 */
#include "presentation/audio/SoundSpawnBehaviour.h"

#include "runtime/core/Log.h"

const SoundSpawnBehaviour& SoundSpawnBehaviour::Get(const std::string& name) {
    // Static, as references to entries are returned. The base behaviour must stay first, since
    // unknown names get it.
    static constexpr SoundSpawnBehaviour behaviours[] = {
        {"SoundSpawnBehaviourBase", false, true, 0, 0},
        {"SoundSpawnBehaviourRetrigger", true, true, 0, 0},
        {"SoundSpawnBehaviourIncreasePitch", true, false, 0.1f, 0},
        {"SoundSpawnBehaviourIncreaseExistingVolume", true, false, 0, 0.1f},
    };
    for (const SoundSpawnBehaviour& behaviour : behaviours)
        if (name == behaviour._pBehaviourName) return behaviour;
    Log::Error("There is no sound spawn behaviour \"" + name + "\"");
    return behaviours[0];
}
