/*
 * Plays music on two tracks that take turns, so that one piece can fade in while the other fades
 * out. BeginMusic switches to the other track and starts its source; BeginMusicFade notes the time
 * and both mixer levels. UpdateMusicFade moves the levels until EndMusicFade sets the final ones
 * and stops the source that is not current. Fading out uses the same path with no current track,
 * so both go to silence.
 */
#include "engine/core/Easing.h"
#include "presentation/audio/SoundFacade.h"
#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"

void SoundFacade::CreateMusicTracks() {
    const std::array outputs{_mixerGroupMusicTrack1, _mixerGroupMusicTrack2};
    for (size_t i = 0; i < _musicTracks.size(); ++i) {
        MusicTrack& track = _musicTracks[i];
        track.source = SceneObject::Create(Format("Music{0}", i + 1), &Object()).Add<AudioSource>();
        track.source->_output = outputs[i];
        // Both tracks begin silent; only a fade raises one of them.
        SetMixerParameter(track.parameter, VOLUME_DB_MIN);
    }
}

SoundFacade::MusicTrack* SoundFacade::CurrentTrack() {
    // A state is one higher than the index of its track, because NONE has no track.
    return _currentMusicState == eMusicState::NONE ? nullptr : &_musicTracks[size_t(_currentMusicState) - 1];
}

void SoundFacade::PlayMusic(const std::string& soundGroupID, float crossFadeTime, bool allowRetrigger, bool looping) {
    if (_instance) _instance->BeginMusic(soundGroupID, crossFadeTime, allowRetrigger, looping);
}
void SoundFacade::BeginMusic(const std::string& soundGroupID, float crossFadeTime, bool allowRetrigger, bool looping) {
    const auto found = _musicLookup.find(soundGroupID);
    if (found == _musicLookup.end()) return Log::Error("No Music with Group ID Key: " + soundGroupID);
    const Ref<SoundFacadeMusicInfo> music = found->second;
    if (_currentMusicInfo == music && !allowRetrigger) return;
    _currentMusicInfo = music;
    // From NONE the music begins on TRACK1.
    _currentMusicState = _currentMusicState == eMusicState::TRACK1 ? eMusicState::TRACK2 : eMusicState::TRACK1;
    AudioSource& source = *CurrentTrack()->source;
    // This track may still be fading out an older piece, which is cut off here.
    source.Stop();
    source._clip = music->GetClip();
    source._volume = music->_pVolume();
    source._pan = music->_pPan();
    source._loop = looping;
    source.Play();
    BeginMusicFade(crossFadeTime);
    OnMusicInfoChanged(music);  // last: who hears of it may play other music
}

void SoundFacade::FadeMusicOut(float fadeTime) {
    _currentMusicState = eMusicState::NONE;
    BeginMusicFade(fadeTime);
}

// Towards the present track, or to silence.
void SoundFacade::BeginMusicFade(float duration) {
    // Starting from the present levels lets a fade interrupt another one without a jump.
    for (MusicTrack& track : _musicTracks) track.fadeStartDB = MixerParameter(track.parameter);
    _musicFadeStartTime = Time::RealNow();
    _musicFadeDuration = duration;
    _isMusicFading = true;
    if (duration == 0) EndMusicFade();
}

void SoundFacade::UpdateMusicFade() {
    const float elapsed = float(Time::RealNow() - _musicFadeStartTime);
    // Checked before easing, so the elapsed time stays below the duration there.
    if (elapsed >= _musicFadeDuration) return EndMusicFade();
    for (const MusicTrack& track : _musicTracks) {
        const bool isCurrent = &track == CurrentTrack();
        SetMixerParameter(
            track.parameter,
            Easing::Ease(isCurrent ? Easing::EaseType::EaseOutCircle : Easing::EaseType::EaseInCircle, elapsed,
                         _musicFadeDuration, track.fadeStartDB, isCurrent ? VOLUME_DB_MAX : VOLUME_DB_MIN));
    }
}

void SoundFacade::EndMusicFade() {
    _isMusicFading = false;
    for (const MusicTrack& track : _musicTracks) {
        const bool isCurrent = &track == CurrentTrack();
        SetMixerParameter(track.parameter, isCurrent ? VOLUME_DB_MAX : VOLUME_DB_MIN);
        // Stopped only now, when its level is at the minimum.
        if (!isCurrent) track.source->Stop();
    }
    if (_currentMusicState != eMusicState::NONE) return;
    // Cleared before the listeners are told, so that music they start in response is not wiped out
    // again.
    _currentMusicInfo = nullptr;
    OnMusicInfoChanged(nullptr);
}
