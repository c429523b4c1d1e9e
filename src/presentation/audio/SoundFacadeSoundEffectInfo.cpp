/*
 * Gives a pooled element what it needs for one sound of a group: a clip picked at random when the
 * sound is loaded, and the source settings when it starts to play.
 */
#include "presentation/audio/SoundFacadeSoundEffectInfo.h"

#include "engine/core/CollectionExtensions.h"

DESCRIBE(SoundFacadeSoundEffectInfo::AudioSourceSettings, void, _volume, _pitch, _stereoPan, _spacialBlend,
         _reverbZoneMix, _dopplerLevel, _spread, _volumeRolloff, _minDistance, _maxDistance, _customRolloffCurve)
DESCRIBE(SoundFacadeSoundEffectInfo, void, _soundGroupName, _audioClips, _mixerGroup, _poolPriority, _volumeMulti,
         _audioSourceSettings)
DESCRIBE(AudioSourceSettingsAsset, TovakEngine::SerializableWrapper<SoundFacadeSoundEffectInfo::AudioSourceSettings>)

void SoundFacadeSoundEffectInfo::AudioSourceSettings::ApplyTo(AudioSource& source) const {
    // Only a first value: SoundFacadePooledElement::StartPlaying replaces it with the group's
    // _volumeMulti right after this call.
    source._volume = _volume;
    source._pitch = _pitch;
    source._pan = _stereoPan;
    source._spatialBlend = _spacialBlend;
    source._reverbMix = _reverbZoneMix;
    source._dopplerLevel = _dopplerLevel;
    source._spread = _spread;
    source._rolloff = _volumeRolloff;
    source._minDistance = _minDistance;
    source._maxDistance = _maxDistance;
    // In the other modes the source keeps the curve it had.
    if (_volumeRolloff == AudioSource::RolloffMode::CUSTOM) source._rolloffCurve = _customRolloffCurve;
}

const SoundFacadeSoundEffectInfo::AudioSourceSettings& SoundFacadeSoundEffectInfo::_pAudioSourceSettings() const {
    // Static because a reference to it is returned; groups without a settings asset share it.
    static const AudioSourceSettings fallback;
    return _audioSourceSettings ? _audioSourceSettings->_pData() : fallback;
}

Ref<AudioClip> SoundFacadeSoundEffectInfo::GetClip() const {
    return CollectionExtensions::GetRandom<LooksRandom>(_audioClips);
}
