/*
 * Drives the ball under a runner by a hinge motor, and tells whether he stands on ground.
 * _pActorLogic must come first: it places the ball, joins it to the body above and stops the
 * motor; from then on _pSpeed sets how fast it turns. Contacts with ground set a count to zero
 * that goes up with each physics step, and CheckGrounded trusts a fresh count before it feels with
 * a ray.
 */
#include "race/runner/CharacterFoot.h"

#include "actors/ActorLogicProject.h"
#include "islands/hopper/Footing.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Transform.h"
#include "runtime/physics/Body.h"
#include "runtime/physics/Contact.h"
#include "runtime/physics/Hinge.h"
#include "runtime/physics/Physics.h"
#include "runtime/physics/SphereCollider.h"

DESCRIBE(CharacterFoot, Component, _collider, _rigidbody, _hingeJoint)

void CharacterFoot::OnCreation() { _rigidbody->SetFrozen(Axes::X); }

void CharacterFoot::_pActorLogic(const Ref<ActorLogicProject>& owner) {
    constexpr float SUNK_IN = 0.0025f;  // metres into the ground, so that it touches at once
    _actorOwner = owner;
    _stepsSinceGround = LONG_AGO;
    Body* const above = owner->_pRigidbody();
    transform().SetPose(owner->_pPosition() + owner->_pUp() * (_pRadius() - SUNK_IN), owner->_pRotation());
    if (above) _rigidbody->SetAngularDrag(above->AngularDrag());
    _hingeJoint->Connect(above);
    PhysicsMaterial material;
    material._frictionStatic = STATIC_FRICTION;
    material._frictionDynamic = DYNAMIC_FRICTION;
    material._frictionCombine = PhysicsMaterial::Combine::Maximum;
    _collider->SetMaterial(material);
    // Has to agree with the motor stopped below, since _pSpeed does nothing when the speed is the
    // one it remembers.
    _speed = 0;
    _rigidbody->SetFrozen(Axes::X);
    _hingeJoint->SetMotor(true, 0, MOTOR_FORCE);
    Object().Name = owner->Object().Name + " Foot";
}

float CharacterFoot::_pRadius() const { return _collider->Radius(); }

void CharacterFoot::_pSpeed(float speed) {
    if (std::exchange(_speed, speed) == speed) return;
    _rigidbody->SetFrozen(speed > 0 ? Axes::None : Axes::X);
    // From metres to degrees a second: a ball of 0.25 m radius is 1.57 m round, so 3.14 m/s makes
    // two turns, 720 degrees.
    _hingeJoint->SetMotor(true, speed * 360 / (2 * _pRadius() * Pi), MOTOR_FORCE);
}

Vec3 CharacterFoot::_pPosRay() const { return transform().Position() - Vec3::Up() * (_pRadius() - RAY_OFFSET); }
bool CharacterFoot::CheckGrounded() const {
    // One step without contact is forgiven, so a short bounce doesn't take the ground from him.
    if (_stepsSinceGround <= 1) return true;
    return Physics::Ray(_pPosRay(), -Vec3::Up(), GROUNDED_RAY_DISTANCE, uint32_t(GlobalDefines::LAYERMASK_GROUND_CHECK),
                        Triggers::Ignore)
        .has_value();
}

// The side of a block is no ground to jump from.
void CharacterFoot::OnCollisionStayed(const Contact& contact) {
    if (contact.other.Object().Layer != GlobalDefines::LAYER_GROUND) return;
    // One point that is flat enough will do. The normal's y is 1 on level ground and 0 on an
    // upright wall.
    if (std::ranges::any_of(contact.points, [](const ContactPoint& p) { return p.normal.y >= Footing::STEEPEST; }))
        _stepsSinceGround = 0;
}
