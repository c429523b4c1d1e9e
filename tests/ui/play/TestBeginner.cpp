#include "ui/play/TestBeginner.h"

#include "engine/core/ViewExtensions.h"
#include "match/ControllerNetworkGame.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/ControllerTrophyRoad.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"
#include "runtime/interface/Label.h"
#include "runtime/picture/Input.h"
#include "runtime/picture/Screen.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/ControllerDamageIndicators.h"
#include "ships/TurnSign.h"
#include "ui/frontend/ScreenLayerTutorialFinger.h"
#include "ui/hud/AbilityButtonActive.h"
#include "ui/hud/HUDAside.h"
#include "ui/hud/HUDSafetyPointer.h"
#include "ui/hud/ScreenHUD.h"

void Beginner::MoveTo(int arena) {
    // Trophies from nowhere would spoil the sums that the screens show.
    if (ControllerTrophyRoad::_pInstance()->_pCurrentLevelData()._pArenaId == eArena(arena)) return;
    const auto level = ControllerTrophyRoad::_pInstance()->GetTrophyLevelData(eArena(arena));
    ControllerPlayerProfile::_pInstance()->AddTrophies(level._pStartRange + 5 -
                                                       ControllerPlayerProfile::_pTrophyCount());
    ControllerTrophyRoad::_pInstance()->UpdateCurrentLevelData();
}

bool Beginner::IsAtHelm() {
    const ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
    return ControllerNetworkGame::_pGamePlayActive() && own && own->_pIsAlive();
}

// His guns look to both sides: near a ship he turns one of them to it.
static Vec3 Abeam(Vec3 way, Vec3 forward) {
    constexpr float Far = 26, Near = 9;  // metres
    Vec3 along = Cross(Vec3::Up(), way.Normalised());
    if (Dot(along, forward) < 0) along = -along;
    return Lerp(along, way.Normalised(), Clamp01((way.Length() - Near) / (Far - Near)));
}

// A ship comes about slowly: whoever sees the other slip away puts the helm over farther than he has to turn.
static Vec3 PutOver(Vec3 goal, Vec3 forward) {
    constexpr float Farther = 1.6f, Most = 110;  // times; degrees
    const float turn = std::atan2(Cross(forward, goal).y, Dot(forward, goal)) / DegreesToRadians;
    return Quat::About(Vec3::Up(), Clamp(turn * Farther, -Most, Most)) * forward;
}

// Under the counters stands what he does wrong.
static bool IsTold(const std::string& key) {
    const auto* const aside = SceneObject::Find<HUDAside>();
    return aside && aside->_pText()->Text() == LocalisationFacade::Instance().GetString(key);
}

// Where his balls fall.
static bool IsToldThatItIsTooFar() {
    const std::string word = LocalisationFacade::Instance().GetString("ADVICE.FAR");
    return std::ranges::any_of(SceneObject::FindAll<DamageIndicator>(), [&](const DamageIndicator* said) {
        return said->Object().GetBelow<Label>()->Text() == word;
    });
}

// What an event is about.
static std::optional<Vec3> FindPrize(const ActorLogicBoat& own) {
    const Ref<Transform> goal = ControllerNetworkGame::_pInstance()->_pCurrentGameRules()->FindMark(own).place;
    const bool isShip = goal && goal->Object().Get<ActorLogicBoat>();
    for (const HUDPointer* const pointer : SceneObject::FindAll<HUDPointer>()) {
        const std::string& name = pointer->Object().Name;
        if (name == "Skull" || name == "Flag" || name == "CaptureZone" || (name == "Goal" && !isShip))
            return pointer->_pWorldPositionToPointAt();
    }
    return {};
}

// With a curse about: away from who is after him, or where his pointer leads until somebody is near.
static std::optional<Vec3> FindWayOfCurse(const ActorLogicBoat& own, float distance) {
    constexpr float Near = 40;  // metres
    const auto& rules = ControllerNetworkGame::_pInstance()->_pCurrentGameRules();
    if (!rules->_pHasCurse()) return {};
    const Ref<Transform> hunter = own._pActorDataBoat()->_pIsZombie() ? nullptr : rules->FindDanger(own);
    if (hunter) return own._pPosition() - hunter->Position();
    const Ref<Transform> marked = distance > Near ? rules->FindMark(own).place : nullptr;
    return marked ? std::optional(marked->Position() - own._pPosition()) : std::nullopt;
}

