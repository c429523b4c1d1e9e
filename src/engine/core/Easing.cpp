#include "engine/core/Easing.h"

namespace {

constexpr float Back = 1.70158f, BackInOut = Back * 1.525f;

float Power2(float exponent) { return std::exp2(exponent); }

// A swing of the given period, a quarter of it ahead, after `share` of the duration.
float Swing(float share, float period) { return std::sin((share - period / 4) * 2 * Pi / period); }

}  // namespace

float Easing::CalculateTime(EaseType easing, float time, float duration) {
    const float t = time / duration;
    const float h = time / (duration * 0.5f);  // through the two halves, 0 to 2
    const bool isStart = Approximately(time, 0), isEnd = Approximately(time, duration);
    switch (easing) {
        case EaseType::EaseIn: return t * t;
        case EaseType::EaseOut: return -t * (t - 2);
        case EaseType::EaseInOut: return h < 1 ? 0.5f * h * h : -0.5f * ((h - 1) * (h - 3) - 1);
        case EaseType::EaseInSine: return 1 - std::cos(t * Pi / 2);
        case EaseType::EaseOutSine: return std::sin(t * Pi / 2);
        case EaseType::EaseInOutSine: return -0.5f * (std::cos(Pi * t) - 1);
        case EaseType::EaseInExpo: return isStart ? 0 : Power2(10 * (t - 1));
        case EaseType::EaseOutExpo: return isEnd ? 1 : 1 - Power2(-10 * t);
        case EaseType::EaseInOutExpo:
            if (isStart || isEnd) return isEnd;
            return h < 1 ? 0.5f * Power2(10 * (h - 1)) : 0.5f * (2 - Power2(-10 * (h - 1)));
        case EaseType::EaseInCircle: return -(std::sqrt(1 - t * t) - 1);
        case EaseType::EaseOutCircle: return std::sqrt(1 - (t - 1) * (t - 1));
        case EaseType::EaseInOutCircle:
            return h < 1 ? -0.5f * (std::sqrt(1 - h * h) - 1) : 0.5f * (std::sqrt(1 - (h - 2) * (h - 2)) + 1);
        case EaseType::EaseInElastic:
            if (isStart || Approximately(t, 1)) return !isStart;
            return -Power2(10 * (t - 1)) * Swing(t - 1, 0.3f);
        case EaseType::EaseOutElastic:
            if (isStart || Approximately(t, 1)) return !isStart;
            return Power2(-10 * t) * Swing(t, 0.3f) + 1;
        case EaseType::EaseInOutElastic:
            if (isStart || Approximately(h, 2)) return !isStart;
            return h < 1 ? -0.5f * Power2(10 * (h - 1)) * Swing(h - 1, 0.45f)
                         : 0.5f * Power2(-10 * (h - 1)) * Swing(h - 1, 0.45f) + 1;
        case EaseType::EaseInBack: return t * t * ((Back + 1) * t - Back);
        case EaseType::EaseOutBack: return (t - 1) * (t - 1) * ((Back + 1) * (t - 1) + Back) + 1;
        case EaseType::EaseInOutBack:
            if (h < 1) return 0.5f * h * h * ((BackInOut + 1) * h - BackInOut);
            return 0.5f * ((h - 2) * (h - 2) * ((BackInOut + 1) * (h - 2) + BackInOut) + 2);
        case EaseType::EaseInBounce: return EaseInBounce(time, duration);
        case EaseType::EaseOutBounce: return EaseOutBounce(time, duration);
        case EaseType::EaseInOutBounce:
            if (time < duration * 0.5f) return 0.5f * EaseInBounce(2 * time, duration);
            return 0.5f * EaseOutBounce(2 * time - duration, duration) + 0.5f;
        default: return t;
    }
}

float Easing::EaseOutBounce(float time, float duration) {
    struct Arc {
        float end, middle, height;
    };
    static constexpr Arc arcs[] = {
        {1 / 2.75f, 0, 0}, {2 / 2.75f, 1.5f / 2.75f, 0.75f}, {2.5f / 2.75f, 2.25f / 2.75f, 0.9375f}};
    const float t = time / duration;
    Arc now{1, 2.625f / 2.75f, 0.984375f};
    for (const Arc& arc : arcs)
        if (t < arc.end) {
            now = arc;
            break;
        }
    return 7.5625f * (t - now.middle) * (t - now.middle) + now.height;
}

float Easing::FadeMultiplier(FadeType fade, float time, float duration) {
    const float t = time / duration;
    switch (fade) {
        case FadeType::In: return t;
        case FadeType::Out: return 1 - t;
        case FadeType::InOut: return 2 * time < duration ? 2 * t : 2 - 2 * t;
        default: return 1;
    }
}

float Easing::WaveProgress(EaseType easing, float time, float duration, float cycles, FadeType fade) {
    const float cycle = duration / cycles;
    if (!std::isfinite(time) || !std::isfinite(cycle) || cycle <= 0) return 0;
    const float envelope = FadeMultiplier(fade, time, duration);
    time = time < 0 ? time : std::fmod(time, cycle);
    if (time > cycle / 2) time = cycle - time;  // the second half runs back
    return CalculateTime(easing, envelope * time, cycle / 2);
}
