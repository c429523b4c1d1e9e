// A group of sound effects: the game plays it by name and hears one of its clips.
#pragma once

#include <string>
#include <vector>

#include "engine/core/SerializableWrapper.h"
#include "runtime/audio/AudioSource.h"
#include "runtime/core/Enum.h"

class AudioSourceSettingsAsset;

// When all sources are busy, a sound takes that of a lower one.
enum class eSoundPriority { BACKGROUND, ACTION, EVENT, INTERFACE };
DESCRIBE_ENUM(eSoundPriority, BACKGROUND, ACTION, EVENT, INTERFACE)

class SoundFacadeSoundEffectInfo : public Referable {
    DESCRIBED(SoundFacadeSoundEffectInfo)
public:
    struct AudioSourceSettings {
        DESCRIBED(AudioSourceSettings)
        float _volume = 1, _pitch = 1, _stereoPan = 0;
        float _spacialBlend = 0;  // 1: heard from its place
        float _reverbZoneMix = 1, _dopplerLevel = 1, _spread = 0;
        AudioSource::RolloffMode _volumeRolloff = AudioSource::RolloffMode::LOGARITHMIC;
        float _minDistance = 1, _maxDistance = 500;
        Curve _customRolloffCurve;

        void ApplyTo(AudioSource& source) const;
    };

    const std::string& _pSoundGroupName() const { return _soundGroupName; }
    const Ref<MixerGroup>& _pMixerGroup() const { return _mixerGroup; }
    eSoundPriority _pPoolPriority() const { return _poolPriority; }
    float _pVolumeMulti() const { return _volumeMulti; }
    const AudioSourceSettings& _pAudioSourceSettings() const;
    Ref<AudioClip> GetClip() const;  // any of them, or none

private:
    std::string _soundGroupName;
    std::vector<Ref<AudioClip>> _audioClips;
    Ref<MixerGroup> _mixerGroup;
    eSoundPriority _poolPriority{};
    float _volumeMulti = 1;
    Ref<AudioSourceSettingsAsset> _audioSourceSettings;  // none: default values
};

// Shared by many groups.
class AudioSourceSettingsAsset
    : public TovakEngine::SerializableWrapper<SoundFacadeSoundEffectInfo::AudioSourceSettings> {
    DESCRIBED(AudioSourceSettingsAsset)
public:
    void OnLoaded() override;
};
