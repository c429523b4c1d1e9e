#include "race/props/SwingingBall.h"

#include "race/ControllerNetworkGameIsland.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/physics/Body.h"

DESCRIBE(SwingingBall, ObstacleInteractable, _speed, _offset)

void SwingingBall::OnCreation() {
    ObstacleInteractable::OnCreation();
    _rigidbody = Object().GetBelow<Body>(true);
    _phase = _offset;
}

// Counted from the start of the race, it is nearly the same on all machines, and goes on evenly when its speed changes.
void SwingingBall::EachPhysicsStep() {
    constexpr float MOST = 45;  // degrees to each side
    if (!_rigidbody || !ControllerNetworkGameIsland::_pGamePlayStarted()) return;
    _phase += Time::Delta() * _pSpeed();
    const float angle = SmoothStep(-MOST, MOST, PingPong(_phase, 1));
    _rigidbody->TurnTo(transform().Rotation() * Quat::About(Vec3::Forward(), angle));
}
