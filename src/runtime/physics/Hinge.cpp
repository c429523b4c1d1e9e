/*
 * Ties the nearest body on or above its object to another one, or to a fixed place in the world,
 * by a hinge of the library. Join() builds the constraint from the present poses but leaves it out
 * of the world; Sort() puts it in while the bodies concerned are running and takes it out
 * otherwise. Part() undoes both, and Join() begins with it, so joining again is allowed.
 */
#include "runtime/physics/Hinge.h"

#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/physics/BodyState.h"
#include "runtime/physics/PhysicsWorld.h"

DESCRIBE(Hinge, Component, _connectedBody, _anchor, _axis, _useMotor, _motorSpeed, _motorTorque, _breakForce,
         _breakTorque, _collideConnected)

struct Hinge::State {
    std::unique_ptr<btHingeConstraint> constraint;
    btJointFeedback feedback;
    Ref<Body> own;
    bool isBetweenBodies = false;
    bool isInWorld = false;
};

Hinge::Hinge() : _state(std::make_unique<State>()) {}
Hinge::~Hinge() = default;

void Hinge::OnActivation() {
    PhysicsWorld::Get().Add(*this);
    Join();
}
void Hinge::OnDeactivation() {
    PhysicsWorld::Get().Remove(*this);
    Part();
}

void Hinge::Connect(Body* body) {
    _connectedBody = body;
    if (IsRunning()) Join();
}

void Hinge::SetMotor(bool on, float degreesPerSecond, float torque) {
    _useMotor = on;
    _motorSpeed = degreesPerSecond;
    _motorTorque = torque;
    ApplyMotor();
}

void Hinge::Join() {
    Part();
    Body* own = Object().GetAbove<Body>();
    if (!own) return;
    _state->own = own;
    // Remembered apart: should the reference to the other body turn empty later, Sort() takes the
    // hinge out instead of treating it as fixed to the world.
    _state->isBetweenBodies = bool(_connectedBody);
    own->GetState().CatchUp();
    btRigidBody& rigid = own->GetState().Get();
    // Both ends are given relative to the rigid bodies, whose origin is the centre of mass, so
    // their poses must have caught up first.
    const btTransform toOwn = rigid.getWorldTransform().inverse();
    const btVector3 anchor = ToBullet(transform().PointToWorld(_anchor)),
                    axis = ToBullet(transform().DirectionToWorld(_axis).Normalised());
    const btMatrix3x3 turnOwn = toOwn.getBasis();
    if (_connectedBody) {
        _connectedBody->GetState().CatchUp();
        btRigidBody& other = _connectedBody->GetState().Get();
        const btTransform toOther = other.getWorldTransform().inverse();
        _state->constraint = std::make_unique<btHingeConstraint>(other, rigid, toOther * anchor, toOwn * anchor,
                                                                 toOther.getBasis() * axis, turnOwn * axis, true);
    } else _state->constraint = std::make_unique<btHingeConstraint>(rigid, toOwn * anchor, turnOwn * axis, true);
    _state->constraint->setJointFeedback(&_state->feedback);
    ApplyMotor();
}

void Hinge::Part() {
    // The world holds a bare pointer, so the constraint goes out before it is destroyed.
    if (_state->isInWorld) PhysicsWorld::Get().moving.removeConstraint(_state->constraint.get());
    _state->isInWorld = false;
    _state->constraint.reset();
}

bool Hinge::Holds(const Body& body) const {
    return _state->constraint && (_state->own == &body || _connectedBody == &body);
}

void Hinge::Sort() {
    const auto takesPart = [](const Ref<Body>& body) { return body && body->IsRunning(); };
    const bool isWanted =
        _state->constraint && takesPart(_state->own) && (!_state->isBetweenBodies || takesPart(_connectedBody));
    if (isWanted) {
        _state->own->GetState().CatchUp();
        if (_connectedBody) _connectedBody->GetState().CatchUp();
    }
    if (isWanted == _state->isInWorld) return;
    _state->isInWorld = isWanted;
    btDiscreteDynamicsWorld& world = PhysicsWorld::Get().moving;
    if (isWanted) world.addConstraint(_state->constraint.get(), !_collideConnected);
    else world.removeConstraint(_state->constraint.get());
}

void Hinge::ApplyMotor() {
    // The library wants radians and the largest impulse per step: a torque of 10 at a step of 0.02
    // s gives 0.2.
    if (_state->constraint)
        _state->constraint->enableAngularMotor(_useMotor, _motorSpeed * DegreesToRadians,
                                               _motorTorque * Time::PhysicsStep());
}

bool Hinge::IsOverloaded() const {
    // Outside the world the feedback keeps the values of its last step, so they count only inside.
    const btJointFeedback& feedback = _state->feedback;
    return _state->isInWorld && (feedback.m_appliedForceBodyA.length() > _breakForce ||
                                 feedback.m_appliedTorqueBodyA.length() > _breakTorque);
}
