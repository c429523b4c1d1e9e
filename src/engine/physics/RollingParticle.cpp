/*
 * Simulates a point mass that also has a roll speed, with ground friction acting on the slip
 * between the two. Changes of roll, direction or velocity happen under a counted lock, so that
 * _isSlipping is judged once, when they are complete. BeginUpdate clears _groundImpulse, the
 * ground collision then fills it, and DoGroundFriction2D reads it to see how much friction there
 * is. The friction force is worked out in local axes, x sideways and y along the roll; the
 * variants for the plane and for space turn it into their own vectors and apply it.
 */
#include "engine/physics/RollingParticle.h"

#include <algorithm>

#include "engine/data/MathHelper.h"
#include "runtime/physics/Physics.h"

namespace TovakEngine::Physics {

using MathHelper::Sign;
using MathHelper::Square;

namespace {

constexpr float MetresPerSecondInMph = 0.44704f;

// A force that ends a slip, but does not turn it round.
float Limited(float force, float limit) {
    // The limit is the force that would just end the slip. With a limit of -5, a force of -8
    // becomes -5 and one of -3 stays.
    return limit < 0 ? std::max(force, limit) : limit > 0 ? std::min(force, limit) : force;
}

}  // namespace

float RollingParticle::Parameters::_pStartSlipSpeedSq() const {
    // Squared, to be compared with LengthSqr: 10 mph is 4.4704 m/s and gives about 19.98.
    return Square(_startSlipSpeedMph * MetresPerSecondInMph);
}
float RollingParticle::Parameters::_pStopSlipSpeedSq() const {
    return Square(_stopSlipSpeedMph * MetresPerSecondInMph);
}

// ---- rolling and slipping ----

void RollingParticle::Initialise() {
    _rollSpeed = 0;
    _isLocked = _isSlipping = _isOnGround = false;
    _numSlippingStateLocks = 0;
}

void RollingParticle::_pRollSpeed(float newRollSpeed) {
    _rollSpeed = newRollSpeed;
    CheckSlipping();
}

void RollingParticle::_pIsLocked(bool value) {
    _isLocked = value;
    // Locking stops the roll; unlocking leaves the speed as it is.
    if (value) _pRollSpeed(0);
}

void RollingParticle::_pIsSlippingStateLocked(bool value) {
    // A count, so locks may nest, and each true needs its false. CheckSlipping returns while any
    // remain, so only the last release judges the slip.
    _numSlippingStateLocks = std::max(0, _numSlippingStateLocks + (value ? 1 : -1));
    if (!value) CheckSlipping();
}

void RollingParticle::CheckSlipping() {
    if (_numSlippingStateLocks > 0) return;
    const float slip = _pSlipVelocity().LengthSqr();
    // Two thresholds keep the state from flickering. With a start at 10 mph and a stop at 5, a
    // slip of 7 goes on if it has begun, but does not begin.
    _isSlipping = _isSlipping ? slip > _params->_pStopSlipSpeedSq() : slip > _params->_pStartSlipSpeedSq();
}

void RollingParticle::BeginUpdate() {
    _groundImpulse = 0;
    OnBeginUpdate();
}

void RollingParticle::BeginSlipChange() {
    // There is one cached value, so a second Begin overwrites it. This happens when friction calls
    // ApplyRollForce inside EndSlipChange, and does no harm there because the wanted slip was
    // passed on by value.
    _slipVelCached = _pSlipVelocity();
    _pIsSlippingStateLocked(true);
}

void RollingParticle::EndSlipChange(bool isWantRestoreSlipVel, float extraNormalForce, float dt) {
    // Must come before the release: under the lock _isSlipping is still the state from before the
    // change, and friction has to be chosen by that.
    if (isWantRestoreSlipVel) AttemptRestoreSlipVelocity(_isSlipping, extraNormalForce, dt);
    _pIsSlippingStateLocked(false);
}

void RollingParticle::AttemptRestoreSlipVelocity(bool wasSlipping, float extraNormalForce, float dt) {
    DoGroundFriction2D(_slipVelCached, wasSlipping, extraNormalForce, dt);
}

void RollingParticle::ApplyRollForce(float force, bool isWantRestoreSlipVel, float extraNormalForce, float dt) {
    if (_isLocked) return;
    BeginSlipChange();
    // The 2 is that of a solid disc pushed at its rim, whose inertia counts as half its mass. A
    // force of 10 for 0.1 on a roll mass of 4 adds 0.5.
    _rollSpeed += force * dt * 2 / ScaledRollMass();
    EndSlipChange(isWantRestoreSlipVel, extraNormalForce, dt);
}

void RollingParticle::ApplyBrakeForce(float force, bool isWantRestoreSlipVel, float extraNormalForce, float dt) {
    // The force that brings the roll to exactly 0 in this step, the reverse of the sum in
    // ApplyRollForce. Roll mass 4, speed 3 and dt 0.1 give -60: a brake of 100 is cut to 60, while
    // one of 20 only slows the roll to 2. The brake force is expected as a positive size.
    const float stopping = -0.5f * ScaledRollMass() * _rollSpeed / dt;
    ApplyRollForce(std::min(std::abs(stopping), force) * Sign(stopping), isWantRestoreSlipVel, extraNormalForce, dt);
}

float RollingParticle::CalculateFrictionMagnitude(bool isSlipping, float normalForce) const {
    const float scale = isSlipping ? _params->_dynamicFrictionScale : 1;
    // A negative extra force can outweigh the ground's; there is then no friction rather than a
    // reversed one.
    return std::max(_params->_staticFriction * scale * normalForce, 0.f);
}

void RollingParticle::DoGroundFriction2D(Vec2 slipVelWant, bool isSlipping, float extraNormalForce, float dt) {
    if (!_isOnGround) return;
    const float mass = _part._pMass();
    const Vec2 slip = _pSlipVelocity() - slipVelWant, against = -slip.Normalised();
    // _groundImpulse counts per unit of mass here: mass 2, impulse 0.2 and dt 0.02 give a normal
    // force of 20.
    const float friction = CalculateFrictionMagnitude(isSlipping, mass * _groundImpulse / dt + extraNormalForce);
    Vec2 force;
    if (_isLocked) force = against * std::min(friction, mass * slip.Length() / dt);
    else {
        // Along the roll a force changes the slip twice, by moving the particle and by turning the
        // roll the other way, so less is needed to end it. Mass 2 and roll mass 4 give 1 / (0.5 +
        // 0.5) = 1. Sideways nothing turns, and the full mass counts.
        const float rollingMass = 1 / (_part._pInvMass() + 2 / ScaledRollMass());
        // With no slip wanted, slip.y + _rollSpeed is the ground speed. At ground speed 10 a roll
        // of 12 gives a slip of -2, which is driving; a roll of 8 gives 2, which is braking.
        const bool isDriving = slip.y * Sign(slip.y + _rollSpeed) < 0;
        const float scale = isDriving ? _params->_accelFrictionScale : _params->_brakeFrictionScale;
        force = {Limited(friction * against.x * _params->_sideFrictionScale, -mass * slip.x / dt),
                 Limited(friction * against.y * scale, -rollingMass * slip.y / dt)};
    }
    // The hook changes the velocity first and the roll after it; a check in between would see a
    // slip that never lasts.
    _pIsSlippingStateLocked(true);
    OnApplyGroundFriction2DForce(force, dt);
    _pIsSlippingStateLocked(false);
}

// ---- on a plane ----

void RollingParticle2D::SetRollDirection(float angle, Vec2 dir) {
    _pIsSlippingStateLocked(true);
    _rollDirAng = angle;
    _rollDirVec = dir;
    _pIsSlippingStateLocked(false);
}
void RollingParticle2D::_pRollDirectionAngle(float angle) {
    // Angle 0 points along y and positive angles turn towards x, so atan2 below takes x first. A
    // direction vector is stored as given and must have unit length, since the slip is measured by
    // dot products with it.
    SetRollDirection(angle, {std::sin(angle), std::cos(angle)});
}
void RollingParticle2D::_pRollDirectionVector(Vec2 dir) { SetRollDirection(std::atan2(dir.x, dir.y), dir); }

Vec2 RollingParticle2D::_pSlipVelocity() const {
    const Vec2 slip = _part._pVelocity() - _pRollVelocity();
    return {Dot(slip, Right()), Dot(slip, _rollDirVec)};
}

void RollingParticle2D::ApplyRollForce(Vec2 force, bool isWantRestoreSlipVel, float extraNormalForce, float dt) {
    ApplyRollForce(Dot(force, _rollDirVec), isWantRestoreSlipVel, extraNormalForce, dt);
}

void RollingParticle2D::DoGroundCollision(bool isOnGround, float dt) {
    _isOnGround = isOnGround;
    // There is no contact to measure on the plane, so the weight over one step stands in: gravity
    // -10 and dt 0.02 give 0.2. It replaces the value, whereas the variant in space adds up.
    _groundImpulse = isOnGround ? -::Physics::Gravity().y * dt : 0;
}

void RollingParticle2D::OnApplyGroundFriction2DForce(Vec2 fricForceLocal, float dt) {
    const Vec2 force = _rollDirVec * fricForceLocal.y + Right() * fricForceLocal.x;
    Particle2DExtensions::AddForce(_part, force, dt);
    // The roll gets the opposite force. The false matters: restoring the slip here would call
    // friction again from within friction. A locked roll ignores the call.
    ApplyRollForce(-force, false, 0, dt);
    _frictionImpulse += force * dt;
}

// ---- in space ----

void RollingParticle3D::Parameters::CopyFrom(const RollingParticle::Parameters& src) {
    // Parameters of this same type are copied whole; from others only the base part is taken and
    // the own fields stay.
    if (const auto* same = dynamic_cast<const Parameters*>(&src)) *this = *same;
    else RollingParticle::Parameters::operator=(src);
}

void RollingParticle3D::_pVelocity(Vec3 value) {
    _pIsSlippingStateLocked(true);
    _part._pVelocity(value);
    _pIsSlippingStateLocked(false);
}

Vec3 RollingParticle3D::_pGroundVelocity() const { return MathHelper::ClipVector3(_pVelocity(), _rotation._pUp()); }
void RollingParticle3D::_pGroundVelocity(Vec3 value) {
    const Vec3 up = _rotation._pUp();
    // Only the part along the ground is replaced. With up along y, velocity (1, 2, 3) and value
    // (5, 9, 0) give (5, 2, 0).
    _pVelocity(MathHelper::ProjectVector3(_pVelocity(), up) + MathHelper::ClipVector3(value, up));
}

Vec2 RollingParticle3D::_pSlipVelocity() const {
    const Vec3 slip = _pGroundVelocity() - _pRollVelocity();
    return {Dot(slip, _rotation._pRight()), Dot(slip, _rotation._pForward())};
}

void RollingParticle3D::ChangeRotation(Quat newRot, bool isWantRestoreSlipVel, float extraNormalForce, float dt) {
    if (SameRotation(newRot, _rotation._pQuaternion())) return;
    // Turning changes the axes in which slip is measured, so the slip from before is kept for
    // friction to steer back to.
    BeginSlipChange();
    _rotation._pQuaternion(newRot);
    EndSlipChange(isWantRestoreSlipVel, extraNormalForce, dt);
}

void RollingParticle3D::ApplyRollForce(Vec3 force, bool isWantRestoreSlipVel, float extraNormalForce, float dt) {
    ApplyRollForce(Dot(force, _rotation._pForward()), isWantRestoreSlipVel, extraNormalForce, dt);
}

void RollingParticle3D::DoGroundCollision(Vec3 groundPosition, Vec3 groundNormal, bool isForceOnGround) {
    // The plane's offset along its normal, which must have unit length. The particle's own offset
    // less this one is its height.
    const float distance = Dot(groundPosition, groundNormal);
    _isOnGround = isForceOnGround || Dot(groundNormal, _pPosition()) - distance <= _pCollisionRadius();
    if (_isOnGround) EnforceGroundPlane(distance, groundNormal, !isForceOnGround);
}

void RollingParticle3D::EnforceGroundPlane(float groundDistance, Vec3 groundNormal, bool isAirAllowed) {
    _pIsSlippingStateLocked(true);
    _rotation._pUp(groundNormal);
    const float height = Dot(groundNormal, _pPosition()) - groundDistance;
    if (!isAirAllowed || height <= _pCollisionRadius()) {
        // Sets the particle at exactly one radius above the plane. If air is not allowed, this
        // also pulls it down from above.
        _pPosition(_pPosition() - groundNormal * (height - _pCollisionRadius()));
        const float speedAway = Dot(groundNormal, _pVelocity());
        // Speed into the ground is removed without a bounce; speed away from it goes only when the
        // particle must stay down.
        if (speedAway < 0 || !isAirAllowed) _pVelocity(MathHelper::ClipVector3(_pVelocity(), groundNormal));
        // Uses the speed from before the clip: arriving at 3 adds 3, leaving adds nothing.
        _groundImpulse += std::max(0.f, -speedAway);
    }
    _pIsSlippingStateLocked(false);
}

void RollingParticle3D::OnGroundImpulse(Vec3 impulse) {
    _groundImpulse += std::max(0.f, Dot(impulse, _rotation._pUp()));
}

void RollingParticle3D::OnApplyGroundFriction2DForce(Vec2 fricForceLocal, float dt) {
    const Vec3 force = _rotation._pRight() * fricForceLocal.x + _rotation._pForward() * fricForceLocal.y;
    Particle3DExtensions::AddForce(_part, force, dt);
    ApplyRollForce(-force, false, 0, dt);
    _frictionImpulse += force * dt;
}

}  // namespace TovakEngine::Physics
