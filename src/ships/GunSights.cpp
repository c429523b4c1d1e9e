#include "ships/GunSights.h"

#include "actors/eBoatSides.h"
#include "ai/AvoidableIsland.h"
#include "engine/core/PlaneExtensions.h"
#include "presentation/camera/ControllerCamera.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/interface/CanvasGroup.h"
#include "runtime/interface/Image.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/BoatController.h"
#include "ships/ControllerDamageIndicators.h"
#include "ships/Plight.h"
#include "ships/TurnSign.h"
#include "ships/shots/ActorDataProjectile.h"
#include "ships/shots/ActorLogicProjectile.h"
#include "ships/shots/Cannon.h"
#include "ships/shots/GunDeck.h"
#include "weather/ControllerBattleArea.h"

DESCRIBE(GunSights, Component, _rings, _turnSign, _range, _halfWidth, _halfLength, _ringOfOne, _turn, _colour,
         _colourOfIcy)

static constexpr float LONGEST_TURN = 4;  // seconds

// Also a ship that the tutorial holds at a dock while it explains the guns.
static bool CanAim(const ActorLogicBoat& ship) {
    const auto has = [&](eBoatFlags flag) { return ship._pActorDataBoat()->CheckFlagBoat(flag); };
    return ship._pIsAllowedToFireCannons() || (has(eBoatFlags::DOCKED_WITH_ISLAND) && !has(eBoatFlags::HOPPER_ACTIVE));
}

// Of a ship that lies there, and has turned so far.
static Vec3 MuzzleOf(const ActorLogicBoat& ship, const Cannon& gun, Vec3 place, Quat turn) {
    return place + turn * (gun._pMarkerMuzzle().Position() - ship._pPosition());
}
static Vec3 CourseOf(const ActorLogicBoat& ship, const Cannon& gun, Quat turn) {
    const Vec3 aim = gun._pMarkerMuzzle().Forward();
    return turn * (Vec3{aim.x, 0, aim.z}.Normalised() + Cannon::_pInertia(ship)).Normalised();
}

// By which the guns would train themselves on somebody who lies that way.
static Quat TurnOfDeck(const Cannon& gun, Vec3 way, Vec3 velocity, float heading) {
    const GunDeck* const deck = gun._pDeck();
    return deck ? Quat::About(Vec3::Up(), deck->TrainingFor(way, velocity, heading) - deck->_pTraining()) : Quat();
}

// Whoever lies beyond the picture's edge would be promised in vain: the player aims at those he sees.
static bool IsSeen(const ActorLogicBoat& target) {
    return !ControllerCamera::_pCamera() || ControllerCamera::IsInView(target._pPosition());
}

// With room to sail on: no sign may lead anybody into the storm.
static bool IsCalm(Vec3 place) {
    constexpr float Room = 6;  // metres
    const auto& area = ControllerBattleArea::_pInstance();
    return !area || !area->_pIsSetup() || !ControllerBattleArea::_pIsNear(place, Room);
}

static bool CanSteer(const ActorLogicBoat& ship) { return ship._pController() && !ship._pController()->_pIsLocked(); }

// Else it would be told to turn in vain. Whoever is held while the guns are explained turns soon.
static bool CanComeAbout(const ActorLogicBoat& ship) {
    const bool isHeld = !ship._pIsAllowedToFireCannons();
    return ship._pIsAlive() && CanAim(ship) && !ship._pPlight()._pIsHelpless() && (isHeld || CanSteer(ship));
}

// Whoever hunts the player comes first, then whoever is nearest.
static std::vector<ActorLogicBoat*> FindFoes(const ActorLogicBoat& ship) {
    constexpr float Ahead = 12;  // metres that a hunter may be farther away
    std::vector<std::pair<float, ActorLogicBoat*>> foes;
    for (const Ref<ActorLogicBoat>& other : ActorDataBoat::_pListBoats()) {
        if (!ship.IsFoe(*other)) continue;
        const bool hunts = other->_pActorVisBoat() && other->_pActorVisBoat()->_pThreatens();
        foes.emplace_back(Distance(other->_pPosition(), ship._pPosition()) - (hunts ? Ahead : 0), other.Get());
    }
    std::ranges::stable_sort(foes, {}, &std::pair<float, ActorLogicBoat*>::first);
    std::vector<ActorLogicBoat*> sorted;
    for (const auto& [away, foe] : foes) sorted.push_back(foe);
    return sorted;
}

