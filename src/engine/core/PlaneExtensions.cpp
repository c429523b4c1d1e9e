/*
 * Answers geometric questions about cones, facing and rectangles from the arguments alone; only
 * the random direction also draws on the shared random source.
 */
#include "engine/core/PlaneExtensions.h"

#include <algorithm>

namespace Extensions {

Vec3 RandomInUnitCone(Vec3 forward, float angle) {
    const Quat around = Quat::About(Vec3::Up(), Random::Float() * 360);
    return around * (Quat::About(Vec3::Right(), Random::Float() * angle / 2) * forward);
}

bool IsPointInsideCone(Vec3 point, Vec3 coneOrigin, Vec3 coneDirection, float maxAngle, float maxDistance) {
    const Vec3 d = point - coneOrigin;
    // The angle counts from the axis, so 30 admits a cone 60 wide. Both limits are exclusive, and
    // comparing squares saves a root.
    return d.LengthSqr() < maxDistance * maxDistance && Angle(coneDirection, d) < maxAngle;
}

bool IsInfrontOf(const Component& targ, const Component& other, float distanceOffset) {
    const Vec3 way = targ.transform().Position() - other.transform().Position();
    // The dot product keeps only the part of the way along the forward axis; distance to the side
    // does not count.
    return Dot(other.transform().Forward(), way) > distanceOffset;
}

Rect Combine(Rect a, Rect b) {
    const Vec2 low{std::min(a.x, b.x), std::min(a.y, b.y)};
    // Works on far edges, not sizes: x 0 width 2 with x 5 width 1 gives x 0 width 6.
    const Vec2 high{std::max(a.x + a.width, b.x + b.width), std::max(a.y + a.height, b.y + b.height)};
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

}  // namespace Extensions
