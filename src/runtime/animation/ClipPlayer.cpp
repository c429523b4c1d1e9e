/*
 * Plays one clip of an animation at a time on its object. `Prepare` makes a state for each clip
 * when first needed, and `_current` is an index into them. `Play` starts a clip; in each frame
 * `Advance` moves its playhead, raises the events on the way and lets `Sample` write the values.
 * `_starts` grows with each start and each stop, which is how a running `Advance` notices that a
 * handler has changed what is playing.
 */
#include "runtime/animation/ClipPlayer.h"

#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(ClipPlayer, Animated, _animation, _defaultClip, _playOnActivation, _isForTheEye, Operation(Play), Stop,
         Operation(Play, const std::string&))

void ClipPlayer::Prepare() {
    // Filled once and cleared only by `SetAnimation`, so pointers to states from `Clip` hold until
    // then.
    if (!_clips.empty() || !_animation) return;
    for (const auto& clip : _animation->Clips()) {
        State& state = _clips.emplace_back();
        state._clip = clip.get();
        state.Loop = clip->isLoop;
        if (clip->name == _defaultClip) _current = _clips.size() - 1;
    }
}

void ClipPlayer::SetAnimation(Animation* animation) {
    // Must come first, since it still needs the old states. SIZE_MAX below fits no index, so the
    // next `Sample` binds anew.
    Stop();
    _animation = animation;
    _clips.clear();
    _current = 0;
    _boundTo = SIZE_MAX;
}

ClipPlayer::State* ClipPlayer::Clip(const std::string& name) {
    Prepare();
    const auto found =
        std::find_if(_clips.begin(), _clips.end(), [&](const State& state) { return state._clip->name == name; });
    return found == _clips.end() ? nullptr : &*found;
}

ClipPlayer::State* ClipPlayer::Default() {
    Prepare();
    // A default that is named but missing gives null, not the first clip.
    if (!_defaultClip.empty()) return Clip(_defaultClip);
    return _clips.empty() ? nullptr : &_clips.front();
}

ClipPlayer::State* ClipPlayer::Current() {
    Prepare();
    return _clips.empty() ? nullptr : &_clips[_current];
}

void ClipPlayer::OnActivation() {
    Animated::OnActivation();
    if (_playOnActivation && _animation) Play();
}
void ClipPlayer::OnDeactivation() {
    Animated::OnDeactivation();
    Stop();
}

bool ClipPlayer::Play() {
    const State* const clip = Default();
    return clip && Play(clip->Name());
}

bool ClipPlayer::Play(const std::string& name) {
    State* const clip = Clip(name);
    if (!clip) Log::Warning("There is no clip \"" + name + "\"", this);
    if (!clip || !Object().IsActive()) return false;
    const size_t place = size_t(clip - _clips.data());
    // Playing the running clip again neither restarts it nor counts as a start.
    if (_isPlaying && place == _current) return true;
    // Before `_current` changes, because `Stop` rewinds the clip it points to.
    if (_isPlaying) Stop();
    _current = place;
    _isPlaying = true;
    ++_starts;
    clip->_head.Begin();
    if (IsThrough()) Sample();  // else a picture would show what was before
    return true;
}

void ClipPlayer::Stop() {
    // A second call does nothing. The time goes back to 0 but nothing is written, so the object
    // keeps its last look.
    if (!std::exchange(_isPlaying, false)) return;
    _clips[_current].SetTime(0);
    ++_starts;
}

void ClipPlayer::Select(const std::string& name) {
    Stop();
    if (const State* const clip = Clip(name)) _current = size_t(clip - _clips.data());
}

void ClipPlayer::Rewind(const std::string& name) {
    if (State* const clip = Clip(name)) clip->SetTime(0);
}

void ClipPlayer::Sample() {
    const State* const clip = Current();
    if (!clip) return;
    // Targets are looked up again only when the clip changes, not in each frame.
    if (_boundTo != _current) {
        _bound = BoundClip(*clip->_clip, Object());
        _boundTo = _current;
    }
    _bound.Write(clip->Time());
}

void ClipPlayer::Advance(float seconds) {
    if (!_isPlaying) return;
    State& clip = _clips[_current];
    const uint32_t starts = _starts;
    // A handler may stop the clip, start another, slow it down or set its time: then the rest waits.
    const auto raise = [&](const AnimationClip::Event& event) {
        const float time = clip.Time(), speed = clip.Speed;
        Raise(event);
        return starts == _starts && clip.Speed == speed && clip.Time() == time;
    };
    // The last picture is written before the time goes back to 0. This runs before the events at
    // the very end, so their handlers find the player stopped and may start a clip.
    const auto end = [&] {
        Sample();
        clip.SetTime(0);
        _isPlaying = false;
    };
    clip._head.Advance(*clip._clip, clip.Loop, seconds * clip.Speed, raise, end);
    // Skipped after the end, or the rewound time would replace the last picture; also after a new
    // start, which has already written its own.
    if (_isPlaying && starts == _starts) Sample();
}

void ClipPlayer::Raise(const AnimationClip::Event& event) {
    // `insert` succeeds once for each operation, so a looping clip does not repeat the warning on
    // every pass.
    if (!RaiseAnimationEvent(event, Object()) && _unheard.insert(event.operation).second)
        Log::Warning("Nothing has the operation \"" + event.operation + "\" of an animation event", this);
}