std::array<float, 2> GunSights::Aim(const ActorLogicBoat& ship, float loaded) {
    constexpr float UntilFingerIsDown = 0.2f, SlipsAway = 0.3f;  // seconds; of a gun that bears for longer
    FollowTurn(ship);
    FollowClinch(ship);
    const std::vector<Ref<Cannon>> guns = ship._pBroadside();
    const float aSide = std::max(float(guns.size()) / 2, 1.f);
    std::array<float, 2> shares{};
    size_t shown = 0;
    const std::vector<ActorLogicBoat*> foes = FindFoes(ship);
    for (const ActorLogicBoat* const target : foes) {
        if (shown == _rings.size() || !CanAim(ship) || !ship._pIsAlive()) break;
        if (!IsSeen(*target)) continue;
        std::array<float, 2> bearing{};
        for (const Ref<Cannon>& gun : guns)
            if (WouldHit(ship, *gun, *target))
                bearing.at(size_t(gun->_pSide())) +=
                    (WouldHit(ship, *gun, *target, UntilFingerIsDown) ? 1 : SlipsAway) / aSide;
        for (size_t side = 0; side < shares.size(); ++side) shares[side] = std::min(shares[side] + bearing[side], 1.f);
        const float share = std::max(bearing[0], bearing[1]);
        if (share > 0) Ring(*_rings[shown++], *target, share, loaded, IsIcy(ship, *target));
    }
    for (size_t i = 0; i < _rings.size(); ++i) _rings[i]->Object().SetActive(i < shown);
    if (!_turnSign) return shares;
    // Nobody is told to turn guns that he has not been given yet, nor while he is shown the way out of the storm.
    if (!Object().IsActive() || ship._pPlight()._pHasToFlee()) _turnSign->Show(ship, {});
    else if (_wayOut != 0)
        _turnSign->Show(ship, std::array{_wayOut < 0 ? 0 : LONGEST_TURN, _wayOut > 0 ? 0 : LONGEST_TURN});
    else _turnSign->Show(ship, shown == 0 ? UntilGunsBear(ship, foes) : std::nullopt, shown > 0);
    return shares;
}

std::optional<std::array<float, 2>> GunSights::UntilGunsBear(const ActorLogicBoat& ship,
                                                             std::span<ActorLogicBoat* const> foes) const {
    constexpr float Near = 25;  // metres
    if (!CanComeAbout(ship)) return {};
    const auto isNear = [&](const ActorLogicBoat* foe) {
        return Distance(foe->_pPosition(), ship._pPosition()) < Near;
    };
    const auto first = std::ranges::find_if(foes, isNear);
    if (first == foes.end() || IsIcy(ship, **first)) return {};
    const std::array until{UntilGunsBear(ship, **first, -1), UntilGunsBear(ship, **first, 1)};
    const float sooner = std::min(until[0], until[1]);
    if (sooner == 0 || sooner >= LONGEST_TURN) return {};  // as good as there, or not to be had
    return until;
}

// Even if a touch of the helm would do, nobody steers towards a beach.
static bool IsCoastNear(const ActorLogicBoat& ship, int side) {
    constexpr float Off = 45, Room = 10;  // degrees off the bow, metres
    const Vec3 way = Quat::About(Vec3::Up(), Off * float(side)) * ship._pForward();
    return AvoidableIsland::FindCoast(ship._pPosition(), ship._pPosition() + way * Room).has_value();
}

float GunSights::UntilGunsBear(const ActorLogicBoat& ship, const ActorLogicBoat& target, int side) const {
    constexpr float Step = 0.1f, Room = 8;                     // seconds, metres
    const float speed = ship._pActorDataBoat()->_pSpeedMax();  // whoever steers gets under way
    const float turns = TurnSign::TurnsOf(ship);
    const std::vector<Ref<Cannon>> guns = ship._pBroadside();
    const float heading = ship.transform().Yaw();
    if (IsCoastNear(ship, side)) return INFINITY;
    Vec3 place = ship._pPosition(), lookout = place;
    for (float time = 0; time < LONGEST_TURN; time += Step) {
        const float turned = float(side) * turns * time;
        const Quat turn = Quat::About(Vec3::Up(), turned);
        const Vec3 ahead = turn * ship._pForward(), there = target._pPosition() + target._pVelocity() * time;
        const auto bears = [&](const Ref<Cannon>& gun) {
            const Quat trained = turn * TurnOfDeck(*gun, there - place, target._pVelocity(), heading + turned);
            return Strikes(MuzzleOf(ship, *gun, place, turn), CourseOf(ship, *gun, trained), target, there);
        };
        const bool isThere = std::ranges::count_if(guns, bears) > 1;  // one alone may slip off again
        // His way is a bow, and he sails on when he has fired.
        if (isThere || Distance(lookout, place) > 4) {
            if (AvoidableIsland::FindCoast(std::exchange(lookout, place), place + ahead * Room)) return INFINITY;
            if (isThere) return IsCalm(place) ? time : INFINITY;
        }
        place += ahead * (speed * Step);
    }
    return LONGEST_TURN;
}

