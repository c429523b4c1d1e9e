// Plays clips by name, one at a time.
#pragma once

#include <set>

#include "runtime/animation/Animated.h"
#include "runtime/animation/Animation.h"

class ClipPlayer : public Animated {
    DESCRIBED(ClipPlayer)
public:
    // One clip as this player plays it.
    class State {
    public:
        float Speed = 1;  // below 0 it plays backwards, without events
        bool Loop = false;

        float Time() const { return _head.time; }  // where it stands, and where Play begins
        void SetTime(float seconds) { _head.time = seconds; }
        const std::string& Name() const { return _clip->name; }
        float Length() const { return _clip->length; }
        float NormalisedTime() const { return Length() > 0 ? Time() / Length() : 0; }
        void SetNormalisedTime(float share) { SetTime(share * Length()); }

    private:
        friend class ClipPlayer;
        Ref<const AnimationClip> _clip;
        Playhead _head;
    };

    // Goes on when it plays already. False, and nothing plays, for an unknown name or an inactive object.
    bool Play();  // the default clip
    bool Play(const std::string& name);
    void Stop();                           // at time 0; the values stay
    void Select(const std::string& name);  // becomes the present clip, for Sample; nothing plays
    void Rewind(const std::string& name);  // to time 0
    void Sample();                         // writes the present clip's values, playing or not, and raises no event
    bool IsPlaying() const { return _isPlaying; }
    // None for an unknown name.
    State* Clip(const std::string& name);
    State* Default();
    State* Current();  // the clip that plays or played last, else the default one
    void SetAnimation(Animation* animation);
    void SetPlayOnActivation(bool on) { _playOnActivation = on; }

    bool IsForTheEye() const override { return _isForTheEye; }
    void OnActivation() override;
    void OnDeactivation() override;

protected:
    void Advance(float seconds) override;

private:
    void Prepare();
    void Raise(const AnimationClip::Event& event);

    Ref<Animation> _animation;
    std::string _defaultClip;  // the first one when none
    bool _playOnActivation = true;
    bool _isForTheEye = false;  // nothing asks where what it moves is

    std::vector<State> _clips;
    size_t _current = 0;
    BoundClip _bound;  // of the current one
    size_t _boundTo = SIZE_MAX;
    bool _isPlaying = false;
    uint32_t _starts = 0;            // how often something began or was stopped
    std::set<std::string> _unheard;  // events that nobody has an operation for
};
