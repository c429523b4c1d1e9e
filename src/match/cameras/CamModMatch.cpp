#include "match/cameras/CamModMatch.h"

#include "actors/ActorDataBase.h"
#include "actors/ActorLogicProject.h"
#include "engine/data/MathHelper.h"
#include "match/cameras/TowardsOthers.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/Ease.h"
#include "runtime/core/Time.h"
#include "runtime/physics/Physics.h"
#include "runtime/picture/Light.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/SeaMatch.h"
#include "weather/ControllerBattleArea.h"

DESCRIBE(CamModWaitingToStart, CamModBase)
DESCRIBE(CamModShipFollow, CamModBase, _elevationAngleFromTargetGameplay, _distanceFromTargetGameplay,
         _smoothingMultiplierGamePlay, _positionEaseTimeGameplay, _leanRange, _leanMost, _leanSouth, _southCounts,
         _leanEaseTime, _distanceFromWreck, _elevationToWreck, _wreckEaseTime, _leanAhead, _leanCalm, _leanSouthMost,
         _freeEast, _leanToMiddle, _elevationBeforeStart, _elevationInLastRing, _timeBeforeStart, _timeDown)
DESCRIBE(CamModPan, CamModBase, _lookOffsetPanning, _offsetFromTargetPanning, _panSpeed, _positionEaseTimePanning,
         _lookOffsetWinner, _offsetFromWinner, _panSpeedWinner, _approach)

namespace {

ActorLogicProject* ActorOn(const Ref<Transform>& target) {
    return target ? target->Object().Get<ActorLogicProject>() : nullptr;
}

}  // namespace

// ---- waiting ----

void CamModWaitingToStart::StartUse() {
    CamModBase::StartUse();
    BeginFromHere(false);
}

void CamModWaitingToStart::Update() {
    CamModBase::Update();
    const Ref<ActorLogicBoat> ship = ActorDataBoat::FindLocalPlayerBoat();
    if (!ship || !ship->_pIsInUse() || ship->_pIsDead() || !ControllerCamera::_pExists()) return;
    ControllerCamera::FadeOut(false, true);
    ControllerCamera::_pInstance()->_pTarget(ship->transform());
    ControllerCamera::SwitchToMod(SeaMatch::_pGamePlayActive() ? eCameraMods::SHIP_FOLLOW : eCameraMods::PAN, true);
    if (const auto view = ControllerCamera::_pCurrentMod().As<CamModPan>()) {
        view->ShowBestSide();
        ControllerCamera::_pInstance()->SnapCamera();
    }
}

// ---- following ----

Vec3 CamModShipFollow::Offset() const {
    const Quat round = Quat::About(Vec3::Up(), _side * Eased(Ease::InOutSine, _down));
    return round * Quat::About(Vec3::Right(), _elevation) * -Vec3::Forward() * _distance;
}

// Farther to the south: there the view is narrow, and full of buttons.
Vec3 CamModShipFollow::Lean() const {
    const Vec3 others = MoveTowards(Vec3(), TowardsOthers(*_targetActor, _leanRange, _southCounts), _leanMost);
    const float speed =
        Clamp01(_targetActor->_pVelocity().Length() / std::max(_targetActor->_pActorData()->_pSpeedMax(), 1.f));
    const float free = 1 - Clamp01(others.Length() / std::max(_leanMost, 0.1f));
    // Never away from who fires from out there.
    Vec3 calm = TowardsCalm();
    calm *= 1 - Clamp01(-Dot(others, calm.Normalised()) / std::max(_leanMost, 0.1f) * 2);
    Vec3 lean = others + _targetActor->_pForward() * (_leanAhead * speed * free * free);
    if (lean.z < 0) lean.z *= _leanSouth;
    lean += calm;
    lean.z = std::max(lean.z, -_leanSouthMost);  // or the ship would be at the upper edge
    lean.x += PastButtons(lean);
    return InViewOfLastFoe(lean);
}

// As far as it takes, and as the player's own ship allows.
Vec3 CamModShipFollow::InViewOfLastFoe(Vec3 lean) const {
    constexpr float Far = 60, Aside = 24, North = 11, South = 12;  // metres; what is free of counters and buttons
    const ActorLogicBoat* const last = ActorDataBoat::FindLastOpponent(*_targetActor);
    const Vec3 way = last ? last->_pPosition() - _targetActor->_pPosition() : Vec3();
    if (!last || !last->_pIsTargetable() || way.Length() > Far) return lean;
    const auto fit = [](float wanted, float foe, float low, float high) {
        return Clamp(Clamp(wanted, foe - high, foe + low), -high, low);
    };
    return {fit(lean.x, way.x, Aside, Aside), 0, fit(lean.z, way.z, South, North)};
}

