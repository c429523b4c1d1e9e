#include "match/cameras/CamModShipFollow.h"

#include "actors/ActorDataBase.h"
#include "actors/ActorLogicProject.h"
#include "engine/data/MathHelper.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/Ease.h"
#include "runtime/core/Time.h"
#include "runtime/physics/Physics.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/SeaMatch.h"
#include "weather/ControllerBattleArea.h"

DESCRIBE(CamModShipFollow, CamModBase, _elevationAngleFromTargetGameplay, _distanceFromTargetGameplay,
         _smoothingMultiplierGamePlay, _positionEaseTimeGameplay, _leanRange, _leanMost, _leanSouth, _southCounts,
         _leanEaseTime, _distanceFromWreck, _elevationToWreck, _wreckEaseTime, _elevationToLastWreck,
         _distanceFromLastWreck, _leanAhead, _leanCalm, _leanSouthMost, _freeEast, _leanToMiddle, _elevationBeforeStart,
         _elevationInLastRing, _timeBeforeStart, _timeDown, _distanceInCloseFight, _closeEaseTime, _elevationClose,
         _distanceClose)

Vec3 CamModShipFollow::Offset() const {
    const Quat round = Quat::About(Vec3::Up(), _wreckSide * Eased(Ease::InOutSine, _toWreck));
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
    _timeAtWreck = isSunk ? _timeAtWreck + Passed() : 0;
    _toWreck = MoveTowards(_toWreck, isSunk ? 1 : 0, Passed() / TimeToWreck);
    _toLastRing = MoveTowards(_toLastRing, IsInLastRing() ? 1 : 0, Time::Delta() / TimeToLastRing);
    _toShip = MoveTowards(_toShip, _staysClose ? 1 : 0, Time::Delta() / TimeToShip);
    const float begun = _isBeforeStart ? Clamp01((_timeActive - _timeBeforeStart) / std::max(_timeDown, 0.01f)) : 1;

    _elevation = Lerp(_elevationAngleFromTargetGameplay, _elevationInLastRing,
                      std::max(Eased(Ease::InOutSine, _toLastRing), _closeness));
    _elevation = Lerp(_elevation, _elevationClose, Eased(Ease::InOutSine, _toShip));
    // Ships that lie close hide each other least from above.
    constexpr float Steeper = 14, Close = 6;  // degrees; metres
    const float toWreck = _isVictorNear ? Steeper * Clamp01(1 - _lean.Length() / Close) : 0;
    _elevation = Lerp(_elevation, _elevationToWreck + toWreck, Eased(Ease::InOutSine, _toWreck) * (1 - DrawnBack()));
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
    constexpr float Behind = 0.45f;  // seconds by which it lags
    const Vec3 way = isSunk ? WayToVictor(Behind * TurnedToVictor()) : Vec3();
    const Vec3 wanted = isSunk ? BetweenThem(way) : Lean() * (_distance / _distanceFromTargetGameplay);
    _lean = MathHelper::LambdaApproach(_lean, wanted, ease, Passed());
    const float close = isSunk ? 0 : Closeness();
    _closeness = MathHelper::LambdaApproach(_closeness, close, close < _closeness ? _leanEaseTime : _closeEaseTime);
    const float fromShip =
        _staysClose ? _distanceClose : Lerp(_distanceFromTargetGameplay, _distanceInCloseFight, _closeness);
    const float distance = isSunk ? Lerp(DistanceFromWreck(way, _wreckSide), fromShip, DrawnBack()) : fromShip;
    _distance = MathHelper::LambdaApproach(_distance, distance, ease, Passed());
    if (isSunk) FollowWreck();
    const Vec3 ship = isSunk ? _wreck : _targetActor->_pPosition();
    _posLookAtDesired =
        Lerp(before, ship + _lean + (isSunk ? PastWords() : Vec3()), Passed() * _smoothingMultiplierGamePlay);
    _posCamDesired = MathHelper::LambdaApproach(ControllerCamera::_pPosCamera(), before + Offset(),
                                                _positionEaseTimeGameplay, Passed());
}

