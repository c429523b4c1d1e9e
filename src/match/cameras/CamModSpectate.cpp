#include "match/cameras/CamModSpectate.h"

#include "actors/MatchDisplay.h"
#include "engine/core/PlaneExtensions.h"
#include "engine/data/MathHelper.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/Log.h"
#include "runtime/core/Time.h"
#include "ships/BoatController_Human.h"
#include "weather/ControllerBattleArea.h"

DESCRIBE(CamModSpectateBase, CamModBase, _speedMoveSpectate)
DESCRIBE(CamModSpectate, CamModSpectateBase, _elevationAngleFromTargetSpectate, _positionEaseTimeSpectate,
         _distanceFromTargetSpectate)
DESCRIBE(CamModSpectate2, CamModSpectateBase, _distRadiusMin, _distLookOffsetMin, _distLookOffsetMax, _heightFromWater,
         _speedRotateMax, _speedOffsetChangeMax, _speedPosMaxOverride, _speedLookAtMaxOverride)

CamModSpectateBase::CamModSpectateBase() = default;
CamModSpectateBase::~CamModSpectateBase() = default;

void CamModSpectateBase::StartUse() {
    CamModBase::StartUse();
    BeginFromHere(true);
    _posLookAtDesired.y = 0;
    if (!_controllerSpectate) _controllerSpectate = std::make_unique<BoatController_Human>();
    SoundFacade::MakeAudioListenerTrackTransform(ControllerCamera::_pTransformCamera());
}

Vec3 CamModSpectateBase::Steering() {
    if (!_controllerSpectate) return {};
    _controllerSpectate->Tick();
    return _controllerSpectate->_pHasActiveInput() ? Extensions::XYtoXZ(_controllerSpectate->_pNormMovementInput())
                                                   : Vec3();
}

Vec3 CamModSpectateBase::InBattleArea(Vec3 point) {
    const float radius = ControllerBattleArea::_pRadiusCurrent();
    return point.LengthSqr() > radius * radius ? point.Normalised() * radius : point;
}

void CamModSpectate::Update() {
    CamModBase::Update();
    _posLookAtDesired = InBattleArea(_posLookAtDesired + Steering() * (_speedMoveSpectate * Time::Delta()));
    const Vec3 offset = Quat::About(Vec3::Right(), _elevationAngleFromTargetSpectate) * -Vec3::Forward();
    _posCamDesired =
        MathHelper::LambdaApproach(ControllerCamera::_pPosCamera(),
                                   _posLookAtDesired + offset * _distanceFromTargetSpectate, _positionEaseTimeSpectate);
}

void CamModSpectate2::StartUse() {
    CamModSpectateBase::StartUse();
    _distLookOffsetCurrent = _pDistOffsetMiddle();
}

// Over the sea, as he sees it.
void CamModSpectate2::Fly() {
    const Vec3 steering = Steering();
    if (steering == Vec3()) return;
    MatchDisplay::_deltaX = 0;  // who steers no longer turns
    const Ref<Transform> rig = ControllerCamera::_pTransformCamera();
    const Vec3 way = Extensions::SetY(rig ? rig->DirectionToWorld(steering) : steering, 0);
    _posLookAtDesired += way * (_speedMoveSpectate * Time::Delta());
}

// No faster than the camera can follow.
float CamModSpectate2::Turn() const {
    constexpr float Fastest = 120;  // degrees a second
    return Clamp(MatchDisplay::_deltaX * _speedRotateMax, -Fastest, Fastest) * Time::Delta();
}

void CamModSpectate2::SnapToTargets() {
    BeginFromHere(false);
    _posLookAtDesired.y = 0;
    _distLookOffsetCurrent = _pDistOffsetMiddle();
}

void CamModSpectate2::Update() {
    CamModBase::Update();
    const Vec3 ahead = Extensions::SetY(_posLookAtDesired - _posCamDesired, 0).Normalised();
    Fly();
    const float zoom = MatchDisplay::_deltaY;
    if (zoom != 0) {
        _distLookOffsetCurrent = MoveTowards(_distLookOffsetCurrent, zoom > 0 ? _distLookOffsetMax : _distLookOffsetMin,
                                             std::abs(zoom) * _speedOffsetChangeMax * Time::Delta());
        Log::Info(ToText(_distLookOffsetCurrent) + " - " + ToText(zoom));
    }
    const Quat turn = Quat::About(Vec3::Up(), Turn());
    _posCamDesired = _posLookAtDesired - turn * ahead * _distLookOffsetCurrent;
    _posCamDesired.y = _heightFromWater;
    _posCamDesired = ValidateFinalCameraPos(_posCamDesired);
    _posLookAtDesired = ValidateFinalLookAtPos(_posLookAtDesired);
}

Vec3 CamModSpectate2::ValidateFinalCameraPos(Vec3 pos) const {
    const Vec3 away = Extensions::SetY(pos - _posLookAtDesired, 0);
    if (away.Length() >= _distRadiusMin) return pos;
    const Vec3 nearest = _posLookAtDesired + away.Normalised() * _distRadiusMin;
    return {nearest.x, pos.y, nearest.z};
}

Vec3 CamModSpectate2::ValidateFinalLookAtPos(Vec3 pos) const {
    const bool hasArea = ControllerBattleArea::_pExists() && ControllerBattleArea::_pInstance()->_pIsSetup();
    return hasArea ? InBattleArea(pos) : pos;
}
