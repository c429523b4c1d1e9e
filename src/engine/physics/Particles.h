// Points with a mass, in two and in three dimensions: forces, distances to keep, collisions. Everything acts on the
// velocity at once; positions move by IntegratePosition and by the hard constraints. Angles are in radians.
#pragma once

#include <type_traits>

#include "runtime/core/Maths.h"

namespace TovakEngine::Physics {

// An inverse mass of 0 stands for one that nothing moves.
class IParticle {
public:
    virtual ~IParticle() = default;
    virtual float _pMass() const = 0;
    virtual float _pInvMass() const = 0;
    virtual float _pSpeed() const = 0;
    virtual void _pSpeed(float value) = 0;
};

template <class Vec>
class ParticleIn : public IParticle {
public:
    virtual Vec _pPosition() const = 0;
    virtual void _pPosition(Vec value) = 0;
    virtual Vec _pVelocity() const = 0;
    virtual void _pVelocity(Vec value) = 0;
};
using IParticle2D = ParticleIn<Vec2>;
using IParticle3D = ParticleIn<Vec3>;

// A turn: a number on the plane, an axis in space.
template <class Vec>
using Angular = std::conditional_t<std::is_same_v<Vec, Vec2>, float, Vec3>;

// What damping may change of a speed: it never turns it round.
float LimitDamping(float speed, float change);

template <class Vec>
struct ParticleExtensions {
    using Particle = ParticleIn<Vec>;
    using Turn = Angular<Vec>;

    static Vec CalculateVelocityChangeFromForce(const Particle& part, Vec force, float dt) {
        return force * (part._pInvMass() * dt);
    }
    static void AddForce(Particle& part, Vec force, float dt) {
        AddVelocityChange(part, CalculateVelocityChangeFromForce(part, force, dt));
    }
    static void AddAcceleration(Particle& part, Vec accel, float dt) { AddVelocityChange(part, accel * dt); }
    static void AddImpulse(Particle& part, Vec impulse) { AddVelocityChange(part, impulse * part._pInvMass()); }
    static void AddVelocityChange(Particle& part, Vec velChange) { part._pVelocity(part._pVelocity() + velChange); }
    static void IntegratePosition(Particle& part, float dt) {
        part._pPosition(part._pPosition() + part._pVelocity() * dt);
    }

    // About a pivot. On the plane a positive change turns clockwise, a positive velocity counter-clockwise.
    static void AddAngularAcceleration(Particle& part, Vec pivot, Turn accel, float dt) {
        AddAngularVelocityChange(part, pivot, accel * dt);
    }
    static void AddAngularVelocityChange(Particle& part, Vec pivot, Turn velChange);
    static Turn GetAngularVelocity(const Particle& part, Vec point, Vec pointVel);

    // To a moving point: at once, or by a spring.
    static void ConstrainDistance(Particle& part, Vec point, Vec pointVel, float wantDistance);
    static void ConstrainDistance(Particle& part, Vec point, Vec pointVel, float wantDistance, float springCoeff,
                                  float dampingCoeff, float dt);

    // A sphere and a fixed plane; whether they touched.
    static bool CollideWithStaticPlane(Particle& part, Vec planePoint, Vec planeNormal, float collisionRadius,
                                       float bounce, float friction) requires std::is_same_v<Vec, Vec3>;
};
using Particle2DExtensions = ParticleExtensions<Vec2>;
using Particle3DExtensions = ParticleExtensions<Vec3>;

// Two particles as one dumb-bell. A gets the forces, B the opposite ones.
template <class Vec>
struct ParticlePair {
    using Particle = ParticleIn<Vec>;
    using Turn = Angular<Vec>;

    static float GetInertiaTensor(const Particle& partA, const Particle& partB);
    static Turn GetAngularVelocity(const Particle& partA, const Particle& partB) {
        return ParticleExtensions<Vec>::GetAngularVelocity(partA, partB._pPosition(), partB._pVelocity());
    }
    static void ConstrainDistance(Particle& partA, Particle& partB, float wantDistance);
    static void ConstrainDistance(Particle& partA, Particle& partB, float wantDistance, float springCoeff,
                                  float dampingCoeff, float dt);
    // The spring part of the force acts at once, and is in the answer again.
    static Vec CalculateConstrainDistanceForce(Particle& partA, Particle& partB, float wantDistance, float springCoeff,
                                               float dampingCoeff, float dt);

    static Turn CalculateAngularVelocityChangeFromImpulse(const Particle& partA, const Particle& partB, Turn impulse);
    static Turn CalculateAngularVelocityChangeFromTorque(const Particle& partA, const Particle& partB, Turn torque,
                                                         float dt) {
        return CalculateAngularVelocityChangeFromImpulse(partA, partB, torque * dt);
    }
    // About the centre of mass.
    static void AddAngularVelocityChange(Particle& partA, Particle& partB, Turn velChange);
    static void AddAngularImpulse(Particle& partA, Particle& partB, Turn impulse) {
        AddAngularVelocityChange(partA, partB, CalculateAngularVelocityChangeFromImpulse(partA, partB, impulse));
    }
    static void AddTorque(Particle& partA, Particle& partB, Turn torque, float dt) {
        AddAngularImpulse(partA, partB, torque * dt);
    }
    static void AddAngularAcceleration(Particle& partA, Particle& partB, Turn accel, float dt) {
        AddAngularVelocityChange(partA, partB, accel * dt);
    }

    // Two spheres; whether they touched, and the impulse on A.
    static bool Collide(Particle& partA, Particle& partB, float radiusA, float radiusB, float bounce,
                        Vec& impulseOut) requires std::is_same_v<Vec, Vec3>;
};
using Particle2DPair = ParticlePair<Vec2>;
using Particle3DPair = ParticlePair<Vec3>;

}  // namespace TovakEngine::Physics
