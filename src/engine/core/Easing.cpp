/*
 * Turns a time within a duration into a curve value, either directly in CalculateTime or through
 * WaveProgress, which folds the time into a there-and-back cycle and scales it by FadeMultiplier
 * first.
 */
#include "engine/core/Easing.h"

float Easing::CalculateTime(EaseType easing, float time, float duration) {
    // The two lists begin with the same curves.
    static_assert(int(EaseType::EaseInOutBounce) == int(::Ease::InOutBounce));
    const bool isKnown = easing >= EaseType::Linear && easing <= EaseType::EaseInOutBounce;
    return Eased(isKnown ? ::Ease(int(easing)) : ::Ease::Linear, time / duration);
}

float Easing::FadeMultiplier(FadeType fade, float time, float duration) {
    const float t = time / duration;
    switch (fade) {
        case FadeType::In: return t;
        case FadeType::Out: return 1 - t;
        // With a duration of 4, times 1, 2 and 3 give 0.5, 1 and 0.5.
        case FadeType::InOut: return 2 * time < duration ? 2 * t : 2 - 2 * t;
        default: return 1;
    }
}

float Easing::WaveProgress(EaseType easing, float time, float duration, float cycles, FadeType fade) {
    const float cycle = duration / cycles;
    // Zero cycles make the cycle infinite, which ends here before fmod.
    if (!std::isfinite(time) || !std::isfinite(cycle) || cycle <= 0) return 0;
    const float envelope = FadeMultiplier(fade, time, duration);
    time = time < 0 ? time : std::fmod(time, cycle);
    if (time > cycle / 2) time = cycle - time;  // the second half runs back
    return CalculateTime(easing, envelope * time, cycle / 2);
}
