/*
 * Moves point masses by changing their velocities and, in the hard constraints and the collisions,
 * their positions too. The templates serve the plane and space alike: small overloads supply the
 * cross products that differ, and Line gives the direction between two points. ParticleExtensions
 * corrects one particle against a point, a pivot or a plane. ParticlePair splits a correction
 * between two by inverse mass, so that the lighter one gives way more. Nothing is kept between
 * calls; all state lives in the particles.
 */
#include "engine/physics/Particles.h"

#include <algorithm>

#include "engine/data/MathHelper.h"
#include "engine/physics/PhysicsHelper.h"

namespace TovakEngine::Physics {

namespace {

// The way from one point to another, and a fixed one between points at the same place.
template <class Vec>
struct Line {
    // length is declared before direction, so it is ready when direction divides by it. For points
    // at the same place that quotient is useless and the body replaces it, while length keeps its
    // true small value. The direction runs towards the first argument.
    Line(Vec to, Vec from) : length((to - from).Length()), direction((to - from) / length) {
        if (length > 0.0001f) return;
        if constexpr (std::is_same_v<Vec, Vec2>) direction = {0, 1};
        else direction = Vec3::Forward();
    }
    float length;
    Vec direction;
};

float Swept(Vec2 a, Vec2 b) { return MathHelper::Vector2Cross(a, b); }
Vec3 Swept(Vec3 a, Vec3 b) { return Cross(a, b); }
// An angular value of 1 and an arm of (1, 0) give (0, -1), which is a clockwise turn.
Vec2 Turned(float angular, Vec2 arm) { return {angular * arm.y, -angular * arm.x}; }
Vec3 Turned(Vec3 angular, Vec3 arm) { return Cross(angular, arm); }
float WithoutAxis(float impulse, Vec2) { return impulse; }
// Two points have no inertia about the line that joins them, so that part of an impulse has to go
// before the division by the inertia.
Vec3 WithoutAxis(Vec3 impulse, Vec3 axis) { return MathHelper::ClipVector3(impulse, axis); }

// Nothing moves either of them, and no formula with their masses holds.
bool AreFixed(const IParticle& a, const IParticle& b) { return a._pInvMass() + b._pInvMass() == 0; }
// For masses 1 and 3 this is 1 / (1 + 1/3) = 0.75. ShareOfA then gives 0.75 for the lighter A, and
// 0 for a fixed one.
float ReducedMass(const IParticle& a, const IParticle& b) { return 1 / (a._pInvMass() + b._pInvMass()); }
float ShareOfA(const IParticle& a, const IParticle& b) { return a._pInvMass() * ReducedMass(a, b); }

}  // namespace

float LimitDamping(float speed, float change) {
    // Negative when the change works against the speed. A speed of 4 with a change of -6 gives -4,
    // a full stop; with -3 it gives -3; with a change of 2 it gives 0.
    const float along = speed * MathHelper::Sign(change);
    if (along >= 0) return 0;
    return along >= -std::abs(change) ? -speed : change;
}

// ---- one particle ----

template <class Vec>
void ParticleExtensions<Vec>::AddAngularVelocityChange(Particle& part, Vec pivot, Turn velChange) {
    AddVelocityChange(part, Turned(velChange, part._pPosition() - pivot));
}

template <class Vec>
Angular<Vec> ParticleExtensions<Vec>::GetAngularVelocity(const Particle& part, Vec point, Vec pointVel) {
    // Arm and relative velocity both run from the particle to the point. The two reversals cancel
    // in the cross product, so the result is the particle's turn about the point. The two must lie
    // apart, as the squared arm is the divisor.
    const Vec arm = point - part._pPosition();
    return Swept(arm, pointVel - part._pVelocity()) / arm.LengthSqr();
}

template <class Vec>
void ParticleExtensions<Vec>::ConstrainDistance(Particle& part, Vec point, Vec pointVel, float wantDistance) {
    const Line<Vec> line(part._pPosition(), point);
    part._pPosition(part._pPosition() + line.direction * (wantDistance - line.length));
    // Takes away only the relative speed along the line, so the particle can still circle the
    // point.
    AddVelocityChange(part, line.direction * -Dot(line.direction, part._pVelocity() - pointVel));
}

template <class Vec>
void ParticleExtensions<Vec>::ConstrainDistance(Particle& part, Vec point, Vec pointVel, float wantDistance,
                                                float springCoeff, float dampingCoeff, float dt) {
    const Line<Vec> line(part._pPosition(), point);
    // Positive pushes away from the point. Wanted 2, actual 3, spring 10, moving out at 1 with
    // damping 2: -10 - 2 = -12, a pull inwards.
    const float force =
        (wantDistance - line.length) * springCoeff - Dot(line.direction, part._pVelocity() - pointVel) * dampingCoeff;
    AddForce(part, line.direction * force, dt);
}

template <class Vec>
bool ParticleExtensions<Vec>::CollideWithStaticPlane(Particle& part, Vec planePoint, Vec planeNormal,
                                                     float collisionRadius, float bounce,
                                                     float friction) requires std::is_same_v<Vec, Vec3> {
    // The normal must have unit length for this to be a distance. It is negative behind the plane,
    // and the particle is then brought back to the front.
    const float height = Dot(planeNormal, part._pPosition() - planePoint);
    if (height > collisionRadius) return false;
    part._pPosition(part._pPosition() + planeNormal * (collisionRadius - height));
    const Vec3 velocity = part._pVelocity();
    const float speedAway = Dot(planeNormal, velocity);
    if (speedAway >= 0) return true;
    // Arriving at 4 with a bounce of 0.5 gives a push of 6, so it leaves at 2. Friction takes at
    // most push * friction from the sliding speed, and the cap at speed makes it stop instead of
    // sliding back.
    const float push = -(1 + bounce) * speedAway;
    const Vec3 sliding = velocity - planeNormal * speedAway;
    const float speed = sliding.Length(), lost = std::min(push * friction, speed);
    AddVelocityChange(part, planeNormal * push - (lost > 0 ? sliding * (lost / speed) : Vec3()));
    return true;
}

// ---- two particles ----

template <class Vec>
float ParticlePair<Vec>::GetInertiaTensor(const Particle& partA, const Particle& partB) {
    return ReducedMass(partA, partB) * (partA._pPosition() - partB._pPosition()).LengthSqr();
}

template <class Vec>
void ParticlePair<Vec>::ConstrainDistance(Particle& partA, Particle& partB, float wantDistance) {
    if (AreFixed(partA, partB)) return;
    const Line<Vec> line(partA._pPosition(), partB._pPosition());
    const float missing = wantDistance - line.length, share = ShareOfA(partA, partB);
    // Missing 1 with masses 1 and 3 moves A by 0.75 and B by 0.25 the other way, so the centre of
    // mass stays. The speeds are split alike, which keeps the momentum.
    partA._pPosition(partA._pPosition() + line.direction * (missing * share));
    partB._pPosition(partB._pPosition() - line.direction * (missing * (1 - share)));
    const float speed = Dot(line.direction, partA._pVelocity() - partB._pVelocity());
    partA._pVelocity(partA._pVelocity() - line.direction * (speed * share));
    partB._pVelocity(partB._pVelocity() + line.direction * (speed * (1 - share)));
}

template <class Vec>
Vec ParticlePair<Vec>::CalculateConstrainDistanceForce(Particle& partA, Particle& partB, float wantDistance,
                                                       float springCoeff, float dampingCoeff, float dt) {
    if (AreFixed(partA, partB)) return {};
    using One = ParticleExtensions<Vec>;
    const Line<Vec> line(partA._pPosition(), partB._pPosition());
    const float speed = Dot(line.direction, partA._pVelocity() - partB._pVelocity());
    const Vec spring = line.direction * ((wantDistance - line.length) * springCoeff);
    One::AddForce(partA, spring, dt);
    One::AddForce(partB, -spring, dt);
    const Vec damping = line.direction * (-speed * dampingCoeff);
    // The change is A's minus B's along the line, capped so that it ends their relative speed at
    // most; reduced mass over dt turns it back into a force. With a reduced mass of 0.75, a speed
    // of 2 and dt 0.02, the cap is -2 * 0.75 / 0.02 = -75.
    const float change =
        LimitDamping(speed, Dot(line.direction, One::CalculateVelocityChangeFromForce(partA, damping, dt) -
                                                    One::CalculateVelocityChangeFromForce(partB, -damping, dt)));
    return spring + line.direction * (change * ReducedMass(partA, partB) / dt);
}

template <class Vec>
void ParticlePair<Vec>::ConstrainDistance(Particle& partA, Particle& partB, float wantDistance, float springCoeff,
                                          float dampingCoeff, float dt) {
    const Vec force = CalculateConstrainDistanceForce(partA, partB, wantDistance, springCoeff, dampingCoeff, dt);
    ParticleExtensions<Vec>::AddForce(partA, force, dt);
    ParticleExtensions<Vec>::AddForce(partB, -force, dt);
}

template <class Vec>
Angular<Vec> ParticlePair<Vec>::CalculateAngularVelocityChangeFromImpulse(const Particle& partA, const Particle& partB,
                                                                          Turn impulse) {
    const Line<Vec> line(partA._pPosition(), partB._pPosition());
    // Without a distance the inertia would be 0 and the division meaningless, so there is no turn.
    if (line.length <= 0.0001f || AreFixed(partA, partB)) return {};
    return WithoutAxis(impulse, line.direction) / GetInertiaTensor(partA, partB);
}

template <class Vec>
void ParticlePair<Vec>::AddAngularVelocityChange(Particle& partA, Particle& partB, Turn velChange) {
    if (AreFixed(partA, partB)) return;
    const float share = ShareOfA(partA, partB);
    // Each position is weighted with the other's share: masses 1 and 3 give 0.25 A + 0.75 B. A
    // fixed particle is itself the centre, has no arm and so stays at rest.
    const Vec centre = partA._pPosition() * (1 - share) + partB._pPosition() * share;
    ParticleExtensions<Vec>::AddAngularVelocityChange(partA, centre, velChange);
    ParticleExtensions<Vec>::AddAngularVelocityChange(partB, centre, velChange);
}

template <class Vec>
bool ParticlePair<Vec>::Collide(Particle& partA, Particle& partB, float radiusA, float radiusB, float bounce,
                                Vec& impulseOut) requires std::is_same_v<Vec, Vec3> {
    // Cleared first, so that the early returns report no impulse.
    impulseOut = {};
    const Line<Vec3> line(partA._pPosition(), partB._pPosition());
    const float reach = radiusA + radiusB;
    if (line.length > reach) return false;
    if (AreFixed(partA, partB)) return true;
    const float share = ShareOfA(partA, partB);
    partA._pPosition(partA._pPosition() + line.direction * ((reach - line.length) * share));
    partB._pPosition(partB._pPosition() - line.direction * ((reach - line.length) * (1 - share)));
    const float speedA = Dot(line.direction, partA._pVelocity()), speedB = Dot(line.direction, partB._pVelocity());
    // The line runs from B to A, so here they already part or keep pace. They have been pushed
    // apart, but need no impulse.
    if (speedA >= speedB) return true;
    impulseOut = line.direction *
                 PhysicsHelper::CalculateCollisionImpulse(partA._pInvMass(), partB._pInvMass(), speedA, speedB, bounce);
    ParticleExtensions<Vec3>::AddImpulse(partA, impulseOut);
    ParticleExtensions<Vec3>::AddImpulse(partB, -impulseOut);
    return true;
}

// The bodies above are visible only here, so each vector type in use must be instantiated here.
// For Vec2 the two members that require Vec3 are left out.
template struct ParticleExtensions<Vec2>;
template struct ParticleExtensions<Vec3>;
template struct ParticlePair<Vec2>;
template struct ParticlePair<Vec3>;

}  // namespace TovakEngine::Physics
