#include "match/cameras/CamModSpectate.h"

#include "actors/MatchDisplay.h"
#include "engine/core/PlaneExtensions.h"
#include "engine/data/MathHelper.h"
#include "match/cameras/TowardsOthers.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/BoatController_Human.h"
#include "weather/ControllerBattleArea.h"

DESCRIBE(CamModSpectateBase, CamModBase, _speedMoveSpectate)
DESCRIBE(CamModSpectate, CamModSpectateBase, _elevationAngleFromTargetSpectate, _positionEaseTimeSpectate,
         _distanceFromTargetSpectate)
DESCRIBE(CamModSpectate2, CamModSpectateBase, _distRadiusMin, _distLookOffsetMin, _distLookOffsetMax, _heightFromWater,
         _speedRotateMax, _speedOffsetChangeMax, _speedPosMaxOverride, _speedLookAtMaxOverride, _lookRoundMost,
         _lookRoundTime)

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
    const Ref<Transform> target = Target();
    constexpr float Near = 50;  // metres: the way there would show nothing but water
    const bool isNear = target && Distance(target->Position(), _posLookAtDesired) < Near;
    _watched = isNear ? target->Object().Get<ActorLogicBoat>() : nullptr;
    _timeAlone = -TIME_WITH_TARGET;
    _fight = _posLookAtDesired;
    _round = {};
}

// The nearest one that fights, or just the nearest. It stays the one until it is sunk, or alone for a while.
void CamModSpectate2::GoWithAShip() {
    constexpr float company = 25, patience = 3;  // metres, seconds
    const auto isAfloat = [](const Ref<ActorLogicBoat>& ship) {
        return ship && ship->_pIsInUse() && ship->_pIsAlive() && !ship->_pIsInVisibleToRemotes();
    };
    const auto isAlone = [](const ActorLogicBoat& ship) {
        return ActorDataBoat::GetAllBoatsWithinRange(ship._pPosition(), company, true, {ship._pIdActor()}).empty();
    };
    if (!isAfloat(_watched)) _watched = nullptr;
    else _timeAlone = _timeAlone < 0 || isAlone(*_watched) ? _timeAlone + Time::Delta() : 0;
    if (!_watched || _timeAlone > patience) {
        float least = std::numeric_limits<float>::max();
        for (const Ref<ActorLogicBoat>& ship : ActorDataBoat::_pListBoats()) {
            if (!isAfloat(ship)) continue;
            const float far = Distance(ship->_pPosition(), _fight) + (isAlone(*ship) ? 1000 : 0);
            if (far < least) least = far, _watched = ship;
        }
    }
    if (_watched) _fight = Extensions::SetY(_watched->_pPosition() + TowardsOthers(*_watched, company), 0);
}

void CamModSpectate2::LookRound() {
    const Vec3 steering = Steering();
    const float step = _speedMoveSpectate * Time::Delta();
    _timeRound += Time::Delta();
    if (steering != Vec3()) {
        MatchDisplay::_deltaX = 0;  // who steers no longer turns
        const Ref<Transform> rig = ControllerCamera::_pTransformCamera();
        const Vec3 way = Extensions::SetY(rig ? rig->DirectionToWorld(steering) : steering, 0);
        _round = MoveTowards(Vec3(), _round + way * step, _lookRoundMost);
        _timeRound = 0;
    } else if (_timeRound > _lookRoundTime) _round = MoveTowards(_round, Vec3(), step);
}

void CamModSpectate2::SnapToTargets() {
    BeginFromHere(false);
    _posLookAtDesired.y = 0;
    _distLookOffsetCurrent = _pDistOffsetMiddle();
}

void CamModSpectate2::Update() {
    CamModBase::Update();
    const Vec3 ahead = Extensions::SetY(_posLookAtDesired - _posCamDesired, 0).Normalised();
    GoWithAShip();
    LookRound();
    constexpr float AboveCard = 2.5f;  // metres: his fate lies over the lower part of the picture
    _posLookAtDesired = _fight + _round - ahead * AboveCard;
    const float zoom = MatchDisplay::_deltaY;
    if (zoom != 0)
        _distLookOffsetCurrent = MoveTowards(_distLookOffsetCurrent, zoom > 0 ? _distLookOffsetMax : _distLookOffsetMin,
                                             std::abs(zoom) * _speedOffsetChangeMax * Time::Delta());
    const Quat turn = Quat::About(Vec3::Up(), MatchDisplay::_deltaX * _speedRotateMax * Time::Delta());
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
