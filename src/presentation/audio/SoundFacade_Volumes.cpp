/*
 * Looks after the mixer's levels: the player's volume and mute for each group, temporary
 * multipliers, and the fade of the game's effects. The player's settings go to the save slot and
 * come back through LoadData. A multiplier has at most one crossfade at a time, and Advance moves
 * it by one frame. The effects fade writes its mixer parameter directly and leaves it at the
 * minimum until ResetGameSFXFade raises it.
 */
#include "engine/core/Easing.h"
#include "persistence/SaveSlotFacade.h"
#include "presentation/audio/SoundFacade.h"
#include "runtime/core/Log.h"
#include "runtime/core/Scenes.h"
#include "runtime/core/Time.h"
#include "runtime/files/Preferences.h"

using TovakEngine::SaveSlotFacade;

namespace {

// The number of the enum value is part of the saved key, so renumbering eGroup would attach saved
// settings to other groups.
std::string KeyOf(const char* prefix, SoundFacade::eGroup group) { return prefix + std::to_string(int(group)); }

}  // namespace

std::string SoundFacade::GetVolumeExposedParameterNameForMixerGroup(eGroup type) {
    switch (type) {
        case eGroup::MASTER: return MIXER_PARAM_VOL_MASTER;
        case eGroup::MUSIC_MASTER: return MIXER_PARAM_VOL_MUSIC_MASTER;
        case eGroup::SFX_MASTER: return MIXER_PARAM_VOL_SFX_MASTER;
        case eGroup::SFX_GUI: return MIXER_PARAM_VOL_SFX_GUI;
        case eGroup::SFX_GAME: return MIXER_PARAM_VOL_SFX_GAME;
        default: Log::Error("Unsupported case: " + ToText(type)); return "";
    }
}
float SoundFacade::ConvertLinearToLogarithmicValue(float linear) {
    // Full volume 1 gives 0 dB, 0.5 about -6 dB and 0.1 gives -20 dB. Zero and below have no
    // logarithm and get the minimum, which also bounds very small values.
    return linear > 0 ? std::max(VOLUME_DB_MIN, 20 * std::log10(linear)) : VOLUME_DB_MIN;
}
void SoundFacade::SetMixerParameter(const char* name, float decibels) {
    if (_mixerProject) _mixerProject->SetParameter(name, decibels);
}

// ---- the player's volumes ----

void SoundFacade::SetVolumeLevel(eGroup group, float volume, bool andSave) {
    _groupSettings.at(group)._pVolume(Clamp(volume, VOLUME_LINEAR_MIN, VOLUME_LINEAR_MAX));
    if (andSave) SaveGroupSettings(group);
}
void SoundFacade::MuteGroup(eGroup group, bool mute, bool andSave) {
    _groupSettings.at(group)._pMute(mute);
    if (andSave) SaveGroupSettings(group);
}

void SoundFacade::LoadData() {
    for (const auto& [group, settings] : _groupSettings) {
        // Passing false keeps the values just read from being written back. Mute is stored as a
        // number, and anything above 0 means muted.
        MuteGroup(group, SaveSlotFacade::GetInt(KeyOf(PREFS_KEY_PREFIX_MUTE, group)) > 0, false);
        SetVolumeLevel(group, SaveSlotFacade::GetFloat(KeyOf(PREFS_KEY_PREFIX_VOLUME, group), 1), false);
    }
}
void SoundFacade::SaveData() const {
    for (const auto& [group, settings] : _groupSettings) SaveGroupSettings(group);
}
void SoundFacade::SaveGroupSettings(eGroup group) const {
    SaveSlotFacade::SetFloat(KeyOf(PREFS_KEY_PREFIX_VOLUME, group), GetVolumeLevel(group));
    SaveSlotFacade::SetInt(KeyOf(PREFS_KEY_PREFIX_MUTE, group), IsGroupMuted(group));
}
float SoundFacade::GetChannelVolumeFromPlayerPrefs(eGroup channel) {
    return Preferences::GetFloat(KeyOf(PREFS_KEY_PREFIX_VOLUME, channel));
}

// ---- multipliers ----

