#include "match/cameras/CamModShipFollow.h"

#include "actors/ActorDataBase.h"
#include "actors/ActorLogicProject.h"
#include "engine/data/MathHelper.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/Ease.h"
#include "runtime/core/Time.h"
#include "runtime/physics/Physics.h"
#include "ships/SeaMatch.h"
#include "weather/ControllerBattleArea.h"

DESCRIBE(CamModShipFollow, CamModBase, _elevationAngleFromTargetGameplay, _distanceFromTargetGameplay,
         _smoothingMultiplierGamePlay, _positionEaseTimeGameplay, _leanRange, _leanMost, _leanSouth, _southCounts,
         _leanEaseTime, _distanceFromWreck, _elevationToWreck, _wreckEaseTime, _leanAhead, _leanCalm, _leanSouthMost,
         _freeEast, _leanToMiddle, _elevationBeforeStart, _elevationInLastRing, _timeBeforeStart, _timeDown,
         _distanceInCloseFight, _closeEaseTime)

Vec3 CamModShipFollow::Offset() const {
    const Quat round = Quat::About(Vec3::Up(), _wreckSide * Eased(Ease::InOutSine, _toWreck));
    return round * Quat::About(Vec3::Right(), _elevation) * -Vec3::Forward() * _distance;
}

bool CamModShipFollow::IsInLastRing() {
    return ControllerBattleArea::_pExists() && ControllerBattleArea::_pInstance()->_pIsRoomForFew();
}

void CamModShipFollow::UpdateElevation() {
    constexpr float TimeToLastRing = 4, TimeToWreck = 0.6f;  // seconds
    const bool isSunk = _targetActor && _targetActor->_pIsDead();
    if (isSunk && _toWreck == 0) _wreckSide = FindFreeSide();
    _toWreck = MoveTowards(_toWreck, isSunk ? 1 : 0, Time::Delta() / TimeToWreck);
    _toLastRing = MoveTowards(_toLastRing, IsInLastRing() ? 1 : 0, Time::Delta() / TimeToLastRing);
    const float begun = _isBeforeStart ? Clamp01((_timeActive - _timeBeforeStart) / std::max(_timeDown, 0.01f)) : 1;

    _elevation = Lerp(_elevationAngleFromTargetGameplay, _elevationInLastRing,
                      std::max(Eased(Ease::InOutSine, _toLastRing), _closeness));
    _elevation = Lerp(_elevation, _elevationToWreck, Eased(Ease::InOutSine, _toWreck));
    _elevation = Lerp(_elevationBeforeStart, _elevation, Eased(Ease::InOutSine, begun));
}

void CamModShipFollow::StartUse() {
    CamModBase::StartUse();
    _lean = {};
    _distance = _distanceFromTargetGameplay;
    _toLastRing = IsInLastRing() ? 1 : 0;
    _toWreck = _closeness = 0;
    if (Target()) _targetActor = Target()->Object().Get<ActorLogicProject>();
    const bool isWreck = _targetActor && _targetActor->_pIsDead();  // that of the last ship: the match is over
    _isBeforeStart = !isWreck && SeaMatch::Get() && !SeaMatch::_pGamePlayActive() && !SeaMatch::_pIsEndless();
    UpdateElevation();
    BeginFromHere(true);
    constexpr float Near = 45;  // metres: the way farther off would show nothing
    if (!_targetActor || (isWreck && Distance(_posLookAtDesired, _targetActor->_pPosition()) < Near)) return;
    _posLookAtDesired = _targetActor->_pPosition();
    _posCamDesired = _posLookAtDesired + Offset();
}

void CamModShipFollow::Update() {
    CamModBase::Update();
    if (!_targetActor || !_targetActor->_pIsInUse()) return;  // in its pool it lies elsewhere
    UpdateElevation();
    const Vec3 before = ControllerCamera::_pPosLookAt();
    const bool isSunk = _targetActor->_pIsDead();
    const float ease = isSunk ? _wreckEaseTime : _leanEaseTime;
    // So near, each metre counts for more.
    const Vec3 wanted = isSunk ? TowardsVictor() : Lean() * (_distance / _distanceFromTargetGameplay);
    _lean = MathHelper::LambdaApproach(_lean, wanted, ease);
    const float close = isSunk ? 0 : Closeness();
    _closeness = MathHelper::LambdaApproach(_closeness, close, close < _closeness ? _leanEaseTime : _closeEaseTime);
    const float distance =
        isSunk ? DistanceFromWreck(wanted) : Lerp(_distanceFromTargetGameplay, _distanceInCloseFight, _closeness);
    _distance = MathHelper::LambdaApproach(_distance, distance, ease);
    _posLookAtDesired = Lerp(before, _targetActor->_pPosition() + _lean, Time::Delta() * _smoothingMultiplierGamePlay);
    _posCamDesired =
        MathHelper::LambdaApproach(ControllerCamera::_pPosCamera(), before + Offset(), _positionEaseTimeGameplay);
}

// So near to a wreck, a roof or a palm would fill half of the picture. And who lies close to the wreck should be seen beside
// it, not before it. It never looks back: one would lose one's bearings.
float CamModShipFollow::FindFreeSide() const {
    constexpr float Wide = 3.5f, High = 4.5f, Hull = 5;  // metres; above the beaches, past the ship
    const Vec3 lean = TowardsVictor(), middle = _targetActor->_pPosition() + lean + Vec3::Up() * High;
    const float away = DistanceFromWreck(lean) * std::cos(_elevationToWreck * DegreesToRadians);
    constexpr float Near = 7, Turned = 0.5f;  // metres; as bad as so much of a thing in the way: to turn right round
    const float isClose = Clamp01(2 - lean.Length() / Near * 2);
    float found = 0, least = INFINITY;
    for (const float side : {0, 30, -30, 60, -60, 90, -90}) {
        const Vec3 way = Quat::About(Vec3::Up(), side) * -Vec3::Forward();
        std::array<Ref<Collider>, 8> things;
        const int count = Physics::OverlapCapsule(middle + way * Hull, middle + way * away, Wide,
                                                  uint32_t(GlobalDefines::LAYERMASK_ISLANDS), Triggers::Ignore, things);
        const float inTheWay =
            float(count) + isClose * std::abs(Dot(way, lean.Normalised())) + Turned * std::abs(float(side)) / 180;
        if (inTheWay < least) least = inTheWay, found = side;
    }
    return found;
}
