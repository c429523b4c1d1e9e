// What stands behind the handles of tweens and sequences.
#pragma once

#include <limits>
#include <memory>
#include <vector>

#include "runtime/animation/Tween.h"

struct Playable::State : std::enable_shared_from_this<Playable::State> {
    virtual ~State() = default;

    // Delay and loops included; infinite without an end.
    virtual float Length() const = 0;
    // Shows the values of that time.
    virtual void Show(float at) = 0;
    virtual void Start() {}
    virtual void ShowStart() = 0;
    virtual bool IsGone() const = 0;  // nothing to play on any more

    void Advance(float seconds);  // by itself
    void Play();
    void Reset();
    // To a time, with what happens there; for those in a sequence too.
    void MoveTo(float at);

    float time = 0;
    bool isPlaying = false, isEnded = false, hasStarted = false;
    bool isFresh = true;        // the first update shows the start
    bool isInSequence = false;  // which plays it
    bool isInRealTime = false;
    Callback<void()> onStart, onEnd;

    static std::vector<std::shared_ptr<State>>& All();  // that play by themselves
    void Stop() {
        isPlaying = false;
        isEnded = true;
    }
};

struct TweenState : Playable::State {
    float Length() const override;
    void Show(float at) override;
    void ShowStart() override;
    bool IsGone() const override { return !channel; }
    void TakeStart();
    // A punch that still swings there would leave its present value behind: it ends on the very one.
    void EndOtherPunches() const;

    Channel channel;
    Floats to{}, start{}, goal{};
    bool hasValues = false;  // start and goal are known
    bool isRelative = false;
    float seconds = 0, delay = 0;
    Ease ease = Ease::Linear;
    float overshoot = 1.70158f;
    int loops = 1;
    LoopMode mode = LoopMode::Restart;
    // A punch: how many half waves, and how the second ones compare.
    int halfWaves = 0;
    float elasticity = 1;
};

struct SequenceState : Playable::State {
    float Length() const override;
    void Show(float at) override;
    void Start() override;
    void ShowStart() override;
    bool IsGone() const override { return false; }
    void Add(float at, const std::shared_ptr<State>& part);

    struct Part {
        float begin;
        std::shared_ptr<State> state;
    };
    std::vector<Part> parts;  // by begin
    float end = 0;            // where the next one is appended
    float lastBegin = 0;
};
