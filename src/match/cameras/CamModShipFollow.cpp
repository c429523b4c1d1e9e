#include "match/cameras/CamModShipFollow.h"

#include "actors/ActorDataBase.h"
#include "actors/ActorLogicProject.h"
#include "engine/data/MathHelper.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/Ease.h"
#include "runtime/core/Time.h"
#include "ships/ActorLogicBoat.h"
#include "ships/SeaMatch.h"
#include "weather/ControllerBattleArea.h"

DESCRIBE(CamModShipFollow, CamModBase, _elevationAngleFromTargetGameplay, _distanceFromTargetGameplay,
         _smoothingMultiplierGamePlay, _positionEaseTimeGameplay, _leanRange, _leanMost, _leanSouth, _southCounts,
         _leanEaseTime, _distanceFromWreck, _elevationToWreck, _wreckEaseTime, _elevationToLastWreck,
         _distanceFromLastWreck, _leanAhead, _leanCalm, _leanSouthMost, _freeEast, _leanToMiddle, _elevationBeforeStart,
         _elevationInLastRing, _timeBeforeStart, _timeDown, _distanceInCloseFight, _closeEaseTime, _elevationClose,
         _distanceClose)

Vec3 CamModShipFollow::Offset() const {
    const Quat round = Quat::About(Vec3::Up(), _wreck._pSide() * Eased(Ease::InOutSine, _toWreck));
    return round * Quat::About(Vec3::Right(), _elevation) * -Vec3::Forward() * _distance;
}

// At a wreck time nearly stands still for a moment: meanwhile the camera goes there.
float CamModShipFollow::Passed() const { return IsAtWreck() ? Time::UnscaledDelta() : Time::Delta(); }

bool CamModShipFollow::IsAtWreck() const {
    return _targetActor ? _targetActor->_pIsDead() || !_targetActor->_pIsInUse() : _toWreck > 0;
}

bool CamModShipFollow::IsInLastRing() {
    return ControllerBattleArea::_pExists() && ControllerBattleArea::_pInstance()->_pIsRoomForFew();
}

void CamModShipFollow::UpdateElevation() {
    constexpr float TimeToLastRing = 4, TimeToWreck = 0.9f, TimeToShip = 1.6f;  // seconds
    const bool isSunk = IsAtWreck();
    if (isSunk && _toWreck == 0) BeginAtWreck();
    if (isSunk) _wreck.Pass(Passed());
    else _wreck.End();
    _toWreck = MoveTowards(_toWreck, isSunk ? 1 : 0, Passed() / TimeToWreck);
    _toLastRing = MoveTowards(_toLastRing, IsInLastRing() ? 1 : 0, Time::Delta() / TimeToLastRing);
    _toShip = MoveTowards(_toShip, _staysClose ? 1 : 0, Time::Delta() / TimeToShip);
    const float begun = _isBeforeStart ? Clamp01((_timeActive - _timeBeforeStart) / std::max(_timeDown, 0.01f)) : 1;

    _elevation = Lerp(_elevationAngleFromTargetGameplay, _elevationInLastRing,
                      std::max(Eased(Ease::InOutSine, _toLastRing), _closeness));
    _elevation = Lerp(_elevation, _elevationClose, Eased(Ease::InOutSine, _toShip));
    // Ships that lie close hide each other least from above.
    constexpr float Steeper = 14, Close = 6;  // degrees; metres
    const float toWreck = _wreck._pIsVictorNear() ? Steeper * Clamp01(1 - _lean.Length() / Close) : 0;
    _elevation =
        Lerp(_elevation, _elevationToWreck + toWreck, Eased(Ease::InOutSine, _toWreck) * (1 - _wreck._pDrawnBack()));
    _elevation = Lerp(_elevationBeforeStart, _elevation, Eased(Ease::InOutSine, begun));
}