std::optional<Vec3> Beginner::FollowTurnSign(const ActorLogicBoat& own) {
    constexpr float Heeded = 0.5f;  // of all
    constexpr double Insists = 2;   // seconds: if it is still there, he thinks again
    const TurnSign* const sign = own.Object().GetBelow<TurnSign>(true);
    const int side = sign ? sign->_pSide() : 0;
    const bool isNew = std::exchange(_sideShown, side) != side;
    if (side == 0) return {};
    if (isNew || (!_heedsSign && Time::Now() > _thinksAgain)) {
        _heedsSign = Random::Float() < Heeded;
        _thinksAgain = Time::Now() + Insists;
    }
    if (!_heedsSign) return {};
    return Quat::About(Vec3::Up(), sign->_pCourse()) * Vec3::Forward();
}

// By a hand.
static bool IsShownTrick() {
    const auto& finger = ScreenLayerTutorialFinger::_pInstance();
    return finger && finger->_pIsShowing() && finger->_pTarget() &&
           finger->_pTarget()->Object().Get<AbilityButtonActive>();
}

bool Beginner::WantsToFire() {
    constexpr float AtFirst = 0.5f, Told = 0.1f, Learnt = 0.03f;  // each half second in which the button is pale
    if (!_hasLearnt && !_wasToldToWait) _wasToldToWait = IsTold("ADVICE.LANE") || IsToldThatItIsTooFar();
    return _isInSights || Random::Float() < (_hasLearnt ? Learnt : _wasToldToWait ? Told : AtFirst);
}

void Beginner::Play() {
    if (!IsAtHelm()) return LetGo();
    const ActorLogicBoat* const own = ActorDataBoat::FindLocalPlayerBoat();
    if (Time::Now() >= _nextLook) {
        _nextLook = Time::Now() + 0.4;  // nobody is faster
        const auto others = ActorDataBoat::GetAllBoatsWithinRange(own->_pPosition(), 1000, true, {own->_pIdActor()});
        const ActorLogicBoat* nearest = nullptr;
        const auto away = [&](const ActorLogicBoat& ship) { return Distance(ship._pPosition(), own->_pPosition()); };
        for (const ActorBoatInRange& other : others) {
            const ActorLogicBoat* const ship = other._actorLogicBoat.Get();
            if (ship && ship->_pIsInUse() && ship->_pIsAlive() && ship->_pAllegiance() != own->_pAllegiance() &&
                (!nearest || away(*ship) < away(*nearest)))
                nearest = ship;
        }
        const Vec3 way = (nearest ? nearest->_pPosition() : Vec3()) - own->_pPosition();
        _distance = way.Length();
        const auto* const safety =
            _hasLearnt && HUDSafetyPointer::IsNeededBy(*own) ? SceneObject::Find<HUDSafetyPointer>() : nullptr;
        _turnsAbeam = _turnsAbeam || _hasLearnt || IsTold("ADVICE.SIDE");
        const std::optional<Vec3> shown = FollowTurnSign(*own);
        const std::optional<Vec3> prize = FindPrize(*own), chase = FindWayOfCurse(*own, _distance);
        const Vec3 goal = safety        ? safety->_pWorldPositionToPointAt() - own->_pPosition()
                          : prize       ? *prize - own->_pPosition()
                          : chase       ? *chase
                          : shown       ? *shown
                          : _turnsAbeam ? PutOver(Abeam(way, own->_pForward()), own->_pForward())
                                        : way;
        _isInSights = own->_pActorVisBoat()->_pHasTargetInSights();  // a golden ring tells him
        Steer({goal.x, goal.z});
    }
    if (Time::Now() < _nextShot) return;
    _nextShot = Time::Now() + 0.5;
    PressButtons();
}

// The view looks north.
void Beginner::Steer(Vec2 way) {
    const Vec2 begin{float(Screen::Width()) * 0.15f, float(Screen::Height()) * 0.25f};
    if (!std::exchange(_steers, true)) Input::InjectTouch(STEERS, begin, TouchPhase::Began);
    Input::InjectTouch(STEERS, begin + way.Normalised() * (float(Screen::Height()) * 0.08f), TouchPhase::Moved);
}

void Beginner::Press(const Transform& button) {
    const Vec2 place = Extensions::GetScreenSpacePos(button);
    Input::InjectTouch(FIRES, place, TouchPhase::Began);
    Input::InjectTouch(FIRES, place, TouchPhase::Ended);
}

void Beginner::PressButtons() {
    constexpr float Near = 18;  // metres
    const auto& hud = ScreenHUD::_pInstance();
    if (!hud) return;
    if (WantsToFire()) Press(hud->_pTransFireButton());
    if (IsShownTrick()) _knowsTricks = true;
    if (!_knowsTricks || _distance > Near) return;
    _usesUpper = !_usesUpper;  // one after the other
    Press(_usesUpper ? hud->_pTransAbility1Button() : hud->_pTransAbility2Button());
}

void Beginner::LetGo() {
    if (std::exchange(_steers, false)) Input::InjectTouch(STEERS, {}, TouchPhase::Ended);
}
