#include "runtime/physics/Body.h"

#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/physics/PhysicsWorld.h"

DESCRIBE(Body, Component, Property(_mass, Mass, SetMass), Property(_kinematic, IsKinematic, SetKinematic),
         Property(_gravity, HasGravity, SetGravity), _drag, _angularDrag, Property(_frozen, Frozen, SetFrozen),
         Property(_centreOfMass, CentreOfMass, SetCentreOfMass), _maxAngularSpeed)

Body::Body() : _state(std::make_unique<State>(*this)) {}
Body::~Body() = default;

void Body::OnActivation() { PhysicsWorld::Get().Add(*this); }
void Body::OnDeactivation() { PhysicsWorld::Get().Remove(*this); }

// ---- settings ----

void Body::SetMass(float kilograms) {
    if (!std::isfinite(kilograms) || kilograms <= 0) return Log::Error("A body's mass must be above 0", this);
    _mass = kilograms;
    _state->UpdateMass();
}
void Body::SetKinematic(bool kinematic) {
    _kinematic = kinematic;
    _state->UpdateMass();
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
    _centreOfMass = centre;
    PhysicsWorld::Get().PartsHaveChanged();
}

// ---- movement ----

Vec3 Body::Position() const { return transform().Position(); }
void Body::SetPosition(Vec3 position) { transform().SetPosition(position); }
Quat Body::Rotation() const { return transform().Rotation(); }
void Body::SetRotation(Quat rotation) { transform().SetRotation(rotation); }

Vec3 Body::Velocity() const { return FromBullet(_state->Get().getLinearVelocity()); }
void Body::SetVelocity(Vec3 velocity) {
    if (_kinematic || !velocity.IsFinite()) return;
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
    if (position.IsFinite()) _state->moveTo = position;
}
void Body::TurnTo(Quat rotation) {
    if (rotation.IsFinite()) _state->turnTo = rotation.Normalised();
}

namespace {

// What a vector is multiplied with to become a change of velocity, for something that resists by `inverse`.
float Effect(ForceMode mode, float inverse) {
    const float time = mode == ForceMode::Force || mode == ForceMode::Acceleration ? Time::PhysicsStep() : 1;
    return mode == ForceMode::Force || mode == ForceMode::Impulse ? time * inverse : time;
}

}  // namespace

void Body::AddForce(Vec3 vector, ForceMode mode) { SetVelocity(Velocity() + vector * Effect(mode, 1 / _mass)); }

void Body::AddTorque(Vec3 vector, ForceMode mode) {
    const bool resists = mode == ForceMode::Force || mode == ForceMode::Impulse;
    const btVector3 turn = ToBullet(vector * Effect(mode, 1));
    SetAngularVelocity(AngularVelocity() +
                       FromBullet(resists ? _state->Get().getInvInertiaTensorWorld() * turn : turn));
}

void Body::AddExplosion(float strength, Vec3 point, float radius) {
    const Vec3 way = Position() - point;
    const float share = 1 - way.Length() / radius;
    if (share > 0) AddForce(way.Normalised() * strength * share);
}

void Body::Sleep() { _state->Get().forceActivationState(ISLAND_SLEEPING); }

// ---- state ----

btRigidBody& Body::State::Get() {
    if (rigid) return *rigid;
    rigid = std::make_unique<btRigidBody>(btRigidBody::btRigidBodyConstructionInfo(owner._mass, nullptr, &shape));
    rigid->setUserPointer(&owner);
    rigid->setSleepingThresholds(0.05f, 0.05f);
    ReadTransform();
    UpdateMass();
    return *rigid;
}

void Body::State::Place(Vec3 position, Quat rotation, bool asMovement) {
    const btTransform pose = ToBullet(position + rotation * owner._centreOfMass, rotation);
    rigid->setWorldTransform(pose);
    // From the difference to the other pose the library takes a moved body's speed.
    if (!asMovement) rigid->setInterpolationWorldTransform(pose);
    rigid->updateInertiaTensor();
}

void Body::State::ReadTransform() {
    const Transform& transform = owner.transform();
    changes = transform.Changes();
    Place(transform.Position(), transform.Rotation(), false);
    rigid->activate(true);
    moveTo.reset();
    turnTo.reset();
}

void Body::State::WriteTransform() {
    const btTransform& pose = rigid->getWorldTransform();
    const Quat rotation = FromBullet(pose.getRotation());
    owner.transform().SetPose(FromBullet(pose.getOrigin()) - rotation * owner._centreOfMass, rotation);
    changes = owner.transform().Changes();
}

Body::State::Part Body::State::PartOf(Collider& collider) const {
    return {&collider, collider.GetState().shape.get(), collider.transform().Changes() - owner.transform().Changes()};
}

void Body::State::SetParts(std::vector<Part> newParts) {
    if (parts == newParts) return;
    btDiscreteDynamicsWorld& world = PhysicsWorld::Get().moving;
    world.removeRigidBody(rigid.get());
    while (shape.getNumChildShapes()) shape.removeChildShapeByIndex(shape.getNumChildShapes() - 1);
    parts = std::move(newParts);
    const Transform& transform = owner.transform();
    const btTransform toBody =
        ToBullet(transform.Position() + transform.Rotation() * owner._centreOfMass, transform.Rotation()).inverse();
    for (const Part& part : parts) {
        const Collider::State& state = part.collider->GetState();
        shape.addChildShape(toBody * state.Pose(), state.shape.get());
    }
    rigid->setCollisionShape(&shape);
    UpdateMass();
    world.addRigidBody(rigid.get());
    rigid->setGravity(ToBullet(owner._gravity ? Physics::Gravity() : Vec3()));
    rigid->activate(true);
}

void Body::State::UpdateMass() {
    if (!rigid) return;
    const int flags =
        rigid->getCollisionFlags() & ~(btCollisionObject::CF_KINEMATIC_OBJECT | btCollisionObject::CF_STATIC_OBJECT);
    btVector3 inertia(1, 1, 1);
    if (owner._kinematic) {
        rigid->setCollisionFlags(flags | btCollisionObject::CF_KINEMATIC_OBJECT);
        rigid->setMassProps(0, btVector3(0, 0, 0));
        rigid->forceActivationState(DISABLE_DEACTIVATION);
        return;
    }
    rigid->setCollisionFlags(flags);
    if (parts.size() == 1) shape.getChildShape(0)->calculateLocalInertia(owner._mass, inertia);
    else if (!parts.empty()) shape.calculateLocalInertia(owner._mass, inertia);
    rigid->setMassProps(owner._mass, inertia);
    btVector3 inverse = rigid->getInvInertiaDiagLocal();
    for (int axis = 0; axis < 3; ++axis)
        if (int(owner._frozen) >> axis & 1) inverse[axis] = 0;
    rigid->setInvInertiaDiagLocal(inverse);
    rigid->updateInertiaTensor();
    rigid->setGravity(ToBullet(owner._gravity ? Physics::Gravity() : Vec3()));
    rigid->forceActivationState(ACTIVE_TAG);
}

void Body::State::LimitTurning() {
    const Quat rotation = FromBullet(rigid->getWorldTransform().getRotation());
    Vec3 turning = rotation.Inverse() * FromBullet(rigid->getAngularVelocity());
    for (int axis = 0; axis < 3; ++axis)
        if (int(owner._frozen) >> axis & 1) turning[axis] = 0;
    const float speed = turning.Length();
    if (speed > owner._maxAngularSpeed) turning *= owner._maxAngularSpeed / speed;
    rigid->setAngularVelocity(ToBullet(rotation * turning));
}