Ref<SoundFacade::VolumeMultiplier> SoundFacade::AddVolumeMultiplier(eGroup group, float volume,
                                                                    float crossfadeDuration) {
    const auto multiplier = _groupSettings.at(group).AddVolumeMultiplier();
    CrossfadeVolume(multiplier, volume, crossfadeDuration);
    return multiplier;
}
void SoundFacade::RemoveVolumeMultiplier(eGroup group, const Ref<VolumeMultiplier>& volumeMultiplier,
                                         float crossfadeDuration) {
    if (!volumeMultiplier) return;
    // Captures by value, because with a crossfade it runs long after this method has returned; its
    // reference also keeps hold of the multiplier until then.
    const auto remove = [this, group, volumeMultiplier] {
        _groupSettings.at(group).RemoveVolumeMultiplier(volumeMultiplier);
    };
    // Fades to 1 first, the factor that changes nothing, so that taking the multiplier away makes
    // no jump.
    if (crossfadeDuration > 0) CrossfadeVolume(volumeMultiplier, 1, crossfadeDuration, remove);
    else remove();
}

void SoundFacade::CrossfadeVolume(const Ref<VolumeMultiplier>& multiplier, float volume, float duration,
                                  const Callback<void()>& onComplete) {
    // A new crossfade replaces the one running for the same multiplier, whose onComplete is then
    // not called.
    std::erase_if(_volumeMultiplierCrossfades, [&](const auto& fade) { return fade._volumeMultiplier == multiplier; });
    // Without a duration, or with VOLUME_CROSSFADES_MAX already running, the volume jumps to its
    // goal and onComplete runs before this method returns.
    if (duration > 0 && _volumeMultiplierCrossfades.size() < VOLUME_CROSSFADES_MAX) {
        // Change per second: from 1 to 0.4 in 2 seconds is 0.3.
        const float rate = std::abs(volume - multiplier->_pVolume()) / duration;
        _volumeMultiplierCrossfades.push_back({multiplier, volume, rate, onComplete});
        return;
    }
    multiplier->_pVolume(volume);
    onComplete();
}

// Returns true when the crossfade is over, either because it reached its end or because its
// multiplier is gone. In the latter case _onComplete is not called.
bool SoundFacade::VolumeMultiplierCrossfade::Advance() const {
    if (!_volumeMultiplier) return true;
    _volumeMultiplier->_pVolume(
        MoveTowards(_volumeMultiplier->_pVolume(), _valueEnd, _valueRate * Time::UnscaledDelta()));
    // An exact comparison works because MoveTowards lands on the end value and does not pass it.
    if (_volumeMultiplier->_pVolume() != _valueEnd) return false;
    _onComplete();
    return true;
}

// ---- the game's effects fade out ----

void SoundFacade::FadeGameSFXOut(float fadeTime, bool resetFadeOnActiveSceneChange) {
    // Removed first, so repeated calls leave one subscription at most, and a call without the
    // reset cancels an earlier one.
    Scenes::OnChanged.Remove(this, &SoundFacade::ResetGameSFXFade);
    _isGameSfxFading = fadeTime != 0;
    _gameSfxFadeStartTime = Time::RealNow();
    _gameSfxFadeDuration = fadeTime;
    _gameSfxFadeStartDB = MixerParameter(MIXER_PARAM_VOL_SFX_GAME);
    // A fade time of 0 silences the effects at once, with no update needed.
    if (!_isGameSfxFading) SetMixerParameter(MIXER_PARAM_VOL_SFX_GAME, VOLUME_DB_MIN);
    if (resetFadeOnActiveSceneChange) Scenes::OnChanged.Add(this, &SoundFacade::ResetGameSFXFade);
}

void SoundFacade::UpdateGameSfxFade() {
    const float elapsed = float(Time::RealNow() - _gameSfxFadeStartTime);
    // The step that finds the time used up clears the flag and sets the exact minimum.
    _isGameSfxFading = elapsed < _gameSfxFadeDuration;
    SetMixerParameter(MIXER_PARAM_VOL_SFX_GAME,
                      _isGameSfxFading ? Easing::Ease(Easing::EaseType::EaseInCircle, elapsed, _gameSfxFadeDuration,
                                                      _gameSfxFadeStartDB, VOLUME_DB_MIN)
                                       : VOLUME_DB_MIN);
}

void SoundFacade::ResetGameSFXFade() {
    // The reset serves one scene change only; a later fade has to ask for it again.
    Scenes::OnChanged.Remove(this, &SoundFacade::ResetGameSFXFade);
    _isGameSfxFading = false;
    SetMixerParameter(MIXER_PARAM_VOL_SFX_GAME, VOLUME_DB_MAX);
}
