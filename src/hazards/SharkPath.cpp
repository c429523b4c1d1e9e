/*
 * Swims the animal around a closed loop of points. Moving and turning run apart: on arrival it
 * heads for the next point at once, while Turn brings it round to the rotation of the point just
 * reached.
 */
#include "hazards/SharkPath.h"

#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"

DESCRIBE(SharkPath, Component, movePoints, animal, speed, rotationSpeed)

void SharkPath::BeforeFirstFrame() {
    // Empty entries go first, so that the count below and the wrap-around see only real points.
    std::erase(movePoints, nullptr);
    if (movePoints.size() < 2 || !animal) return SetEnabled(false);
    animal->transform().SetPose(movePoints[0]->Position(), movePoints[0]->Rotation());
    defaultSpeed = speed;
    currentIndex = 1;
    newRotation = movePoints[1]->Rotation();
    GetNewTarget();
}

void SharkPath::GetNewTarget() {
    const Transform& point = *movePoints[currentIndex];
    newPosition = point.Position();
    nextRot = point.Rotation();
    // Wraps around: with three points the index goes 1, 2, 0, 1.
    currentIndex = (currentIndex + 1) % movePoints.size();
}

void SharkPath::ChangeSpeed(bool speedUp) {
    if (speedUp) speed *= BURST;
    else slowdown = true;
}

void SharkPath::EachFrame() {
    if (!animal) return;
    Transform& body = animal->transform();
    body.SetPosition(MoveTowards(body.Position(), newPosition, speed * Time::Delta()));
    if (Distance(body.Position(), newPosition) < RANGE_ARRIVAL) {
        turning = true;
        GetNewTarget();
    }
    if (turning) Turn();
    if (slowdown) SlowDown();
}

void SharkPath::Turn() {
    Transform& body = animal->transform();
    body.SetRotation(TurnTowards(body.Rotation(), newRotation, rotationSpeed * Time::Delta()));
    if (Angle(body.Rotation(), newRotation) >= ANGLE_ARRIVAL) return;
    body.SetRotation(newRotation);
    // The rotation of the point it now heads for, kept ready until it arrives there.
    newRotation = nextRot;
    turning = false;
}

void SharkPath::SlowDown() {
    // Takes a share of the surplus away each frame. A dart from 2 makes 20; with frames of 0.05 s
    // and a scale of 1 the share is 0.1, so 20 falls to 18.2, then to 16.58.
    speed = Lerp(speed, defaultSpeed, Clamp01(2 * Time::Delta() * _animationSpeedScale));
    if (speed > defaultSpeed) return;
    speed = defaultSpeed;
    slowdown = false;
}
