// Blends and waves along ease curves, by a time within a duration.
#pragma once

#include "runtime/core/Ease.h"
#include "runtime/core/Maths.h"

// Stateless: CalculateTime and WaveProgress turn time into a factor, and the Blend overload for
// the value's type applies it. Another value type needs its own Blend before Ease or Wave can take
// it.
class Easing {
public:
    // The curves of Ease, under the names that data and settings use.
    enum class EaseType {
        // The numbers must match those of ::Ease, because CalculateTime casts them across. Its
        // static_assert compares the last value alone, so it notices a curve added to one list but
        // not two that swapped places.
        Linear = 0,
        EaseIn,
        EaseOut,
        EaseInOut,
        EaseInSine,
        EaseOutSine,
        EaseInOutSine,
        EaseInExpo,
        EaseOutExpo,
        EaseInOutExpo,
        EaseInCircle,
        EaseOutCircle,
        EaseInOutCircle,
        EaseInElastic,
        EaseOutElastic,
        EaseInOutElastic,
        EaseInBack,
        EaseOutBack,
        EaseInOutBack,
        EaseInBounce,
        EaseOutBounce,
        EaseInOutBounce
    };
    // The envelope of a wave.
    enum class FadeType { None = 0, In = 1, Out = 2, InOut = 3 };

    // The ratio goes on unclamped: time 3 in a duration of 2 reaches the curve as 1.5.
    static float CalculateTime(EaseType easing, float time, float duration);
    static float EaseInBounce(float time, float duration) { return Eased(::Ease::InBounce, time / duration); }
    static float EaseOutBounce(float time, float duration) { return Eased(::Ease::OutBounce, time / duration); }
    static float FadeMultiplier(FadeType fade, float time, float duration);

    // Numbers and vectors overshoot with their curve; colours and rotations do not.
    static float Ease(EaseType easing, float time, float duration, float start, float end) {
        return Blend(start, end, CalculateTime(easing, time, duration));
    }
    // The constraint leaves whole numbers to the float overload; otherwise T would be deduced as
    // int, and the result would be an int too.
    template <class T>
    requires std::is_class_v<T>
    static T Ease(EaseType easing, float time, float duration, const T& start, const T& end) {
        return Blend(start, end, CalculateTime(easing, time, duration));
    }
    // From start to max and back, `cycles` times within the duration. Without a cycle length: the start.
    static float Wave(EaseType easing, float time, float duration, float start, float max, float cycles,
                      FadeType fade) {
        // With start 0, max 10, duration 4, 2 cycles, Linear and no fade, time 0.5 gives 5, time 1
        // gives 10 and time 1.5 gives 5 again.
        return Blend(start, max, WaveProgress(easing, time, duration, cycles, fade));
    }
    template <class T>
    requires std::is_class_v<T>
    static T Wave(EaseType easing, float time, float duration, const T& start, const T& max, float cycles,
                  FadeType fade) {
        return Blend(start, max, WaveProgress(easing, time, duration, cycles, fade));
    }

private:
    // A factor of 1.1 between 10 and 20 gives 21, since nothing is clamped.
    static float Blend(float a, float b, float factor) { return a + (b - a) * factor; }
    static Vec2 Blend(Vec2 a, Vec2 b, float factor) { return a + (b - a) * factor; }
    static Vec3 Blend(Vec3 a, Vec3 b, float factor) { return a + (b - a) * factor; }
    static Vec4 Blend(const Vec4& a, const Vec4& b, float f) {
        return {Blend(a.x, b.x, f), Blend(a.y, b.y, f), Blend(a.z, b.z, f), Blend(a.w, b.w, f)};
    }
    static Colour Blend(Colour a, Colour b, float factor) { return Lerp(a, b, factor); }
    // Slerp turns along the arc between the rotations; blending the four numbers separately would
    // not keep their unit length.
    static Quat Blend(Quat a, Quat b, float factor) { return Slerp(a, b, factor); }
    static float WaveProgress(EaseType easing, float time, float duration, float cycles, FadeType fade);
};
DESCRIBE_ENUM(Easing::EaseType, Linear, EaseIn, EaseOut, EaseInOut, EaseInSine, EaseOutSine, EaseInOutSine, EaseInExpo,
              EaseOutExpo, EaseInOutExpo, EaseInCircle, EaseOutCircle, EaseInOutCircle, EaseInElastic, EaseOutElastic,
              EaseInOutElastic, EaseInBack, EaseOutBack, EaseInOutBack, EaseInBounce, EaseOutBounce, EaseInOutBounce)
DESCRIBE_ENUM(Easing::FadeType, None, In, Out, InOut)
