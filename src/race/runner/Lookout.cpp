/*
 * Tells where there is ground, how high a wall is and when a moving body will hit, by rays and
 * overlaps that ignore triggers. The constructor collects the movers near the feet, and Strike
 * plays them up to a second ahead from their present motion, so a Lookout serves one decision and
 * is then out of date. Heights are counted from the feet, and a way must have length one, because
 * it is multiplied by metres.
 */
#include "race/runner/Lookout.h"

#include <algorithm>
#include <array>

#include "islands/hopper/Footing.h"
#include "progression/GlobalDefines.h"
#include "race/props/SwingingBall.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Transform.h"
#include "runtime/physics/Body.h"
#include "runtime/physics/Collider.h"
#include "runtime/physics/Physics.h"

namespace {

constexpr uint32_t Solid = uint32_t(GlobalDefines::LAYERMASK_GROUND_CHECK);
constexpr float Deep = 3;  // metres: he doesn't jump down farther on purpose
constexpr float FarthestJump = 5.6f, HighestJump = 1.5f;
constexpr float Knee = 0.6f;                   // metres: he steps over what is lower
constexpr float Chest = 0.85f, Stout = 0.55f;  // metres: the middle of him, and the room he needs
constexpr float TimeAhead = 1;                 // seconds

std::optional<RayHit> Feel(Vec3 from, Vec3 way, float length) {
    return Physics::Ray(from, way, length, Solid, Triggers::Ignore);
}

}  // namespace

Lookout::Lookout(Vec3 feet, const Transform* ground) : _feet(feet), _ground(ground) { FindMovers(); }

// ---- ground and walls ----

std::optional<float> Lookout::Ground(Vec3 way, float distance) const {
    // Starts 1.5 m above his feet to find higher ground as well; the result lies between 1.5 and
    // -3.
    const auto hit = Feel(_feet + way * distance + Vec3::Up() * HighestJump, -Vec3::Up(), HighestJump + Deep);
    return hit ? std::optional(hit->point.y - _feet.y) : std::nullopt;
}

std::optional<float> Lookout::Gap(Vec3 way, float edge) const {
    // Feels every 0.4 m and takes the first ground, so the width comes in steps of 0.4 m, rounded
    // up.
    for (float far = edge + 0.4f; far < edge + FarthestJump; far += 0.4f)
        if (Ground(way, far)) return far - edge;
    return {};
}

std::optional<Lookout::Wall> Lookout::WallAhead(Vec3 way, float reach) const {
    const Vec3 aside = Cross(Vec3::Up(), way) * 0.4f;
    std::optional<RayHit> nearest;
    // Three rays, 0.4 m apart, cover his width. What is flat enough to stand on is a slope to run
    // up, not a wall.
    for (const float side : {-1.f, 0.f, 1.f}) {
        const auto hit = Feel(_feet + aside * side + Vec3::Up() * Knee, way, reach);
        if (hit && hit->normal.y < Footing::STEEPEST && (!nearest || hit->distance < nearest->distance)) nearest = hit;
    }
    if (!nearest) return {};
    constexpr float FromAbove = 3;
    // Feels down from 3 m above his feet, 0.15 m behind the face of the wall, to find its top. If
    // that finds nothing, the wall counts as 3 m high.
    const auto top = Feel(nearest->point + way * 0.15f + Vec3::Up() * (FromAbove - Knee), -Vec3::Up(), FromAbove);
    return Wall{nearest->distance, top ? top->point.y - _feet.y : FromAbove};
}

// ---- what strikes ----

void Lookout::FindMovers() {
    constexpr float Around = 7, Quick = 1;  // metres; metres a second
    std::array<Ref<Collider>, 48> near;
    const int count = Physics::Overlap(_feet + Vec3::Up(), Around, Solid, Triggers::Ignore, near);
    for (int i = 0; i < count; ++i) {
        Body* const body = near[size_t(i)]->Body();
        // Leaves out what has no body, what he stands on, and a body already listed by another of
        // its colliders.
        if (!body || &near[size_t(i)]->transform() == _ground || std::ranges::count(_movers, body, &Mover::body))
            continue;
        const auto* const swinging = body->Object().GetAbove<SwingingBall>();
        const Vec3 arm = _feet - body->Position();
        // Measures how fast the body would move at his feet: a beam turning at 1 radian a second,
        // 3 m away, counts as 3 m/s though its centre rests. A swinging ball is taken even when it
        // is slow, as at the turn of its swing.
        if (swinging || (body->Velocity() + Cross(body->AngularVelocity(), arm)).Length() > Quick)
            _movers.push_back({body, swinging ? Pi * swinging->_pSpeed() : 0});
    }
}

// What hangs on a rope slows down, and comes back.
float Lookout::Mover::TurnIn(float time) const {
    const Vec3 turning = body->AngularVelocity(), up = body->Rotation() * Vec3::Up();
    if (swing == 0) return turning.Length() * time;
    const float angle = std::atan2(Dot(Cross(Vec3::Up(), up), turning.Normalised()), up.y);
    // A harmonic swing, as the change from the present angle. Hanging straight, at 2 radians a
    // second and with a swing of 2, it has turned 1 radian after 0.79 seconds and is back at 0
    // after 1.57.
    return angle * (std::cos(swing * time) - 1) + turning.Length() / swing * std::sin(swing * time);
}

// Not the thing is moved on, but the place back to where it lies beside the thing now.
bool Lookout::IsStruck(Vec3 place, float time) const {
    for (const Mover& mover : _movers) {
        const Body& body = *mover.body;
        const Quat back = Quat::About(body.AngularVelocity().Normalised(), -mover.TurnIn(time) * RadiansToDegrees);
        // Takes back the travel first, then the turn. With a block that moves 2 m/s without
        // turning, the place half a second ahead is tested 1 m back against its motion.
        const Vec3 there = body.Position() + back * (place - body.Position() - body.Velocity() * time);
        std::array<Ref<Collider>, 16> touched;
        const int count = Physics::Overlap(there, Stout, Solid, Triggers::Ignore, touched);
        // Other bodies found there don't count, since the shifted place has a meaning for this
        // mover alone.
        for (int i = 0; i < count; ++i)
            if (touched[size_t(i)]->Body() == &body) return true;
    }
    return false;
}

std::optional<float> Lookout::Strike(Vec3 velocity, float jumpSpeed) const {
    if (_movers.empty()) return {};
    constexpr float Weight = 22;  // metres a second, each second
    for (float time = 0.1f; time <= TimeAhead; time += 0.1f) {
        // Height of the jump, not below the start: at 8 m/s upwards, after 0.4 seconds, 3.2 - 1.76
        // = 1.44 m.
        const float rise = std::max(jumpSpeed * time - Weight * time * time / 2, 0.f);
        if (IsStruck(_feet + velocity * time + Vec3::Up() * (Chest + rise), time)) return time;
    }
    return {};
}
