/*
 * Gives a scene object a Bullet body, held in _state. Settings are stored here and passed on to
 * the state, positions go through the transform, and velocities are written straight to Bullet.
 * Forces and torques become changes of velocity at once, so they share the checks of SetVelocity
 * and SetAngularVelocity.
 */
#include "runtime/physics/Body.h"

#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/physics/BodyState.h"
#include "runtime/physics/PhysicsWorld.h"

DESCRIBE(Body, Component, Property(_mass, Mass, SetMass), Property(_kinematic, IsKinematic, SetKinematic),
         Property(_gravity, HasGravity, SetGravity), _drag, _angularDrag, Property(_frozen, Frozen, SetFrozen),
         Property(_centreOfMass, CentreOfMass, SetCentreOfMass), _maxAngularSpeed)

Body::Body() : _state(std::make_unique<State>(*this)) {}
// Stands here, where State is a complete type, as its unique_ptr needs.
Body::~Body() = default;

void Body::OnActivation() { PhysicsWorld::Get().Add(*this); }
void Body::OnDeactivation() { PhysicsWorld::Get().Remove(*this); }

// ---- settings ----

void Body::SetMass(float kilograms) {
    // Keeps AddForce from dividing by 0.
    if (!std::isfinite(kilograms) || kilograms <= 0) return Log::Error("A body's mass must be above 0", this);
    _mass = kilograms;
    _state->UpdateMass();
}
void Body::SetKinematic(bool kinematic) {
    if (std::exchange(_kinematic, kinematic) != kinematic) _state->Reenter();
}
void Body::SetGravity(bool gravity) {
    _gravity = gravity;
    _state->UpdateMass();
}
void Body::SetFrozen(Axes axes) {
    _frozen = axes;
    _state->UpdateMass();
}
void Body::SetCentreOfMass(Vec3 centre) {
    // Must run while the old centre still holds; the calls below work with the new one.
    _state->CatchUp();
    _centreOfMass = centre;
    _state->PlaceAtTransform();
    _state->DropParts();
    PhysicsWorld::Get().RejoinHinges(*this);
}

// ---- movement ----

Vec3 Body::Position() const { return transform().Position(); }
void Body::SetPosition(Vec3 position) { transform().SetPosition(position); }
Quat Body::Rotation() const { return transform().Rotation(); }
void Body::SetRotation(Quat rotation) { transform().SetRotation(rotation); }

Vec3 Body::Velocity() const { return FromBullet(_state->Get().getLinearVelocity()); }
void Body::SetVelocity(Vec3 velocity) {
    if (_kinematic || !velocity.IsFinite()) return;
    // Bullet does not move a sleeping body, so it is woken first.
    _state->Get().activate(true);
    _state->Get().setLinearVelocity(ToBullet(velocity));
}
Vec3 Body::AngularVelocity() const { return FromBullet(_state->Get().getAngularVelocity()); }
void Body::SetAngularVelocity(Vec3 velocity) {
    if (_kinematic || !velocity.IsFinite()) return;
    _state->Get().activate(true);
    _state->Get().setAngularVelocity(ToBullet(velocity));
    _state->LimitTurning();
}

void Body::MoveTo(Vec3 position) {
    if (!position.IsFinite()) return;
    _state->CatchUp();  // with what was written before
    _state->moveTo = position;
}
void Body::TurnTo(Quat rotation) {
    if (!rotation.IsFinite()) return;
    _state->CatchUp();
    _state->turnTo = rotation.Normalised();
}

namespace {

// What a vector is multiplied with to become a change of velocity, for something that resists by `inverse`.
float Effect(ForceMode mode, float inverse) {
    // For a vector of 10, a mass of 2 and a step of 0.02, Force gives 0.1, Acceleration 0.2 and
    // Impulse 5; what is none of these gives 10.
    const float time = mode == ForceMode::Force || mode == ForceMode::Acceleration ? Time::PhysicsStep() : 1;
    return mode == ForceMode::Force || mode == ForceMode::Impulse ? time * inverse : time;
}

}  // namespace

void Body::AddForce(Vec3 vector, ForceMode mode) { SetVelocity(Velocity() + vector * Effect(mode, 1 / _mass)); }

void Body::AddTorque(Vec3 vector, ForceMode mode) {
    const bool resists = mode == ForceMode::Force || mode == ForceMode::Impulse;
    // The resistance is left out here with 1, since a body can resist turning differently around
    // each axis; the inverse inertia tensor applies it below.
    const btVector3 turn = ToBullet(vector * Effect(mode, 1));
    SetAngularVelocity(AngularVelocity() +
                       FromBullet(resists ? _state->Get().getInvInertiaTensorWorld() * turn : turn));
}

void Body::AddExplosion(float strength, Vec3 point, float radius) {
    const Vec3 way = Position() - point;
    // Falls evenly to 0 at the radius: strength 100 and radius 4 give 75 at distance 1. Farther
    // out nothing happens.
    const float share = 1 - way.Length() / radius;
    if (share > 0) AddForce(way.Normalised() * strength * share);
}

// Lasts until something wakes the body, such as a velocity written here.
void Body::Sleep() { _state->Get().forceActivationState(ISLAND_SLEEPING); }
