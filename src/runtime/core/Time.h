// The game's clock.
#pragma once

#include <cstdint>

class Time {
public:
    // Scaled seconds of this frame, the same all frame long, at most 1/3; within a physics step, that step's length.
    static float Delta() { return _delta; }
    // The frame's full real length, pauses included.
    static float UnscaledDelta() { return _unscaledDelta; }
    static constexpr float PhysicsStep() { return 0.02f; }
    // How far this frame lies behind the last physics step, in steps, below 1: who moves in physics steps is drawn
    // between the last two.
    static float BehindPhysicsStep() { return _behindPhysicsStep; }

    static double Now() { return _now; }                    // sum of all Delta()
    static double SinceLoad() { return _now - _loadedAt; }  // the same since the last change of scene
    // Real seconds since the program started, above 0 from the first instruction on.
    static double RealNow();
    static int64_t Frame() { return _frame; }

    static float Scale() { return _scale; }
    static void SetScale(float scale);  // 0: frames go on without time or physics

private:
    friend class Game;
    friend class Scenes;

    static inline float _delta = 0, _unscaledDelta = 0, _scale = 1, _behindPhysicsStep = 0;
    static inline double _now = 0, _loadedAt = 0;
    static inline int64_t _frame = 0;
};
