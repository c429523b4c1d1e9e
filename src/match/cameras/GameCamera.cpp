#include "match/cameras/GameCamera.h"

#include "engine/core/PlaneExtensions.h"
#include "engine/data/MathHelper.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "match/ControllerNetworkGame.h"
#include "match/FreeSailTreasureIsland.h"
#include "presentation/audio/SoundFacade.h"
#include "progression/GameData.h"
#include "runtime/core/Time.h"
#include "runtime/interface/CanvasGroup.h"
#include "runtime/picture/Camera.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/BoatController_Human.h"
#include "ships/SeaMatch.h"
#include "weather/ControllerBattleArea.h"

DESCRIBE(GameCamera, Component, _transLookAt, _cnvsGrpFade, _offsetFromTargetPanning, _lookOffsetPanning, _panSpeed,
         _positionEaseTimePanning, _elevationAngleFromTargetGameplay, _positionEaseTimeGameplay,
         _distanceFromTargetGameplay, _smoothingMultiplierGamePlay, _speedRotateMax, _xzOffset, _yOffset,
         _timeEaseLookAt, _timeEasePos, _islHopV2Dist, _islHopV2Height, _islHopV2HeightDamp, _islHopV2RotDamp,
         _elevationFromTargetIslCanonAim, _maxWhooshDelta, _positionEaseTimeCanon, _distanceFromTargetCanon,
         _distanceLookAheadCanon, _elevationAngleFromTargetSpectate, _positionEaseTimeSpectate,
         _distanceFromTargetSpectate, _speedMoveSpectate)

GameCamera::GameCamera() = default;
GameCamera::~GameCamera() = default;

namespace {

Vec3 Behind(float elevation, float distance) {
    return Quat::About(Vec3::Right(), elevation) * -Vec3::Forward() * distance;
}
Vec3 Flat(Vec3 v) { return Vec3{v.x, 0, v.z}.Normalised(); }

}  // namespace

void GameCamera::_pTargetIslandHopping(const Ref<ActorLogicIslandHopper>& hopper) { _targetIslandHopping = hopper; }

Vec3 GameCamera::GameplayOffset() const {
    return Behind(_elevationAngleFromTargetGameplay, _distanceFromTargetGameplay);
}

void GameCamera::LookAtPosition(Vec3 pos) {
    if (_transLookAt) _transLookAt->SetPosition(pos);
}
void GameCamera::EaseTo(Vec3 place, float easeTime) {
    transform().SetPosition(MathHelper::LambdaApproach(transform().Position(), place, easeTime));
}
void GameCamera::EaseLookAt(Vec3 place, float easeTime) {
    _transLookAt->SetPosition(MathHelper::LambdaApproach(_transLookAt->Position(), place, easeTime));
}

// ---- modes ----

void GameCamera::SetMode(eMode mode, bool snap) {
    if (mode == _mode && !snap) return;
    if (_mode == eMode::SPECTATE) _controllerSpectate = nullptr;
    _modeWas = std::exchange(_mode, mode);
    _timerState = 0;
    if (mode == eMode::SPECTATE) {
        _controllerSpectate = std::make_unique<BoatController_Human>();
        SoundFacade::MakeAudioListenerTrackTransform(transform());
    }
    if (!snap || !_target || !_transLookAt) return;
    if (mode == eMode::GAMEPLAY) {
        LookAtPosition(_target->_pPosition());
        transform().SetPosition(_target->_pPosition() + GameplayOffset());
    } else if (mode == eMode::PANNING) {
        LookAtFramed(*_target);
        transform().SetPosition(PanningPlace(*_target));
    } else {
        return;
    }
    transform().LookAt(_transLookAt->Position());
}

void GameCamera::LookAtFramed(const ActorLogicProject& actor) {
    LookAtPosition(actor._pCameraTargetTrans().PointToWorld(_lookOffsetPanning));
    _panAngle += _panSpeed * Time::Delta();
}
Vec3 GameCamera::PanningPlace(const ActorLogicProject& actor) const {
    return actor._pCameraTargetPos() + Quat::About(Vec3::Up(), _panAngle) * _offsetFromTargetPanning;
}

void GameCamera::Pan() {
    const Ref<ActorLogicProject>& framed = _targetPanOverride ? _targetPanOverride : _target;
    if (!framed || !framed->_pIsInUse() || framed->_pIsDead()) return SetMode(eMode::HIDE_VIEW, false);
    LookAtFramed(*framed);
    EaseTo(PanningPlace(*framed), _positionEaseTimePanning);
}

void GameCamera::Follow() {
    if (!_target) return;
    LookAtPosition(Lerp(_transLookAt->Position(), _target->_pPosition(), Time::Delta() * _smoothingMultiplierGamePlay));
    EaseTo(_transLookAt->Position() + GameplayOffset(), _positionEaseTimeGameplay);
}

void GameCamera::FollowHopper() {
    if (!_targetIslandHopping) return;
    const ActorLogicIslandHopper& hopper = *_targetIslandHopping;
    const Vec3 back = -Flat(hopper._pDirMove());
    Vec3 side = Flat(transform().Position() - hopper._pTargetPos());
    if (side != back)
        side = Flat(
            TurnTowards(side, back, _speedRotateMax * DegreesToRadians * Time::Delta() * hopper._pSpeedNormalised()));
    EaseTo(hopper._pTargetPos() + side * _xzOffset + Vec3::Up() * _yOffset, _timeEasePos);
    EaseLookAt(hopper._pLookOriginPos(), _timeEaseLookAt);
}

