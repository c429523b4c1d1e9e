#include "race/runner/CharacterFoot.h"

#include "actors/ActorLogicProject.h"
#include "runtime/core/Layers.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Transform.h"
#include "runtime/physics/Body.h"
#include "runtime/physics/Contact.h"
#include "runtime/physics/Hinge.h"
#include "runtime/physics/Physics.h"
#include "runtime/physics/SphereCollider.h"

DESCRIBE(CharacterFoot, Component, _collider, _rigidbody, _hingeJoint)

namespace {
bool IsGround(const Collider& collider) {
    static const int ground = Layers::Number("Ground");
    return collider.Object().Layer == ground;
}
}  // namespace

void CharacterFoot::OnCreation() { _rigidbody->SetFrozen(Axes::X); }

void CharacterFoot::_pActorLogic(const Ref<ActorLogicProject>& owner) {
    constexpr float MOTOR_FORCE = 25;
    constexpr float SUNK_IN = 0.0025f;  // metres into the ground, so that it touches at once
    PhysicsMaterial material;
    material._frictionStatic = STATIC_FRICTION;
    material._frictionDynamic = DYNAMIC_FRICTION;
    material._frictionCombine = PhysicsMaterial::Combine::Maximum;
    _collider->SetMaterial(material);
    _actorOwner = owner;
    _grounded = false;
    _speed = 0;
    Body* const above = owner->_pRigidbody();
    transform().SetPose(owner->_pPosition() + owner->_pUp() * (_pRadius() - SUNK_IN), owner->_pRotation());
    _rigidbody->SetFrozen(Axes::X);
    if (above) _rigidbody->SetAngularDrag(above->AngularDrag());
    _hingeJoint->Connect(above);
    _hingeJoint->SetMotor(true, 0, MOTOR_FORCE);
    Object().Name = owner->Object().Name + " Foot";
}

float CharacterFoot::_pRadius() const { return _collider->Radius(); }

void CharacterFoot::_pSpeed(float speed) {
    if (std::exchange(_speed, speed) == speed) return;
    _rigidbody->SetFrozen(speed > 0 ? Axes::None : Axes::X);
    constexpr float MOTOR_FORCE = 25;
    _hingeJoint->SetMotor(true, speed * 360 / (2 * _pRadius() * Pi), MOTOR_FORCE);
}

bool CharacterFoot::CheckGrounded() const {
    const Vec3 from = transform().Position() - Vec3::Up() * (_pRadius() - RAY_OFFSET);
    return _grounded ||
           Physics::Ray(from, -Vec3::Up(), GROUNDED_RAY_DISTANCE, Physics::AllLayers, Triggers::Ignore).has_value();
}

void CharacterFoot::OnCollisionStayed(const Contact& contact) {
    if (IsGround(contact.other)) _grounded = true;
}
void CharacterFoot::OnCollisionEnded(Collider& other) {
    if (IsGround(other)) _grounded = false;
}
