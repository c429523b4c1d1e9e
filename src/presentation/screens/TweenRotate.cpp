/*
 * Scales the turn by the physics step and multiplies it on the right, hence the object's own axes.
 */
#include "presentation/screens/TweenRotate.h"

#include "runtime/core/Time.h"
#include "runtime/core/Transform.h"

DESCRIBE(TweenRotate, Component, _speed, _rotationVec)

void TweenRotate::EachPhysicsStep() {
    const Quat turn = Quat::FromEuler(_rotationVec * (_speed * Time::PhysicsStep()));
    transform().SetRotation(transform().Rotation() * turn);
}
