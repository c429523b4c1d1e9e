// Values that glide to a goal:
//
//     Tweens::MoveLocalY(title, 0, 0.3f).Ease(Ease::OutBack).OnEnd([this] { ShowButtons(); });
//
// A tween plays by itself unless it is paused or put into a sequence. It takes its start value when it starts and
// keeps it for later plays. The handle is a value; an ended tween stays usable while one is kept.
#pragma once

#include <memory>
#include <optional>

#include "runtime/animation/Channel.h"
#include "runtime/core/Callback.h"
#include "runtime/core/Ease.h"
#include "runtime/core/Maths.h"

class SceneObject;

enum class LoopMode { Restart, BackAndForth };

// What tweens and sequences have in common.
class Playable {
public:
    struct State;

    void Play() const;  // after the end: again
    void Pause() const;
    void Rewind() const;  // start values, paused
    void Restart() const;
    void Complete() const;             // all at the end values, OnEnd inside the call; nothing without an end
    void Stop() const;                 // where it is, without OnEnd
    void MoveTo(float seconds) const;  // as if it had played for so long
    bool IsPlaying() const;            // true during a delay
    void UseRealTime() const;          // it goes on while the game's time stands still
    explicit operator bool() const { return _state != nullptr; }

protected:
    Playable() = default;
    explicit Playable(std::shared_ptr<State> state) : _state(std::move(state)) {}

    std::shared_ptr<State> _state;
};

class Tween : public Playable {
public:
    Tween() = default;

    Tween& Ease(::Ease ease);
    Tween& Overshoot(float overshoot);
    Tween& Delay(float seconds);
    // Puts the target on that value at once, and ends on the value found now.
    Tween& From(float value) { return From(Floats{value}); }
    Tween& From(Vec2 value) { return From(Floats{value.x, value.y}); }
    Tween& From(Vec3 value) { return From(Floats{value.x, value.y, value.z}); }
    Tween& From(const Floats& value);
    Tween& Relative();                                           // the goal is added to the start value
    Tween& Loops(int count, LoopMode mode = LoopMode::Restart);  // 0: without end
    Tween& OnEnd(Callback<void()> callback);

private:
    friend class Tweens;
    friend class Sequence;
    using Playable::Playable;
};

// Plays tweens in an order of its own. It plays by itself, too.
class Sequence : public Playable {
public:
    Sequence();

    Sequence& Append(const Tween& tween);
    Sequence& Join(const Tween& tween);  // with the one appended last
    Sequence& Insert(float time, const Tween& tween);
    Sequence& Wait(float seconds);
    Sequence& OnStart(Callback<void()> callback);
    Sequence& OnEnd(Callback<void()> callback);
};

class Tweens {
public:
    // Anything on an object can stand for it.
    class Target {
    public:
        Target(SceneObject& object);
        Target(SceneObject* object);
        Target(Component& component) : component(&component) {}
        Target(Component* component) : component(component) {}
        template <class T>
        Target(const Ref<T>& ref) : Target(ref.Get()) {}

        Component* component;
    };

    static Tween MoveLocal(Target target, Vec3 to, float seconds);
    static Tween MoveLocalX(Target target, float to, float seconds);
    static Tween MoveLocalY(Target target, float to, float seconds);
    static Tween MoveWorld(Target target, Vec3 to, float seconds);
    static Tween MoveAnchored(Target target, Vec2 to, float seconds);
    static Tween Scale(Target target, Vec3 to, float seconds);
    static Tween Scale(Target target, float to, float seconds) { return Scale(target, Vec3::One() * to, seconds); }
    static Tween ScaleX(Target target, float to, float seconds);
    static Tween RotateLocal(Target target, Vec3 eulerNumbers, float seconds);
    static Tween Fade(Target target, float toAlpha, float seconds);  // of a canvas group, label or image
    // Swings about the present value and ends exactly there. Each half wave is lower than the one before; every second
    // one goes the other way, times the elasticity.
    static Tween PunchScale(Target target, Vec3 strength, float seconds, float vibrations = 10, float elasticity = 1);
    static Tween PunchPosition(Target target, Vec3 strength, float seconds, float vibrations = 10,
                               float elasticity = 1);

    // Ends the tweens of a component, or of all components of an object, where they are; sequences go on.
    static void Stop(Component* component);
    static void Stop(SceneObject* object);

private:
    static Tween Make(const Channel& channel, const Floats& to, float seconds);
    static Tween Punch(const Channel& channel, Vec3 strength, float seconds, float vibrations, float elasticity);
};
