#include "presentation/audio/SoundFacadePooledElement.h"

#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"

DESCRIBE(SoundFacadePooledElement, Component)

void SoundFacadePooledElement::OnCreation() { _audioSource = Object().Add<AudioSource>(); }

std::string SoundFacadePooledElement::ClipName() const {
    return _audioSource->_clip ? std::filesystem::path(_audioSource->_clip->Name()).filename().string() : "";
}

Ref<AudioSource> SoundFacadePooledElement::LoadAudio(SoundFacadeSoundEffectInfo& effect, const SoundRequest& request,
                                                     const SoundSpawnBehaviour& behaviour, Vec3 position,
                                                     const Ref<Transform>& followTarget, bool isModified, bool isLoop) {
    // Who still holds the source for an earlier sound must not change this one.
    if (!isModified) _audioSource = Renew(*_audioSource);
    _audioSource->_clip = effect.GetClip();
    _audioSource->_output = effect._pMixerGroup();
    _audioSource->_loop = isLoop;
    _soundEffectInfo = effect;
    _onCompletedBespoke = request.onCompletedAction;
    _tag = request.tagName;
    _timerReturn = 0;
    _trackableTransform = followTarget;
    transform().SetPosition(followTarget ? followTarget->Position() : position);
    if (isModified && !behaviour._pRetrigger) {
        behaviour.OnSoundContinue(*_audioSource);
        return _audioSource;
    }
    _startTime = Time::RealNow() + request.delay;
    _isStartPending = true;
    _isHeld = isLoop;
    if (request.delay == 0) StartPlaying();
    return _audioSource;
}

void SoundFacadePooledElement::StartPlaying() {
    _isStartPending = false;
    _soundEffectInfo->_pAudioSourceSettings().ApplyTo(*_audioSource);
    _audioSource->_volume = _soundEffectInfo->_pVolumeMulti();
    _audioSource->Stop();  // also what plays on when the effect has no clip
    _audioSource->Play();
}

bool SoundFacadePooledElement::UpdateElement() {
    if (_isStartPending) {
        if (Time::RealNow() >= _startTime) StartPlaying();
        return false;
    }
    if (_isHeld || _audioSource->IsPlaying() || !Object().IsActive()) return false;
    _timerReturn += Time::Delta();
    if (_timerReturn < TIME_BEFORE_RETURN) return false;
    // The callback may start its next sound on this very source: then it is still in use.
    std::exchange(_onCompletedBespoke, nullptr)(*_soundEffectInfo);
    return _timerReturn >= TIME_BEFORE_RETURN;
}

// Pooled things are put away as soon as they have done their work; their last sound stays where they were.
void SoundFacadePooledElement::LateUpdateElement() {
    if (_trackableTransform && !_isHeld && !_trackableTransform->Object().IsActive()) _trackableTransform = nullptr;
    if (_trackableTransform) transform().SetPosition(_trackableTransform->Position());
}

void SoundFacadePooledElement::Stop() {
    _audioSource->Stop();
    _audioSource->_volume = 0;
    _isStartPending = _isHeld = false;
}

void SoundFacadePooledElement::OnHijack() {
    _audioSource->Stop();
    _isStartPending = false;
    _onCompletedBespoke = nullptr;
}