// So far east that opponents come out from under the fire buttons, as far as the ship itself and the opponent next to it
// stay well in the picture. Who is far beyond the guns' reach doesn't count yet.
float CamModShipFollow::PastButtons(Vec3 lean) const {
    constexpr float Near = 30, Reach = 38, North = 1, South = 6, Most = 14, West = 18;  // metres
    Vec3 next;
    float nearest = Reach, past = 0;
    for (const ActorBoatInRange& other :
         ActorDataBoat::GetAllBoatsWithinRange(_targetActor->_pPosition(), Reach, true, {_targetActor->_pIdActor()})) {
        const ActorLogicBoat* const ship = other._actorLogicBoat.Get();
        if (!ship || !ship->_pIsTargetable() || ship->_pAllegiance() == _targetActor->_pAllegiance()) continue;
        const Vec3 way = ship->_pPosition() - _targetActor->_pPosition();
        const Vec3 place = way - lean;
        const float below = Clamp01((-place.z - North) / (South - North));
        const float counts = Clamp01((Reach - way.Length()) / (Reach - Near));
        past = std::max(past, Clamp(place.x - _freeEast, 0, Most) * below * counts);
        if (way.Length() < nearest) nearest = way.Length(), next = way;
    }
    return std::min(past, std::max(West + std::min(next.x, 0.f) - lean.x, 0.f));
}

// From shortly before the edge on; the farther out the ship is, the more.
Vec3 CamModShipFollow::TowardsCalm() const {
    constexpr float Before = 14, Beyond = 10;  // metres
    const SeaRules* const rules = SeaMatch::_pRules();
    if (!rules || !rules->_pRuleData()._pIsBoundaryPain || !ControllerBattleArea::_pExists()) return {};
    const ControllerBattleArea& area = *ControllerBattleArea::_pInstance();
    const Vec3 place = _targetActor->_pPosition();
    const float calm = area._pWillSoonReach(place) ? area._pRadiusNext() : area._pSizeCurrent();
    // The last ring is so small that one sees most of it, and its middle is where the others are.
    if (IsInLastRing()) return MoveTowards(Vec3(), -place * _leanToMiddle, _leanCalm * 1.3f);
    return -place.Normalised() * (_leanCalm * Clamp01((place.Length() - calm + Before) / (Before + Beyond)));
}

// Halfway from the wreck to the player's ship, or from his own to who has sunk it, if that is near: else the picture's
// edge would cut through it.
Vec3 CamModShipFollow::TowardsVictor() const {
    constexpr float Near = 30;  // metres
    const Ref<ActorLogicBoat> own = ActorDataBoat::FindLocalPlayerBoat();
    const ActorLogicBoat* const victor = own && own.Get() == _targetActor.Get()
                                             ? ActorDataBoat::FindActorLogicBoat(own->_pWounds()._pLastDamager())
                                             : own.Get();
    if (!victor || !victor->_pIsInUse() || victor->_pIsDead()) return {};
    const Vec3 way = victor->_pPosition() - _targetActor->_pPosition();
    return way.Length() < Near ? way / 2 : Vec3();
}

