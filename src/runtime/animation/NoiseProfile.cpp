#include "runtime/animation/NoiseProfile.h"

DESCRIBE(NoiseProfile::Wave, void, _perSecond, _move, _turn)
DESCRIBE(NoiseProfile, DataAsset, _waves)

NoiseProfile::Offset NoiseProfile::At(double seconds) const {
    Vec3 move, turn;
    for (const Wave& wave : _waves) {
        // Callers count up to days of seconds, too many for a float.
        const double turns = seconds * double(wave._perSecond);
        const float height = std::sin(float(turns - std::floor(turns)) * 2 * Pi);
        move += wave._move * height;
        turn += wave._turn * height;
    }
    return {move, Quat::FromEuler(turn)};
}
