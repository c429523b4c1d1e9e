/*
 * Computes the eased share for each Ease value. The helpers mostly give the form that starts
 * slowly; the Out case is its mirror, 1 - in(1 - t), and InOut joins half-sized copies of both.
 * Bounce is the exception: it is written as the Out form and mirrored to get In.
 */
#include "runtime/core/Ease.h"

#include "runtime/core/Maths.h"

namespace {

// A swing that dies away, a quarter of its period ahead.
float Swing(float share, float period) { return std::sin((share - period / 4) * 2 * Pi / period); }

// The max keeps the root real for t outside 0 to 1.
float Circle(float t) { return 1 - std::sqrt(std::max(0.f, 1 - t * t)); }
// Below 0 until t reaches overshoot / (overshoot + 1), about 0.63 for the default, then climbs to
// 1.
float Back(float t, float overshoot) { return t * t * ((overshoot + 1) * t - overshoot); }

float Elastic(float t, float period) {
    // The ends are set by hand because 2^-10 at t = 0 is small but not 0; Expo does the same.
    if (Approximately(t, 0) || Approximately(t, 1)) return t < 0.5f ? 0.f : 1.f;
    return -std::exp2(10 * (t - 1)) * Swing(t - 1, period);
}
float Expo(float t) { return Approximately(t, 0) ? 0 : std::exp2(10 * (t - 1)); }

// Four parabolas, each reaching 1 where the next begins. 7.5625 is 2.75 squared, so the first gets
// there at t = 1 / 2.75.
float OutBounce(float t) {
    struct Arc {
        float end, middle, height;
    };
    static constexpr Arc arcs[] = {
        {1 / 2.75f, 0, 0}, {2 / 2.75f, 1.5f / 2.75f, 0.75f}, {2.5f / 2.75f, 2.25f / 2.75f, 0.9375f}};
    // The last arc is the default and so also covers t = 1: 0.015625 + 0.984375 = 1.
    Arc now{1, 2.625f / 2.75f, 0.984375f};
    for (const Arc& arc : arcs)
        if (t < arc.end) {
            now = arc;
            break;
        }
    return 7.5625f * (t - now.middle) * (t - now.middle) + now.height;
}

// The second half mirrors the first.
template <class Curve>
float InOut(float t, Curve&& in) {
    // Expo at t = 0.75 gives 1 - Expo(0.5) / 2 = 1 - 0.03125 / 2 = 0.984375.
    return t < 0.5f ? in(2 * t) / 2 : 1 - in(2 - 2 * t) / 2;
}

}  // namespace

float Eased(Ease ease, float t, float overshoot) {
    const float back = 1 - t;
    // Widened because InOut halves how far each half overshoots.
    const auto widerBack = [=](float share) { return Back(share, overshoot * 1.525f); };
    switch (ease) {
        case Ease::Linear: return t;
        case Ease::InQuad: return t * t;
        case Ease::OutQuad: return 1 - back * back;
        case Ease::InOutQuad: return t < 0.5f ? 2 * t * t : 1 - 2 * back * back;
        case Ease::InSine: return 1 - std::cos(t * Pi / 2);
        case Ease::OutSine: return std::sin(t * Pi / 2);
        case Ease::InOutSine: return (1 - std::cos(Pi * t)) / 2;
        case Ease::InExpo: return Expo(t);
        case Ease::OutExpo: return 1 - Expo(back);
        case Ease::InOutExpo: return InOut(t, &Expo);
        case Ease::InCirc: return Circle(t);
        case Ease::OutCirc: return 1 - Circle(back);
        case Ease::InOutCirc: return InOut(t, &Circle);
        case Ease::InElastic: return Elastic(t, 0.3f);
        case Ease::OutElastic: return 1 - Elastic(back, 0.3f);
        case Ease::InOutElastic: return InOut(t, [](float share) { return Elastic(share, 0.45f); });
        case Ease::InBack: return Back(t, overshoot);
        case Ease::OutBack: return 1 - Back(back, overshoot);
        case Ease::InOutBack: return InOut(t, widerBack);
        case Ease::InBounce: return 1 - OutBounce(back);
        case Ease::OutBounce: return OutBounce(t);
        case Ease::InOutBounce: return InOut(t, [](float share) { return 1 - OutBounce(1 - share); });
        case Ease::OutCubic: return 1 - back * back * back;
        case Ease::OutQuart: return 1 - back * back * back * back;
    }
    // Reached only by a number that is no member of Ease; it moves linearly.
    return t;
}
