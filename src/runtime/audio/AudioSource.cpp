/*
 * Keeps the list of playing sources and moves their positions on by time and pitch, apart from any
 * sound output. Play and Stop change the list and _isPlaying together, so a source stands in it at
 * most once. In each clock phase AudioClock advances them, stops those at their end and measures
 * their speed towards the listener, which HeardFrom turns into a change of pitch.
 */
#include "runtime/audio/AudioSource.h"

#include <algorithm>
#include <cmath>

#include "runtime/core/Application.h"
#include "runtime/core/Game.h"
#include "runtime/core/Time.h"
#include "runtime/core/Transform.h"

DESCRIBE(AudioSource, Component, _clip, _output, _loop, _volume, _pitch, _pan, _spatialBlend, _rolloff, _minDistance,
         _maxDistance, _rolloffCurve, _dopplerLevel, _spread, _reverbMix, _playOnActivation, PlayPosition)
DESCRIBE(AudioListener, Component)

namespace {

constexpr float SpeedOfSound = 343;
constexpr float LongestMove = 20;  // in a frame: beyond it the source was put elsewhere

std::vector<AudioSource*> playing;
std::vector<AudioListener*> listeners;
AudioListener::Ear lastEar;

}  // namespace

const std::vector<AudioSource*>& AudioSource::Playing() { return playing; }

// Moves all sounds on, before the frame hooks.
class AudioClock {
public:
    static void Advance() {
        static bool wasPaused = false;
        // The exchange yields the state of the previous call, so the first one after a pause still
        // counts 0 seconds and the sounds do not leap.
        const float seconds = std::exchange(wasPaused, Application::IsPaused()) ? 0 : Time::UnscaledDelta();
        if (Application::IsPaused()) return;
        const Vec3 ear = AudioListener::Now().place;
        // Goes through a copy, because Stop erases from the list itself.
        for (AudioSource* source : std::vector(playing)) {
            if (!source->_played) {
                source->Stop();
                continue;
            }
            source->_playPosition += seconds * std::max(source->_pitch, 0.01f);
            const float length = source->_played->Length();
            if (source->_playPosition >= length) {
                // The surplus is kept: 2.5 in a clip of 2 seconds goes on at 0.5. A clip without
                // length ends even when looped, as fmod by zero gives no number.
                if (source->_loop && length > 0) source->_playPosition = std::fmod(source->_playPosition, length);
                else {
                    source->Stop();
                    continue;
                }
            }
            const Vec3 place = source->transform().Position();
            const float moved = Distance(place, source->_lastPlace);
            const bool isMove = source->_hasLastPlace && seconds > 0 && moved < LongestMove;
            // Both distances use the present ear, so only the source's own movement counts. From
            // 10 to 9 metres in 0.02 seconds is 50 metres a second.
            source->_approach = isMove ? (Distance(source->_lastPlace, ear) - Distance(place, ear)) / seconds : 0;
            source->_lastPlace = place;
            source->_hasLastPlace = true;
        }
    }
};
static const int advancing = (Game::InPhase(Phase::SOUND_CLOCK, &AudioClock::Advance), 0);

void AudioSource::Play() {
    if (!_clip || !IsRunning()) return;
    // A position set while it was silent stays as the starting point.
    if (_isPlaying) _playPosition = 0;
    else playing.push_back(this);
    _played = _clip;
    _isPlaying = true;
    // The object may have moved while silent, and that way must not count as speed.
    _hasLastPlace = false;
    _approach = 0;
    ++_plays;
}
void AudioSource::Stop() {
    if (std::exchange(_isPlaying, false)) std::erase(playing, this);
    // Also drops a position that was set while nothing played.
    _playPosition = 0;
}
void AudioSource::SetPlayPosition(float seconds) {
    const AudioClip* clip = _isPlaying ? _played.Get() : _clip.Get();
    _playPosition = std::isfinite(seconds) ? Clamp(seconds, 0, clip ? clip->Length() : 0) : 0;
    // Counts a jump like a new start, so that Plays() shows the position was set anew.
    if (_isPlaying) ++_plays;
}
void AudioSource::OnActivation() {
    if (_playOnActivation) Play();
}

float AudioSource::GainAt(float distance) const {
    // A custom curve applies from distance 0 on.
    if (distance <= _minDistance && _rolloff != RolloffMode::CUSTOM) return 1;
    const float furthest = std::max(_maxDistance, _minDistance);
    // With a minimum of 1, distance 4 gives 0.25. Beyond the maximum it falls no further, but is
    // not silent either: 1 / 500 stays 0.002.
    if (_rolloff == RolloffMode::LOGARITHMIC) return _minDistance / std::max(std::min(distance, furthest), 1e-3f);
    if (_rolloff == RolloffMode::LINEAR)
        return Clamp01(1 - (distance - _minDistance) / std::max(furthest - _minDistance, 1e-3f));
    return std::max(0.f, _rolloffCurve.At(Clamp01(distance / std::max(_maxDistance, 1e-3f))));
}

AudioSource::Heard AudioSource::HeardFrom(Vec3 ear, Quat facing) const {
    const float blend = Clamp01(_spatialBlend);
    const Vec3 way = transform().Position() - ear;
    Heard heard;
    heard.gain = std::max(_volume, 0.f) * (_output ? _output->Gain() : 1) * Lerp(1, GainAt(way.Length()), blend);
    const float side = Clamp(_pan, -1, 1);
    // The root keeps the length at 1: a pan of 0.6 gives (0.6, 0, 0.8). The inverse turns the way
    // into the listener's own axes.
    const Vec3 flat{side, 0, std::sqrt(1 - side * side)}, placed = facing.Inverse() * way.Normalised();
    // Full blend with a spread of 90 degrees leaves half the direction.
    const float directed = blend * (1 - Clamp01(_spread / 180));
    heard.direction = (flat * (1 - directed) + placed * directed).Normalised();
    // The limit of 200 keeps the divisor at 143 or more. Approaching at 43 gives 343 / 300, about
    // 1.14 times the pitch.
    const float doppler = SpeedOfSound / (SpeedOfSound - Clamp(_approach * _dopplerLevel * blend, -200, 200));
    heard.pitch = std::max(_pitch, 0.01f) * doppler;
    return heard;
}

AudioListener::Ear AudioListener::Now() {
    if (!listeners.empty()) lastEar = {listeners[0]->transform().Position(), listeners[0]->transform().Rotation()};
    return lastEar;
}
void AudioListener::OnActivation() { listeners.push_back(this); }
void AudioListener::OnDeactivation() {
    Now();
    std::erase(listeners, this);
}
