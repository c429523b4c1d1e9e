// Plays one clip at a time from its object's place.
#pragma once

#include <vector>

#include "runtime/audio/AudioClip.h"
#include "runtime/audio/Mixer.h"
#include "runtime/core/Component.h"
#include "runtime/core/Curve.h"
#include "runtime/core/Enum.h"
#include "runtime/core/Maths.h"

// What plays is reckoned from real time and pitch, with or without a sound card.
class AudioSource : public Component {
    DESCRIBED(AudioSource)
public:
    enum class RolloffMode { LOGARITHMIC = 0, LINEAR = 1, CUSTOM = 2 };

    Ref<AudioClip> _clip;     // counts from the next Play
    Ref<MixerGroup> _output;  // none: as loud as it is
    bool _loop = false;
    float _volume = 1;        // above 1 is allowed
    float _pitch = 1;         // at least 0.01
    float _pan = 0;           // -1 left to 1 right, where the blend is 0
    float _spatialBlend = 0;  // 1: heard from its place
    RolloffMode _rolloff = RolloffMode::LOGARITHMIC;
    float _minDistance = 1, _maxDistance = 500;
    Curve _rolloffCurve;                   // the volume over the distance as a share of the maximum
    float _dopplerLevel = 1, _spread = 0;  // degrees: 180 has no direction
    float _reverbMix = 1;                  // kept, not heard
    bool _playOnActivation = true;

    void Play();  // from the play position, or from the beginning when it plays
    void Stop();
    bool IsPlaying() const { return _isPlaying; }
    float PlayPosition() const { return _playPosition; }
    void SetPlayPosition(float seconds);
    const AudioClip* PlayingClip() const { return _isPlaying ? _played.Get() : nullptr; }

    void OnActivation() override;
    void OnDeactivation() override { Stop(); }

    // How loud it is at the listener, and from where.
    struct Heard {
        float gain = 0, pitch = 1;
        Vec3 direction{0, 0, 1};  // seen by the listener
    };
    Heard HeardFrom(Vec3 ear, Quat facing) const;
    float GainAt(float distance) const;
    static const std::vector<AudioSource*>& Playing();

private:
    friend class AudioClock;

    Ref<AudioClip> _played;
    bool _isPlaying = false;
    float _playPosition = 0;
    uint32_t _plays = 0;  // rises with every Play
    Vec3 _lastPlace;
    float _approach = 0;  // metres a second towards the listener
    bool _hasLastPlace = false;

public:
    uint32_t Plays() const { return _plays; }
};
DESCRIBE_ENUM(AudioSource::RolloffMode, LOGARITHMIC, LINEAR, CUSTOM)
