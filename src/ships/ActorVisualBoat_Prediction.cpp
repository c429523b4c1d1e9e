// Where ships of other machines are between two messages.
#include "match/ControllerNetworkGame.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorMessagesBoat.h"
#include "ships/ActorVisualBoat.h"

void ActorVisualBoat::AddPositionHistoryDelta(Vec3 delta) {
    _movementHistory.AddHistory(delta);
    if (_pIsLocalActor() || !_actorMsgsBoat) return;
    // The synced position is still the one before this step.
    _posPredictedAtPosSync = _actorMsgsBoat->_pPositionSync() + _movementHistory._pAverageDeltaPos();
    _timeSincePredictedPos = 0;
    _timeTillPredictedPos = _movementHistory._pAverageDeltaTime();
    if ((_pPosition() - _posPredictedAtPosSync).LengthSqr() >= DIST_TO_TELEPORT_SQRD) {
        _pPosition(_posPredictedAtPosSync);
        OnTeleport();
        _movementHistory.Clear();
    }
    _posActualAtPosSync = _pPosition();
}

void ActorVisualBoat::UpdatePrediction() {
    if (_pIsLocalActor() || !ControllerNetworkGame::_pGamePlayActive()) return;
    _timeSincePredictedPos += Time::Delta();
    _pPosition(_timeTillPredictedPos > 0
                   ? Lerp(_posActualAtPosSync, _posPredictedAtPosSync, _timeSincePredictedPos / _timeTillPredictedPos)
                   : _posPredictedAtPosSync);
    TurnTowardsPrediction(Time::Delta());
}

void ActorVisualBoat::TurnTowardsPrediction(float seconds) {
    const Vec3 way = _posPredictedAtPosSync - (_posActualAtPosSync + _pPosition()) / 2;
    _previousAngleDiffFromTarget = _angleDiffFromTarget;
    _angleDiffFromTarget = SignedAngle(Vec2{way.x, way.z}.Normalised(), _pForward2D());
    if (std::abs(std::abs(_previousAngleDiffFromTarget) - std::abs(_angleDiffFromTarget)) < 0.01f)
        _angleDiffFromTarget = _estimateAngVelocity = 0;
    _estimateAngVelocity +=
        seconds * (_angleDiffFromTarget * _actorDataBoat->_pAngVelDeg() * _actorMsgsBoat->_pSpeedSync() -
                   _estimateAngVelocity * _remoteRotationDampening);

    // A ship that lies still turns as its owner says.
    const bool isStill =
        (_pPosition() - _posActualAtPosSync).LengthSqr() < 0.2f && _actorMsgsBoat->_pInputSync().LengthSqr() < 0.1f;
    if (isStill) _pRotation(Slerp(_pRotation(), Quat::FromEuler({0, _actorMsgsBoat->_pRotationSync(), 0}), seconds));
    else _pRotation(Quat::FromEuler({0, transform().Yaw() + _estimateAngVelocity * seconds, 0}));
}