void CamModShipFollow::StartUse() {
    CamModBase::StartUse();
    _lean = {};
    _distance = _distanceFromTargetGameplay;
    _toLastRing = IsInLastRing() ? 1 : 0;
    _toWreck = _toShip = _closeness = 0;
    _staysClose = false;
    if (Target()) _targetActor = Target()->Object().Get<ActorLogicProject>();
    const bool isWreck = _targetActor && _targetActor->_pIsDead();  // that of the last ship: the match is over
    _isAtLastWreck = isWreck;
    _isBeforeStart = !isWreck && SeaMatch::Get() && !SeaMatch::_pGamePlayActive() && !SeaMatch::_pIsEndless();
    UpdateElevation();
    BeginFromHere(true);
    if (!_targetActor) return;
    if (isWreck) return LookAtLastWreck();
    _posLookAtDesired = _targetActor->_pPosition();
    _posCamDesired = _posLookAtDesired + Offset();
}

void CamModShipFollow::StayClose(bool on) {
    constexpr float Begins = 0.1f;  // seconds: nobody has seen it elsewhere
    _staysClose = on;
    if (!on || _timeActive > Begins) return;
    _toShip = 1;
    _distance = _distanceClose;
}

void CamModShipFollow::Update() {
    CamModBase::Update();
    if ((!_targetActor || !_targetActor->_pIsInUse()) && _toWreck == 0) return;  // in its pool it lies elsewhere
    UpdateElevation();
    if (_isAtLastWreck && IsAtWreck()) return LookAtLastWreck();
    const Vec3 before = ControllerCamera::_pPosLookAt();
    const bool isSunk = IsAtWreck();
    const float ease = isSunk ? _wreckEaseTime : _leanEaseTime;
    // So near, each metre counts for more.
    const Vec3 wanted = isSunk ? _wreck.BetweenThem() : Lean() * (_distance / _distanceFromTargetGameplay);
    _lean = MathHelper::LambdaApproach(_lean, wanted, ease, Passed());
    const float close = isSunk ? 0 : Closeness();
    _closeness = MathHelper::LambdaApproach(_closeness, close, close < _closeness ? _leanEaseTime : _closeEaseTime);
    const float fromShip =
        _staysClose ? _distanceClose : Lerp(_distanceFromTargetGameplay, _distanceInCloseFight, _closeness);
    const float distance = isSunk ? Lerp(_wreck.Distance(), fromShip, _wreck._pDrawnBack()) : fromShip;
    _distance = MathHelper::LambdaApproach(_distance, distance, ease, Passed());
    if (isSunk) _wreck.Follow();
    const Vec3 ship = isSunk ? _wreck._pPlace() : _targetActor->_pPosition();
    _posLookAtDesired = Lerp(before, ship + _lean + (isSunk ? _wreck.PastWords(_distance) : Vec3()),
                             Passed() * _smoothingMultiplierGamePlay);
    _posCamDesired = MathHelper::LambdaApproach(ControllerCamera::_pPosCamera(), before + Offset(),
                                                _positionEaseTimeGameplay, Passed());
}

void CamModShipFollow::BeginAtWreck() {
    const float distance = _isAtLastWreck ? _distanceFromLastWreck : _distanceFromWreck;
    _wreck.Begin(_targetActor, distance, _elevationToWreck, _isAtLastWreck);
}

void CamModShipFollow::LookAtLastWreck() {
    constexpr float High = 1.6f, ToVictor = 0.2f,
                    Approach = 0.15f;  // metres; shares of the way, the second one a second
    _toWreck = 1;
    _elevation = _elevationToLastWreck;
    _distance = _distanceFromLastWreck / (1 + Approach * _timeActive);
    _wreck.Follow();
    _posLookAtDesired =
        _wreck._pPlace() + (_wreck._pIsVictorNear() ? _wreck.WayToVictor() * ToVictor : Vec3()) + Vec3::Up() * High;
    _posCamDesired = _posLookAtDesired + Offset();
}