// So near by, a roof or a palm would fill half of the picture. And who lies close to the wreck should be seen beside it, not
// before it.
float CamModShipFollow::FreeSide() const {
    constexpr float Wide = 3.5f, High = 4.5f, Hull = 5;  // metres; above the beaches, past the ship
    const Vec3 lean = TowardsVictor(), middle = _targetActor->_pPosition() + lean + Vec3::Up() * High;
    const float away = DistanceFromWreck(lean) * std::cos(_elevationToWreck * DegreesToRadians);
    constexpr float Near = 7, Turned = 0.5f;  // metres; as bad as so much of a thing in the way: to turn right round
    const float isClose = Clamp01(2 - lean.Length() / Near * 2);
    float found = 0, least = INFINITY;
    for (const float side : {0, 35, -35, 70, -70, 105, -105, 140, -140, 180}) {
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

bool CamModShipFollow::IsInLastRing() {
    if (!ControllerBattleArea::_pExists()) return false;
    const ControllerBattleArea& area = *ControllerBattleArea::_pInstance();
    return area._pIsAtItsSmallest() && area._pSizeCurrent() == area._pRadiusNext();
}

void CamModShipFollow::ComeDown() {
    const float way = _isBeforeStart ? Clamp01((_timeActive - _timeBeforeStart) / std::max(_timeDown, 0.01f)) : 1;
    _steep = MoveTowards(_steep, IsInLastRing() ? 1 : 0, Time::Delta() / 4);
    const bool isSunk = _targetActor && _targetActor->_pIsDead();
    if (isSunk && _down == 0) _side = FreeSide();
    _down = MoveTowards(_down, isSunk ? 1 : 0, Time::Delta() / 0.6f);
    const float gameplay =
        Lerp(_elevationAngleFromTargetGameplay, _elevationInLastRing, Eased(Ease::InOutSine, _steep));
    const float wanted = Lerp(gameplay, _elevationToWreck, Eased(Ease::InOutSine, _down));
    _elevation = Lerp(_elevationBeforeStart, wanted, Eased(Ease::InOutSine, way));
}

void CamModShipFollow::StartUse() {
    CamModBase::StartUse();
    _lean = {};
    _distance = _distanceFromTargetGameplay;
    _steep = IsInLastRing() ? 1 : 0;
    _down = 0;
    if (Target()) _targetActor = ActorOn(Target());
    // To a wreck it comes when the match is over.
    const bool isWreck = _targetActor && _targetActor->_pIsDead();
    _isBeforeStart = !isWreck && SeaMatch::Get() && !SeaMatch::_pGamePlayActive() && !SeaMatch::_pIsEndless();
    ComeDown();
    BeginFromHere(true);
    constexpr float Near = 45;  // metres: the way farther off would show nothing
    if (!_targetActor || (isWreck && Distance(_posLookAtDesired, _targetActor->_pPosition()) < Near)) return;
    _posLookAtDesired = _targetActor->_pPosition();
    _posCamDesired = _posLookAtDesired + Offset();
}

void CamModShipFollow::Update() {
    CamModBase::Update();
    if (!_targetActor || !_targetActor->_pIsInUse()) return;  // in its pool it lies elsewhere
    ComeDown();
    const Vec3 before = ControllerCamera::_pPosLookAt();
    const bool isSunk = _targetActor->_pIsDead();
    const float ease = isSunk ? _wreckEaseTime : _leanEaseTime;
    const Vec3 wanted = isSunk ? TowardsVictor() : Lean();
    _lean = MathHelper::LambdaApproach(_lean, wanted, ease);
    const float distance = isSunk ? DistanceFromWreck(wanted) : _distanceFromTargetGameplay;
    _distance = MathHelper::LambdaApproach(_distance, distance, ease);
    _posLookAtDesired = Lerp(before, _targetActor->_pPosition() + _lean, Time::Delta() * _smoothingMultiplierGamePlay);
    _posCamDesired =
        MathHelper::LambdaApproach(ControllerCamera::_pPosCamera(), before + Offset(), _positionEaseTimeGameplay);
}

// ---- going round ----

void CamModPan::StartUse() {
    CamModBase::StartUse();
    BeginFromHere(true);
    _isForWinner = false;
    _panOverride = nullptr;
    _targetActor = ActorOn(Target());
    if (!_targetActor) return;
    LookAt(*_targetActor);
    _posCamDesired = Goal(*_targetActor);
}

void CamModPan::Update() {
    CamModBase::Update();
    if (!_targetActor || !_targetActor->_pIsInUse() || _targetActor->_pIsDead()) return;
    const ActorLogicProject& focus = _panOverride ? *_panOverride : *_targetActor;
    LookAt(focus);
    _posCamDesired = MathHelper::LambdaApproach(ControllerCamera::_pPosCamera(), Goal(focus), _positionEaseTimePanning);
}

// What rises behind the masts looks as if it stood on the ship; the nearer, the larger. The view turns on.
static float Clutter(Vec3 mast, Vec3 away) {
    constexpr float Far = 260;  // metres: a tall one shows across the sea
    float clutter = 0;
    for (const float turn : {-14, -7, 0, 7, 14, 20}) {
        const Vec3 way = Quat::About(Vec3::Up(), turn) * away;
        if (const auto land = Physics::Ray(mast, way, Far, GlobalDefines::LAYERMASK_ISLANDS, Triggers::Ignore))
            clutter += 1 - land->distance / Far;
    }
    return clutter;
}

// Over the sea; none without a sun.
static Vec3 WayOfLight() {
    const auto sun = std::ranges::find(Light::All(), Light::Kind::SUN, &Light::GetKind);
    const Vec3 light = sun == Light::All().end() ? Vec3() : (*sun)->transform().Forward();
    return Vec3{light.x, 0, light.z}.Normalised();
}

// A wreck burns and smokes, and would hide what is behind it.
static Vec3 WayToWreck(const ActorLogicProject& from) {
    constexpr float Near = 20;  // metres
    for (const Ref<ActorLogicBoat>& ship : ActorDataBoat::_pListBoats()) {
        const Vec3 way = ship->_pPosition() - from._pPosition();
        if (ship->_pIsInUse() && ship->_pIsDead() && way.Length() < Near) return Vec3{way.x, 0, way.z}.Normalised();
    }
    return {};
}

void CamModPan::ShowBestSide() { FindBestSide(false); }
Vec3 CamModPan::ShowWinner(bool isNear) {
    constexpr float Quarter = 42;  // degrees
    _isForWinner = isNear;
    FindBestSide(true);
    const Vec3 way = Quat::About(Vec3::Up(), _panAngle) * -Vec3::Forward();
    return Quat::About(Vec3::Up(), Dot(Cross(Vec3::Up(), way), WayOfLight()) > 0 ? Quarter : -Quarter) * way;
}

void CamModPan::FindBestSide(bool anySide) {
    if (!_targetActor) return;
    constexpr float Quarter = 45, Step = 10;  // degrees
    const uint32_t land = uint32_t(GlobalDefines::LAYERMASK_ISLANDS);
    const Vec3 ship = _targetActor->_pCameraTargetPos() + Vec3{0, 2, 0};
    const Vec3 mast = ship + Vec3::Up() * 3;
    const Vec3 light = WayOfLight(), wreck = WayToWreck(*_targetActor);
    float best = -INFINITY, found = _panAngle;
    for (float angle = 0; angle < 360; angle += Step) {
        const Vec3 way = Quat::About(Vec3::Up(), angle) * _offsetFromTargetPanning;
        const Vec3 flat = Vec3{way.x, 0, way.z}.Normalised();
        const float off = (Angle(_targetActor->_pForward(), flat) - Quarter) / 60;
        float worth = (anySide ? 0 : -off * off) - 4 * Dot(light, flat) - 4 * std::max(Dot(wreck, flat), 0.f);
        // To the ship, past both of its sides, and where the camera itself stands.
        const Vec3 aside = Cross(Vec3::Up(), flat) * 4;
        for (const Vec3 from : {ship, ship + aside, ship - aside})
            if (Physics::Ray(from, way.Normalised(), way.Length() + 4, land, Triggers::Ignore)) worth -= 3;
        // What is close to the camera would fill a side of the picture.
        const Vec3 eye = ship + (_isForWinner ? Quat::About(Vec3::Up(), angle) * _offsetFromWinner : way);
        for (const float side : {-2.f, 2.f}) {
            const Vec3 line = ship + aside * side - eye;
            if (Physics::Ray(eye, line.Normalised(), line.Length(), land, Triggers::Ignore)) worth -= 3;
        }
        worth -= 2 * Clutter(mast, -flat);
        if (worth > best) best = worth, found = angle;
    }
    _panAngle = found;
    LookAt(*_targetActor);
    _posCamDesired = Goal(*_targetActor);
}

// The offset turns with the pan, not with the ship.
void CamModPan::LookAt(const ActorLogicProject& actor) {
    _panAngle += Time::Delta() * (_isForWinner ? _panSpeedWinner : _panSpeed);
    const float turn = _panAngle - actor._pRotation().Euler().y;
    _posLookAtDesired = actor._pCameraTargetTrans().PointToWorld(
        Quat::About(Vec3::Up(), turn) * (_isForWinner ? _lookOffsetWinner : _lookOffsetPanning));
}

Vec3 CamModPan::Goal(const ActorLogicProject& actor) const {
    const Vec3 offset =
        _isForWinner ? _offsetFromWinner * (1 / (1 + _approach * _timeActive)) : _offsetFromTargetPanning;
    return actor._pCameraTargetPos() + Quat::About(Vec3::Up(), _panAngle) * offset;
}
