/*
 * Keeps the parent's pose from each physics step and, every frame, sets this transform between
 * that pose and the parent's current one.
 */
#include "engine/physics/SeenBetweenSteps.h"

#include "runtime/core/Time.h"
#include "runtime/core/Transform.h"

DESCRIBE(SeenBetweenSteps, Component)

void SeenBetweenSteps::EachPhysicsStep() {
    const Transform* const moved = transform().Parent();
    if (!moved) return;
    _place = moved->Position();
    _rotation = moved->Rotation();
}

void SeenBetweenSteps::AfterEachFrame() {
    constexpr float Jump = 1;  // metres: it was put there
    const Transform* const moved = transform().Parent();
    if (!moved) return;
    // A parent 3 m from the kept place gives a share of 1, so the model does not sweep across the
    // gap.
    const bool hasJumped = Distance(_place, moved->Position()) > Jump;
    const float share = hasJumped ? 1 : Time::BehindPhysicsStep();
    transform().SetPose(Lerp(_place, moved->Position(), share), Slerp(_rotation, moved->Rotation(), share));
}
