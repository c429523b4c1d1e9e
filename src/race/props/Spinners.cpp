/*
 * Turns three kinds of props: two by moving a physics body in each physics step, the third by
 * setting its own transform each frame.
 */
#include "race/props/Spinners.h"

#include "engine/data/MathHelper.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/physics/Body.h"

DESCRIBE(RbSpinner, ObstacleInteractable, _speed, _rigidbody, _modelMirrorer)
DESCRIBE(SpinningLog, Component, _speed)
DESCRIBE(Spinner, Component, _rps)

void RbSpinner::OnCreation() {
    ObstacleInteractable::OnCreation();
    if (_rigidbody) _initRotation = _rigidbody->Rotation();
    // Follows the authored _speed alone, so the model isn't mirrored anew while a tap reverses the
    // arms.
    if (_modelMirrorer) _modelMirrorer->SetLocalScale({MathHelper::Sign(_speed), 1, 1});
}

// In even steps: a step that is longer than the last one would strike harder.
void RbSpinner::EachPhysicsStep() {
    if (!_rigidbody) return;
    // Summed up step by step, so when a tap changes 60 degrees a second to -90 the arms turn back
    // from where they are.
    _rotation = Repeat(_rotation + Time::Delta() * _pSpeed(), 360);
    _rigidbody->TurnTo(_initRotation * Quat::About(Vec3::Up(), _rotation));
}

void SpinningLog::OnCreation() { _rigidbody = Object().GetBelow<Body>(true); }
void SpinningLog::EachPhysicsStep() {
    if (_rigidbody) _rigidbody->TurnTo(_rigidbody->Rotation() * Quat::About(Vec3::Forward(), _speed * Time::Delta()));
}

void Spinner::EachFrame() {
    // The angle comes straight from the clock: at 0.5 turns a second, 3 seconds make 540 degrees,
    // which wraps to 180.
    transform().SetLocalEuler(Vec3::Up() * float(std::fmod(Time::Now() * 360 * double(_rps), 360)));
}
