// Where ships of other machines are between two messages.
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorMessagesBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/SeaMatch.h"

void ActorVisualBoat::AddPositionHistoryDelta(Vec3 delta) {
    if (_actorMsgsBoat) _remoteMotion.AddStep(_actorMsgsBoat->_pPositionSync(), delta);
}

// Runs only for ships of other machines, while the match is on and a motion is under way.
// Otherwise the ship keeps its pose and its turn rate.
void ActorVisualBoat::UpdatePrediction() {
    if (_pIsLocalActor() || !SeaMatch::_pGamePlayActive() || !_remoteMotion._pIsOnItsWay()) return;
    _remoteMotion.Glide();
    TurnTowardsPrediction(Time::Delta());
}

void ActorVisualBoat::TurnTowardsPrediction(float seconds) {
    // Measured from the midpoint between the step's start and the drawn place, which steadies the
    // direction. With the start at z 0, the ship at z 4 and the goal at z 10, it looks from z 2 to
    // z 10.
    Vec3 way = (_remoteMotion._pGoal() - (_remoteMotion._pStart() + _pPosition()) / 2).Normalised();
    // Whoever is pushed or runs aground moves elsewhere than he faces.
    const Vec3 faced = Quat::About(Vec3::Up(), _actorMsgsBoat->_pRotationSync()) * Vec3::Forward();
    // A dot product under 0.5 means more than 60 degrees between the way and the heading.
    if (Dot(way, faced) < 0.5f) way = faced;
    _previousAngleDiffFromTarget = _angleDiffFromTarget;
    _angleDiffFromTarget = SignedAngle(Vec2{way.x, way.z}, _pForward2D());
    // Once the size of the angle hardly changes between two frames, the turning ends here instead
    // of trembling on.
    if (std::abs(std::abs(_previousAngleDiffFromTarget) - std::abs(_angleDiffFromTarget)) < 0.01f)
        _angleDiffFromTarget = _estimateAngVelocity = 0;
    // Works like a damped spring: the angle, scaled by the ship's turning and sailing speed,
    // drives the rate, and the dampening takes off a share of it.
    _estimateAngVelocity +=
        seconds * (_angleDiffFromTarget * _actorDataBoat->_pAngVelDeg() * _actorMsgsBoat->_pSpeedSync() -
                   _estimateAngVelocity * _remoteRotationDampening);

    // A ship that lies still turns as its owner says.
    const bool isStill =
        (_pPosition() - _remoteMotion._pStart()).LengthSqr() < 0.2f && _actorMsgsBoat->_pInputSync().LengthSqr() < 0.1f;
    // Still means within about 0.45 metres of the step's start and with hardly any input. The
    // slerp then covers a share of what is left each frame, 2 percent in a frame of 0.02 seconds.
    if (isStill) _pRotation(Slerp(_pRotation(), Quat::FromEuler({0, _actorMsgsBoat->_pRotationSync(), 0}), seconds));
    else _pRotation(Quat::FromEuler({0, transform().Yaw() + _estimateAngVelocity * seconds, 0}));
}