// ---- at a wreck ----

static constexpr float UntilVictor = 2.0f;  // seconds: then little of the wreck is left to be seen

// The player sees who is named on his card, or, beside another's wreck, himself.
void CamModShipFollow::BeginAtWreck() {
    const Ref<ActorLogicBoat> own = ActorDataBoat::FindLocalPlayerBoat();
    _victor = own;
    if (own && own.Get() == _targetActor.Get()) _victor = ActorDataBoat::FindActorLogicBoat(own->_pSunkBy());
    FollowWreck();
    // Metres: with more between them one would see little but water; even on the way there.
    constexpr float Near = 16, Far = 28;
    const Vec3 way = WayToVictor(0);
    _isVictorNear = _victor && way.Length() <= Near;
    if (!_isVictorNear && (way.Length() > Far || IsLandOn(way))) _victor = nullptr;
    _wreckSide = FindFreeSide();
}

// The camera would fly low over it.
bool CamModShipFollow::IsLandOn(Vec3 way) const {
    constexpr float Wide = 1;  // metre
    std::array<Ref<Collider>, 1> land;
    return Physics::OverlapCapsule(_wreck, _wreck + way, Wide, uint32_t(GlobalDefines::LAYERMASK_ISLANDS),
                                   Triggers::Ignore, land) > 0;
}

// Its model drifts on. Where it has gone under there are still planks to be seen.
void CamModShipFollow::FollowWreck() {
    if (!_targetActor || !_targetActor->_pIsInUse()) return;
    const auto ship = _targetActor.As<ActorLogicBoat>();
    const Transform* const hull = ship && ship->_pActorVisBoat() ? ship->_pActorVisBoat()->_pHull() : nullptr;
    const Vec3 place = hull ? hull->Position() : _targetActor->_pPosition();
    _wreck = {place.x, 0, place.z};
}

Vec3 CamModShipFollow::WayToVictor(float inSeconds) const {
    if (!_victor || !_victor->_pIsInUse() || _victor->_pIsDead()) return {};
    const Vec3 way = _victor->_pPosition() + _victor->_pForward() * (_victor->_pSpeed() * inSeconds) - _wreck;
    return {way.x, 0, way.z};
}

float CamModShipFollow::TurnedToVictor() const {
    constexpr float Moves = 0.9f;  // seconds
    return Eased(Ease::InOutSine, Clamp01((_timeAtWreck - UntilVictor) / Moves));
}

// Where there is nobody to go on to, it would soon see nothing but water from there.
float CamModShipFollow::DrawnBack() const { return IsAtWreck() && !_victor ? TurnedToVictor() : 0; }

// First it looks at the wreck, then it goes with whoever has sunk it: else he would sail out of the picture.
Vec3 CamModShipFollow::BetweenThem(Vec3 way) const {
    constexpr float Share = 0.45f, Most = 6;  // metres
    const float atFirst = _isVictorNear ? std::min(Share * way.Length(), Most) : 0;
    return way.Normalised() * Lerp(atFirst, way.Length(), TurnedToVictor());
}

// First large words lie over the upper part of the picture, then his card over the lower one.
Vec3 CamModShipFollow::PastWords() const {
    constexpr float Words = -0.09f, Card = 0.1f, Masts = 0.03f;  // shares of the distance, towards the camera
    constexpr float UntilCard = 1.2f, Moves = 1;                 // seconds
    const Vec3 back = Quat::About(Vec3::Up(), _wreckSide) * -Vec3::Forward();
    const float overCard = Lerp(Card, Masts, _victor ? TurnedToVictor() : 0);
    return back *
           (_distance * Lerp(Words, overCard, Eased(Ease::InOutSine, Clamp01((_timeAtWreck - UntilCard) / Moves))));
}