void GameCamera::FollowHopperByHeading() {
    if (!_targetIslandHopping) return;
    const ActorLogicIslandHopper& hopper = *_targetIslandHopping;
    const Vec3 direction = Flat(hopper._pDirMove());
    if (direction != Vec3()) _islHopV2LastDir = SignedAngle(Vec2{0, 1}, Vec2{-direction.x, direction.z});
    const float yaw =
        LerpAngle(transform().Yaw(), _islHopV2LastDir, _islHopV2RotDamp * Time::Delta() * hopper._pSpeedNormalised());
    Vec3 place = hopper._pPosition() - Quat::About(Vec3::Up(), yaw).Forward() * _islHopV2Dist;
    place.y =
        Lerp(transform().Position().y, hopper._pPosition().y + _islHopV2Height, _islHopV2HeightDamp * Time::Delta());
    transform().SetPosition(place);
    transform().LookAt(hopper._pPosition());
}

void GameCamera::FollowFlight() {
    if (!_targetIslandHopping) return;
    const Vec3 place = _targetIslandHopping->_pPosition(), back = -Flat(_targetIslandHopping->_pForward());
    EaseTo(place + back * _distanceFromTargetCanon + Vec3::Up() * 2, _positionEaseTimeCanon);
    EaseLookAt(place - back * _distanceLookAheadCanon, _positionEaseTimeCanon);
}

void GameCamera::Spectate() {
    Vec3 point = _transLookAt->Position();
    if (_controllerSpectate && _controllerSpectate->_pHasActiveInput())
        point += Extensions::XYtoXZ(_controllerSpectate->_pNormMovementInput()) * (_speedMoveSpectate * Time::Delta());
    if (point.LengthSqr() > ControllerBattleArea::_pRadiusCurrentSqrd())
        point = point.Normalised() * ControllerBattleArea::_pRadiusCurrent();
    LookAtPosition(point);
    EaseTo(point + Behind(_elevationAngleFromTargetSpectate, _distanceFromTargetSpectate), _positionEaseTimeSpectate);
}

void GameCamera::ShowIsland() {
    if (!_target) return;
    if (SeaMatch::_pTreasureIslandRising()) {
        const Vec3 place = ControllerNetworkGame::_pInstance()->_pTreasureIsland()->_pPosRaiseCamTarget();
        EaseTo(place + GameplayOffset() * 2, _positionEaseTimeGameplay * 3);
        return EaseLookAt(place, _positionEaseTimeGameplay * 3);
    }
    const bool wasFlying = _modeWas == eMode::CANNON_FLYING || _modeWas == eMode::CANNON_AIM;
    SetMode(wasFlying ? eMode::ISLAND_HOPPING : _modeWas, false);
}

// ---- each frame ----

void GameCamera::OnStartInitialising() {
    _camera = Object().Get<Camera>();
    if (_transLookAt) _transLookAt->SetParent(nullptr);
    _initialisationState = InitialisationState::FINISHED;
}

void GameCamera::EachFrame() {
    _target = ActorDataBoat::FindLocalPlayerBoat();
    if (_mode == eMode::HIDE_VIEW && _target && _target->_pIsInUse() && !_target->_pIsDead())
        SetMode(SeaMatch::_pGamePlayActive() ? eMode::GAMEPLAY : eMode::PANNING, false);
    if (_controllerSpectate) _controllerSpectate->Tick();
    _timerState += Time::Delta();
    if (!_cnvsGrpFade) return;
    const bool hides = _mode == eMode::HIDE_VIEW;
    _cnvsGrpFade->SetAlpha(MoveTowards(_cnvsGrpFade->Alpha(), hides ? 1 : 0, (hides ? 4 : 1) * Time::Delta()));
}

void GameCamera::AfterEachFrame() {
    if (!_transLookAt) return;
    const eMode mode = _mode;
    switch (mode) {
        case eMode::PANNING: Pan(); break;
        case eMode::GAMEPLAY: Follow(); break;
        case eMode::ISLAND_HOPPING:
            if (!GameData::_pInstance() || !GameData::_pInstance()->_useIslandCameraV2) return FollowHopperByHeading();
            FollowHopper();
            break;
        case eMode::CANNON_FLYING: FollowFlight(); break;
        case eMode::CANNON_AIM:
            if (_transCannonAim)
                transform().SetPosition(_transCannonAim->Position() + Vec3::Up() * _elevationFromTargetIslCanonAim);
            break;
        case eMode::WHOOSH:
            if (_whooshTarget)
                transform().SetPosition(
                    MoveTowards(transform().Position(), _whooshTarget->Position(), _maxWhooshDelta * Time::Delta()));
            break;
        case eMode::SPECTATE: Spectate(); break;
        case eMode::RAISE_ISLAND: ShowIsland(); break;
        case eMode::HIDE_VIEW: return;
    }
    if (_mode == mode) transform().LookAt(_transLookAt->Position());
}

void GameCamera::OnDestruction() {
    if (_transLookAt && !_transLookAt->IsBelow(transform())) Destroy(_transLookAt->Object());
}
