// What a request does when a sound of its group is there already.
#pragma once

#include <string>

#include "runtime/audio/AudioSource.h"

struct SoundSpawnBehaviour {
    const char* _pBehaviourName;
    bool changesExisting;  // else every request makes a new sound
    bool _pRetrigger;      // a changed sound starts again
    float pitchStep, volumeStep;

    // An unknown name gives, after an error, "SoundSpawnBehaviourBase".
    static const SoundSpawnBehaviour& Get(const std::string& name);

    void OnSoundContinue(AudioSource& source) const {
        source._pitch += pitchStep;
        source._volume += volumeStep;
    }
};
