/*
 * Brings up the sound system and drives it frame by frame. Initialise builds the group settings,
 * the two pools, the music tracks, the listener and the lookups by name, and only then lets the
 * frame methods work. EachFrame moves the fades and the pooled sounds; AfterEachFrame does the
 * pools' late step and the volume crossfades. A routine of its own moves the listener at the end
 * of the frame.
 */
#include "presentation/audio/SoundFacade.h"

#include "presentation/audio/AudioListenerPriority.h"
#include "presentation/audio/SoundFacadeGroups.h"
#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(SoundFacade, InitialisationObject, _mixerProject, _mixerGroupMusicTrack1, _mixerGroupMusicTrack2,
         _oneShotPoolSize, _loopingPoolSize, _music, _soundEffectGroups, _groupsFolder)

void SoundFacade::startInitialising() {
    // Ignores a call that comes while the start-up is still running.
    if (_currentState == InitialisationState::INITIALISING) return;
    _currentState = InitialisationState::INITIALISING;
    Initialise();
    _currentState = InitialisationState::FINISHED;
}

void SoundFacade::Initialise() {
    Log::Info("Initialising Sound Facade");
    _instance = this;
    CheckAuthoredMixer();
    // Built in place, since group settings can't be copied. NUM_CHANNELS is just the count and
    // gets none.
    for (int group = 0; group < int(eGroup::NUM_CHANNELS); ++group)
        _groupSettings.try_emplace(eGroup(group), _mixerProject,
                                   GetVolumeExposedParameterNameForMixerGroup(eGroup(group)));
    Object().KeepAcrossScenes();
    _oneShotPool = std::make_unique<SoundFacadePool>(Object(), _oneShotPoolSize, "OneShot");
    _loopingPool = std::make_unique<SoundFacadePool>(Object(), _loopingPoolSize, "Looping");
    CreateMusicTracks();
    CreateListener();
    FillLookups();
    ControllerDataReloader::_pInstance().RegisterObj(this);
    LoadData();
    // Comes last: the frame methods use the pools without a check and rely on this flag alone.
    _initialised = true;
}

// Only reports what is unassigned; the start-up goes on regardless.
void SoundFacade::CheckAuthoredMixer() const {
    if (!_mixerProject) Log::Error("SoundFacade - _mixerProject is unassigned!", this);
    if (!_mixerGroupMusicTrack1) Log::Error("SoundFacade - _mixerGroupMusicTrack1 is unassigned!", this);
    if (!_mixerGroupMusicTrack2) Log::Error("SoundFacade - _mixerGroupMusicTrack2 is unassigned!", this);
}

void SoundFacade::FillLookups() {
    // The facade's own sounds go in first, so one from the folder replaces an own one of the same
    // name.
    Enter(_music, _soundEffectGroups);
    if (_groupsFolder.empty()) return;
    for (const std::string& path : Resources::TemplatesBelow(_groupsFolder))
        if (auto* groups = Resources::Load<SoundFacadeGroups>(path)) Enter(groups->_music, groups->_soundEffectGroups);
}

void SoundFacade::Enter(std::vector<SoundFacadeMusicInfo>& music, std::vector<SoundFacadeSoundEffectInfo>& effects) {
    for (SoundFacadeMusicInfo& piece : music) _musicLookup[piece._pMusicGroupName()] = piece;
    for (SoundFacadeSoundEffectInfo& effect : effects) {
        _sfxLookup[effect._pSoundGroupName()] = effect;
        // Such an effect has been entered all the same; this is only a report.
        if (!effect._pMixerGroup())
            Log::Error("SoundFacade - Sound effect group \"" + effect._pSoundGroupName() +
                       "\" does not have a mixer group assigned! Consider assigning it to either GUI or Game");
    }
}

void SoundFacade::EachFrame() {
    if (!_initialised) return;
    if (_isMusicFading) UpdateMusicFade();
    if (_isGameSfxFading) UpdateGameSfxFade();
    _oneShotPool->UpdateUsedElements();
    _loopingPool->UpdateUsedElements();
}

void SoundFacade::AfterEachFrame() {
    if (!_initialised) return;
    _oneShotPool->LateUpdateUsedElements();
    _loopingPool->LateUpdateUsedElements();
    // The test itself moves each crossfade on by one step and drops those that are done. Nothing
    // called from Advance may add or remove crossfades, as the vector is being rearranged
    // meanwhile.
    std::erase_if(_volumeMultiplierCrossfades, [](const auto& fade) { return fade.Advance(); });
}

// ---- the listener ----

void SoundFacade::CreateListener() {
    // An authored child of this name is reused, and gets just the components it lacks. The
    // listener is added before the priority that switches it.
    const Transform* found = transform().FindChild("Listener");
    SceneObject& object = found ? found->Object() : SceneObject::Create("Listener", &Object());
    if (!object.Get<AudioListener>()) object.Add<AudioListener>();
    if (!object.Get<AudioListenerPriority>()) object.Add<AudioListenerPriority>();
    Start(FollowWithListener(object.transform()));
}

// The target is static, so it can be set before the facade exists; the routine reads it afresh
// each frame.
void SoundFacade::MakeAudioListenerTrackTransform(const Ref<Transform>& followTarget) {
    _audioListenerFollowTransform = followTarget;
}

// After everything that moves cameras.
Routine SoundFacade::FollowWithListener(Ref<Transform> listener) {
    while (listener) {
        co_await EndOfFrame();
        // The listener is tested again because it may have gone during the wait.
        if (const auto& target = _audioListenerFollowTransform; target && listener)
            listener->SetPose(target->Position(), target->Rotation());
    }
}
