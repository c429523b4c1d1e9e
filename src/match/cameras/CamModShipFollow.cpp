#include "match/cameras/CamModShipFollow.h"

#include "actors/ActorLogicProject.h"
#include "engine/data/MathHelper.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/Time.h"

DESCRIBE(CamModShipFollow, CamModBase, _elevationAngleFromTargetGameplay, _distanceFromTargetGameplay,
         _smoothingMultiplierGamePlay, _positionEaseTimeGameplay)

Vec3 CamModShipFollow::Offset() const {
    return Quat::About(Vec3::Right(), _elevationAngleFromTargetGameplay) * -Vec3::Forward() *
           _distanceFromTargetGameplay;
}

void CamModShipFollow::StartUse() {
    CamModBase::StartUse();
    BeginFromHere(true);
    if (Target()) _targetActor = Target()->Object().Get<ActorLogicProject>();
    if (!_targetActor) return;
    _posLookAtDesired = _targetActor->_pPosition();
    _posCamDesired = _posLookAtDesired + Offset();
}

void CamModShipFollow::Update() {
    CamModBase::Update();
    if (!_targetActor || !_targetActor->_pIsInUse()) return;  // in its pool it lies elsewhere
    const Vec3 before = ControllerCamera::_pPosLookAt();
    _posLookAtDesired = Lerp(before, _targetActor->_pPosition(), Time::Delta() * _smoothingMultiplierGamePlay);
    _posCamDesired =
        MathHelper::LambdaApproach(ControllerCamera::_pPosCamera(), before + Offset(), _positionEaseTimeGameplay);
}