// Both lie between the words above and the card below.
float CamModShipFollow::DistanceFromWreck(Vec3 way, float side) const {
    constexpr float Seen = 14;  // metres
    const float both = _isVictorNear ? std::min(way.Length(), Seen) * (1 - TurnedToVictor()) : 0;
    const Vec3 seen = Quat::About(Vec3::Up(), -side) * way.Normalised() * both;
    return std::max({_distanceFromWreck, 10.5f + 1.5f * std::abs(seen.z), 6 + 0.8f * std::abs(seen.x)});
}

// So near to a wreck, a roof, a palm or a ship that sails by would fill half of the picture. It never looks back, except at
// the last one: one would lose one's bearings.
float CamModShipFollow::FindFreeSide() const {
    constexpr float Turned = 0.5f, Quarter = 90;  // as bad as so much of a thing in the way
    constexpr float Soon = 1.5f;                  // seconds: by then one looks
    const Vec3 victor = _isVictorNear ? WayToVictor(Soon) : Vec3();
    float found = 0, least = INFINITY;
    for (const float side : {0, 20, -20, 40, -40, 60, -60, 90, -90, 120, -120, 150, -150, 180}) {
        if (!_isAtLastWreck && std::abs(side) > Quarter) break;
        const float turned = _isAtLastWreck ? 0 : Turned * std::abs(side) / Quarter;
        const float inTheWay = InTheWay(side, victor) + turned;
        if (inTheWay < least) least = inTheWay, found = side;
    }
    return found;
}

float CamModShipFollow::InTheWay(float side, Vec3 victor) const {
    constexpr float Wide = 3.5f, High = 4.5f, Hull = 5;  // metres; above the beaches, past the ship
    constexpr float Long = 9, Masts = 8;  // metres: two ships end to end; so far they hide what is behind
    const Vec3 way = Quat::About(Vec3::Up(), side) * -Vec3::Forward();
    const Vec3 middle = _wreck + victor * (_isAtLastWreck ? 0 : 0.5f) + Vec3::Up() * High;
    const float away = _isAtLastWreck
                           ? _distanceFromLastWreck
                           : DistanceFromWreck(victor, side) * std::cos(_elevationToWreck * DegreesToRadians);
    std::array<Ref<Collider>, 8> things;
    float count = float(Physics::OverlapCapsule(middle + way * Hull, middle + way * away, Wide,
                                                uint32_t(GlobalDefines::LAYERMASK_ISLANDS), Triggers::Ignore, things));
    constexpr float Beside = 9, Less = 0.3f;  // metres
    if (Physics::OverlapCapsule(middle, middle + way * away, Beside, uint32_t(GlobalDefines::LAYERMASK_ISLANDS),
                                Triggers::Ignore, things) > 0)
        count += Less;
    for (const Ref<ActorLogicBoat>& ship : ActorDataBoat::_pListBoats()) {
        if (!ship->_pIsInUse() || ship->_pIsDead() || ship == _victor || ship.Get() == _targetActor.Get()) continue;
        const Vec3 place = ship->_pPosition() - _wreck;
        const float before = Dot(place, way);
        if (before > 0 && before < Masts && (place - way * before).Length() < Hull) ++count;
    }
    // Side by side they hide each other least, and fit into the picture best. The last wreck lies nearer than who has won.
    constexpr float Behind = 0.4f;
    const float along = Dot(way, victor.Normalised());
    const float hides = victor.Length() > Long ? 0.5f : along > 0 ? 1.6f : 1.2f;
    return count + hides * (_isAtLastWreck ? 2 * std::max(along + Behind, 0.f) : std::abs(along));
}

void CamModShipFollow::LookAtLastWreck() {
    constexpr float High = 1.6f, ToVictor = 0.2f,
                    Approach = 0.15f;  // metres; shares of the way, the second one a second
    _toWreck = 1;
    _elevation = _elevationToLastWreck;
    _distance = _distanceFromLastWreck / (1 + Approach * _timeActive);
    FollowWreck();
    _posLookAtDesired = _wreck + (_isVictorNear ? WayToVictor(0) * ToVictor : Vec3()) + Vec3::Up() * High;
    _posCamDesired = _posLookAtDesired + Offset();
}
