// Sounds of one topic, for the sound facade.
#pragma once

#include <vector>

#include "presentation/audio/SoundFacadeMusicInfo.h"
#include "presentation/audio/SoundFacadeSoundEffectInfo.h"
#include "runtime/core/Component.h"

// Stands in a template of the facade's folder.
class SoundFacadeGroups : public Component {
    DESCRIBED(SoundFacadeGroups)
public:
    // Authored.
    std::vector<SoundFacadeMusicInfo> _music;
    std::vector<SoundFacadeSoundEffectInfo> _soundEffectGroups;
};
