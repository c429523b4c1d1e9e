// A source of a pool with the sound that it plays.
#pragma once

#include "presentation/audio/SoundFacadeSoundEffectInfo.h"
#include "presentation/audio/SoundRequest.h"
#include "presentation/audio/SoundSpawnBehaviour.h"

// Only busy elements are asked for their sound.
class SoundFacadePooledElement : public Component {
    DESCRIBED(SoundFacadePooledElement)
public:
    static constexpr float TIME_BEFORE_RETURN = 2;  // seconds of game time after the sound has ended

    const Ref<AudioSource>& _pAudioSource() const { return _audioSource; }
    const Ref<Transform>& _pTrackableTransform() const { return _trackableTransform; }
    const std::string& _pTag() const { return _tag; }
    const std::string& _pGroupName() const { return _soundEffectInfo->_pSoundGroupName(); }
    eSoundPriority _pPriority() const { return _soundEffectInfo->_pPoolPriority(); }
    std::string ClipName() const;  // without folders; empty without a clip

    // isModified: the sound of this element is changed, not replaced. The place counts when there is no target.
    Ref<AudioSource> LoadAudio(SoundFacadeSoundEffectInfo& effect, const SoundRequest& request,
                               const SoundSpawnBehaviour& behaviour, Vec3 position, const Ref<Transform>& followTarget,
                               bool isModified, bool isLoop);
    // True when the sound is over and the element can be used again.
    bool UpdateElement();
    void LateUpdateElement();
    void Stop();
    // Another sound takes the source.
    void OnHijack();

    void OnCreation() override;

private:
    void StartPlaying();

    Ref<AudioSource> _audioSource;
    Ref<SoundFacadeSoundEffectInfo> _soundEffectInfo;
    Callback<void(SoundFacadeSoundEffectInfo&)> _onCompletedBespoke;
    std::string _tag;
    float _timerReturn = 0;  // since it has ended
    double _startTime = 0;   // real time
    bool _isStartPending = false;
    bool _isHeld = false;  // a looping one until the facade stops it: its owner may stop it and play it again
    Ref<Transform> _trackableTransform;
};
