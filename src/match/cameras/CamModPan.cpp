#include "match/cameras/CamModPan.h"

#include "actors/ActorLogicProject.h"
#include "engine/data/MathHelper.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/Time.h"

DESCRIBE(CamModPan, CamModBase, _lookOffsetPanning, _offsetFromTargetPanning, _panSpeed, _positionEaseTimePanning)

void CamModPan::StartUse() {
    CamModBase::StartUse();
    BeginFromHere(true);
    _panOverride = nullptr;
    _targetActor = Target() ? Target()->Object().Get<ActorLogicProject>() : nullptr;
    if (!_targetActor) return;
    LookAt(*_targetActor);
    _posCamDesired = Goal(*_targetActor);
}

void CamModPan::Update() {
    CamModBase::Update();
    if (!_targetActor || !_targetActor->_pIsInUse() || _targetActor->_pIsDead()) return;
    if (_panOverride && !_panOverride->_pIsInUse()) _panOverride = nullptr;  // he has left
    const ActorLogicProject& focus = _panOverride ? *_panOverride : *_targetActor;
    LookAt(focus);
    _posCamDesired = MathHelper::LambdaApproach(ControllerCamera::_pPosCamera(), Goal(focus), _positionEaseTimePanning);
}

// The offset turns with the pan, not with the ship.
void CamModPan::LookAt(const ActorLogicProject& actor) {
    _panAngle += Time::Delta() * _panSpeed;
    const float turn = _panAngle - actor._pRotation().Euler().y;
    _posLookAtDesired = actor._pCameraTargetTrans().PointToWorld(Quat::About(Vec3::Up(), turn) * _lookOffsetPanning);
}

Vec3 CamModPan::Goal(const ActorLogicProject& actor) const {
    return actor._pCameraTargetPos() + Quat::About(Vec3::Up(), _panAngle) * _offsetFromTargetPanning;
}
