/*
 * Works out how loud a mixer group is and writes it to the mixer after each change of mute, volume
 * or multipliers.
 */
#include "presentation/audio/SoundFacadeGroupSettings.h"

#include "presentation/audio/SoundFacade.h"

void SoundFacadeGroupSettings::_pMute(bool mute) {
    _mute = mute;
    ApplyEffectiveVolumeToMixer();
}
void SoundFacadeGroupSettings::_pVolume(float volume) {
    _volume = volume;
    ApplyEffectiveVolumeToMixer();
}

float SoundFacadeGroupSettings::_pEffectiveVolumeDB() const {
    if (_mute) return SoundFacade::VOLUME_DB_MIN;
    // A volume of 0.5 with multipliers of 0.5 and 0.8 gives 0.2, which is then turned into
    // decibels.
    float volume = _volume;
    for (const auto& multiplier : _activeVolumeMultipliers) volume *= multiplier->_pVolume();
    return SoundFacade::ConvertLinearToLogarithmicValue(volume);
}

void SoundFacadeGroupSettings::ApplyEffectiveVolumeToMixer() const {
    if (_mixer) _mixer->SetParameter(_groupVolumeExposedParameterName, _pEffectiveVolumeDB());
}

Ref<SoundFacadeGroupSettings::VolumeMultiplier> SoundFacadeGroupSettings::AddVolumeMultiplier(float volume) {
    // Held by pointer, so that a multiplier keeps its address when the vector grows.
    auto& multiplier = *_activeVolumeMultipliers.emplace_back(std::make_unique<VolumeMultiplier>());
    // Must be set before the volume, whose setter calls it.
    multiplier._OnVolumeChanged = [this] { ApplyEffectiveVolumeToMixer(); };
    multiplier._pVolume(volume);
    return multiplier;
}
void SoundFacadeGroupSettings::RemoveVolumeMultiplier(const Ref<VolumeMultiplier>& multiplier) {
    std::erase_if(_activeVolumeMultipliers, [&](const auto& active) { return multiplier == active.get(); });
    ApplyEffectiveVolumeToMixer();
}
