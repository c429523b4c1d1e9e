/*
 * Rays straight down decide where two feet stand: the highest surface that is not too steep gives
 * height and normal. Feel also remembers one point both in the world and in that ground's own
 * space, so Drift and Turn can later compare then and now. Both give zero until Feel has found
 * ground, and again after StandOn.
 */
#include "islands/hopper/Footing.h"

#include <algorithm>

#include "progression/GlobalDefines.h"
#include "runtime/core/Time.h"
#include "runtime/core/Transform.h"
#include "runtime/physics/Collider.h"
#include "runtime/physics/Physics.h"

void Footing::Feel(Vec3 feet) {
    constexpr float Diagonal = WIDTH * 0.70711f;
    static constexpr Vec2 rays[] = {{0, 0},
                                    {WIDTH, 0},
                                    {-WIDTH, 0},
                                    {0, WIDTH},
                                    {0, -WIDTH},
                                    {Diagonal, Diagonal},
                                    {-Diagonal, Diagonal},
                                    {Diagonal, -Diagonal},
                                    {-Diagonal, -Diagonal}};
    Forget();
    Ref<Collider> ground;
    for (const Vec2 ray : rays) {
        const auto hit = Physics::Ray(feet + Vec3{ray.x, FROM, ray.y}, -Vec3::Up(), FROM + REACH,
                                      uint32_t(GlobalDefines::LAYERMASK_GROUND_CHECK), Triggers::Ignore);
        if (!hit || hit->normal.y < STEEPEST) continue;
        // No higher than that surface is in the middle: on a slope the feet stand on it, not above it.
        const float rise = (hit->normal.x * ray.x + hit->normal.z * ray.y) / hit->normal.y;
        // A ray at x = 0.19 that meets a normal of (-0.6, 0.8, 0) has a rise of -0.1425, so a hit
        // at 1.1425 counts as 1. The opposite ray's +0.1425 is cut to 0.
        const float height = hit->point.y + std::min(rise, 0.f);
        // The middle ray comes first; on level ground its normal and collider stay, as others must
        // be over a millimetre higher.
        if (_isGround && height <= _height + 0.001f) continue;
        _isGround = true;
        _height = height;
        _normal = hit->normal;
        ground = hit->collider;
    }
    if (!ground) return;
    _ground = ground->transform();
    _place = {feet.x, _height, feet.z};
    _placeOnGround = _ground->PointToLocal(_place);
    _yaw = _ground->Yaw();
}

std::optional<float> Footing::GroundBelow(Vec3 feet) {
    constexpr float DEEP = 6;
    const auto hit = Physics::Ray(feet + Vec3::Up() * FROM, -Vec3::Up(), FROM + DEEP,
                                  uint32_t(GlobalDefines::LAYERMASK_GROUND_CHECK), Triggers::Ignore);
    return hit ? std::optional(hit->point.y) : std::nullopt;
}

// Looks down from the old height, as the new feet may already be too deep. It never lowers him,
// and lifts him at most 0.16 metres in 0.02 seconds.
Vec3 Footing::OutOfGround(Vec3 feet, float heightBefore) {
    constexpr float FastestUp = 8;  // metres a second
    const float ground = GroundBelow({feet.x, heightBefore, feet.z}).value_or(feet.y);
    return {feet.x, std::max(feet.y, std::min(ground, heightBefore + FastestUp * Time::Delta())), feet.z};
}

void Footing::StandOn(float height) {
    Forget();
    _isGround = true;
    _height = height;
}

Vec3 Footing::Drift() const {
    const Vec3 drift = _ground ? _ground->PointToWorld(_placeOnGround) - _place : Vec3();
    return drift.LengthSqr() < FASTEST * FASTEST ? drift : Vec3();
}
float Footing::Turn() const { return _ground && Drift() != Vec3() ? DeltaAngle(_yaw, _ground->Yaw()) : 0; }