void GunSights::Ring(CanvasGroup& ring, const ActorLogicBoat& target, float share, float loaded, bool isIcy) const {
    constexpr float Closes = 8;  // shares a second
    ring.SetAlpha((0.35f + 0.65f * loaded) * (0.6f + 0.4f * share));
    ring.Object().Get<Image>()->SetColour(isIcy ? _colourOfIcy : _colour);
    const Vec3 place = target._pPosition();
    ring.transform().SetPosition({place.x, transform().Position().y, place.z});
    ring.transform().SetRotation(Quat::About(Vec3::Up(), std::fmod(float(Time::Now()) * _turn, 360.f)) *
                                 Quat::FromEuler({90, 0, 0}));
    const float size = ring.Object().IsActiveSelf() ? ring.transform().LocalScale().x : _ringOfOne;
    ring.transform().SetLocalScale(Vec3::One() *
                                   Lerp(size, Lerp(_ringOfOne, 1, share), Clamp01(Closes * Time::Delta())));
}

int GunSights::GunsOn(const ActorLogicBoat& ship, const ActorLogicBoat& target) const {
    if (!ship._pIsAllowedToFireCannons()) return 0;
    return int(std::ranges::count_if(ship._pBroadside(),
                                     [&](const Ref<Cannon>& gun) { return WouldHit(ship, *gun, target); }));
}

void GunSights::FollowTurn(const ActorLogicBoat& ship) {
    constexpr float Lately = 0.1f;  // seconds; before that it may have been anywhere
    const float yaw = ship.transform().Yaw(), since = float(Time::Now() - std::exchange(_lookedAt, Time::Now()));
    const float turned = DeltaAngle(std::exchange(_headedFor, yaw), yaw);
    if (since > 0) _turns = since < Lately ? turned / since : 0;
}

// Two who sail hull by hull fire until one of them sinks: whoever has less left had better go.
void GunSights::FollowClinch(const ActorLogicBoat& ship) {
    constexpr float Close = 11, Patience = 1.5f, Room = 14, Hurt = 0.6f;  // metres, seconds, metres; of its health
    const auto isBeside = [&](const Ref<ActorLogicBoat>& other) {
        const Vec3 way = other->_pPosition() - ship._pPosition();
        return ship.IsFoe(*other) && way.Length() < Close && other->_pHealth() > ship._pHealth() &&
               std::abs(Dot(way.Normalised(), ship._pRight())) > 0.7f &&
               Dot(other->_pForward(), ship._pForward()) > 0.75f;
    };
    const auto& ships = ActorDataBoat::_pListBoats();
    const bool mayFlee = CanComeAbout(ship) && ship._pHealthNormalised() < Hurt;
    const auto beside = mayFlee ? std::ranges::find_if(ships, isBeside) : ships.end();
    _sideBySideFor = beside != ships.end() ? _sideBySideFor + Time::Delta() : 0;
    _wayOut = 0;
    if (_sideBySideFor < Patience) return;
    const int side = Dot((*beside)->_pPosition() - ship._pPosition(), ship._pRight()) > 0 ? -1 : 1;
    const Vec3 out = ship._pPosition() + ship._pRight() * (Room * float(side));
    if (IsCalm(out) && !AvoidableIsland::FindCoast(ship._pPosition(), out)) _wayOut = side;
}

bool GunSights::SayTooFar(const ActorLogicBoat& ship) {
    const auto foes = FindFoes(ship);
    const auto away = [&](const ActorLogicBoat* foe) { return Distance(foe->_pPosition(), ship._pPosition()); };
    if (foes.empty() || std::ranges::any_of(foes, [&](const auto* foe) { return away(foe) < _range; })) return false;
    const Vec3 way = (*std::ranges::min_element(foes, {}, away))->_pPosition() - ship._pPosition();
    const float seen = 0.6f * _range;  // farther out lie the player's buttons
    const Vec3 out = ship._pRight() * (Dot(way, ship._pRight()) < 0 ? -seen : seen);
    const bool isSeen = !ControllerCamera::_pCamera() || ControllerCamera::IsInView(ship._pPosition() + out);
    Start(SayTooFar(ship._pPosition() + (isSeen ? out : -out)));
    return true;
}
Routine GunSights::SayTooFar(Vec3 place) const {
    co_await Seconds(_range / Cannon::SPEED_OF_BALLS);
    DamageIndicator::Say(LocalisationFacade::Instance().GetString("ADVICE.FAR"), place);
}

bool GunSights::WouldHit(const ActorLogicBoat& ship, const Cannon& gun, const ActorLogicBoat& target, float later,
                         float leeway) const {
    const Quat turn = Quat::About(Vec3::Up(), later > 0 ? _turns * later : 0);
    return Strikes(MuzzleOf(ship, gun, ship._pPosition() + ship._pVelocity() * later, turn), CourseOf(ship, gun, turn),
                   target, target._pPosition() + target._pVelocity() * later, leeway);
}

bool GunSights::Strikes(Vec3 from, Vec3 course, const ActorLogicBoat& target, Vec3 place, float leeway) const {
    Vec3 way = place - from;
    way += target._pVelocity() * (way.Length() / Cannon::SPEED_OF_BALLS);  // it sails on meanwhile
    way.y = 0;
    const float along = Dot(way, course);
    // A hull is broader from abeam.
    const float ahead = std::abs(Dot(target._pForward(), course));
    const float astray = leeway * std::max(along, 0.f);
    const float half = _halfWidth * ahead + _halfLength * std::sqrt(std::max(1 - ahead * ahead, 0.f)) + astray;
    return along > 0 && along < _range + astray && way.LengthSqr() - along * along < half * half;
}

// Neither ship need go on as it does.
bool GunSights::MightHit(const ActorLogicBoat& ship, const Cannon& gun, const ActorLogicBoat& target) const {
    constexpr float Leeway = 0.12f;
    constexpr std::array Soon{0.f, 0.2f, 0.4f, 0.6f};  // seconds
    return std::ranges::any_of(Soon, [&](float later) { return WouldHit(ship, gun, target, later, Leeway); });
}

// They fly straight on, whatever the guns do meanwhile. Who has been warned isn't told that all is well before they fall.
void GunSights::WarnWhileBallsFly(const ActorLogicBoat& ship, const ActorLogicBoat& target, double until) {
    constexpr float Leeway = 0.12f;
    for (const Ref<ActorLogicProjectile>& ball : ActorDataProjectile::_pListProjectiles()) {
        if (ball->_pOwner() != &ship || !ball->_pIsAlive()) continue;
        const Vec3 course = Extensions::Level(ball->_pForward()).Normalised();
        double& icyUntil = _icyUntil.at(Dot(course, ship._pRight()) < 0 ? 0 : 1);
        if (Strikes(ball->_pPosition(), course, target, target._pPosition(), Leeway)) icyUntil = until;
    }
}

// Who is as good as sunk had better be hit, whatever comes of it.
bool GunSights::IsIcy(const ActorLogicBoat& ship, const ActorLogicBoat& target) {
    if (!ship.IsFoe(target) || !target.Freezes(ship)) return false;
    constexpr float Hits = 0.25f;  // of all guns: half of one side's
    const float blow = ship._pActorDataBoat()->_pDamagePerProjectile() * float(ship._pBroadside().size()) * Hits;
    return target._pHealth() > blow;
}

std::array<bool, 2> GunSights::SeesIce(const ActorLogicBoat& ship) {
    constexpr double Stays = 0.5;  // seconds: it doesn't flicker
    if (!ship._pIsAllowedToFireCannons()) _icyUntil = {};
    else
        for (const Ref<ActorLogicBoat>& target : ActorDataBoat::_pListBoats()) {
            const bool isIcy = IsIcy(ship, *target);
            for (const Ref<Cannon>& gun : ship._pBroadside())
                if (isIcy && MightHit(ship, *gun, *target))
                    _icyUntil.at(size_t(gun->_pSide())) = Time::Now() + Stays, _lastIcy = target;
            if (target == _lastIcy && target->Freezes(ship)) WarnWhileBallsFly(ship, *target, Time::Now() + Stays);
        }
    return {Time::Now() < _icyUntil[0], Time::Now() < _icyUntil[1]};
}
