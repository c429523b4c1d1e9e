/*
 * Plays a battle through injected touches, as a beginner would. Play is called once a frame: at
 * intervals it picks the nearest living opponent, works out a course and steers by a held finger,
 * and at its own pace it presses the buttons. What the look finds, the distance and whether the
 * guns bear, is kept for the shots that follow. Steer and LetGo share one flag that tells whether
 * the finger is down, so a touch begins and ends once.
 */
#include "ui/play/TestBeginner.h"

#include "engine/core/ViewExtensions.h"
#include "match/ControllerNetworkGame.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/ControllerTrophyRoad.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Input.h"
#include "runtime/picture/Screen.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ui/frontend/ScreenLayerTutorialFinger.h"
#include "ui/hud/AbilityButtonActive.h"
#include "ui/hud/HUDPointer.h"
#include "ui/hud/ScreenHUD.h"

// Adds the difference to five trophies above the start of the arena, which may be negative. With a
// start of 100 and 240 trophies it adds -135 and leaves 105. The level is worked out anew
// afterwards, so that the next question for the arena sees the change.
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
    // Blends between two courses by distance. From 26 metres on he heads straight for the ship,
    // within 9 he sails across the line to it, and at 17.5 he takes the middle, since (17.5 - 9) /
    // 17 is 0.5.
    constexpr float Far = 26, Near = 9;  // metres
    Vec3 along = Cross(Vec3::Up(), way.Normalised());
    // Of the two directions across, the one nearer to his present heading is taken, so he need not
    // turn round to show a side.
    if (Dot(along, forward) < 0) along = -along;
    return Lerp(along, way.Normalised(), Clamp01((way.Length() - Near) / (Far - Near)));
}

// A ship comes about slowly: whoever sees the other slip away puts the helm over farther than he has to turn.
static Vec3 PutOver(Vec3 goal, Vec3 forward) {
    constexpr float Farther = 1.6f, Most = 110;  // times; degrees
    // The signed angle from the heading to the goal, in degrees. It does not depend on the length
    // of the goal. A turn of 50 becomes 80, and one of 90 would become 144 and is held at 110.
    const float turn = std::atan2(Cross(forward, goal).y, Dot(forward, goal)) / DegreesToRadians;
    return Quat::About(Vec3::Up(), Clamp(turn * Farther, -Most, Most)) * forward;
}

// What an event is about.
static std::optional<Vec3> FindPrize() {
    // The first pointer with one of these names wins. With none the result is empty, and he steers
    // by the ships.
    for (const HUDPointer* const pointer : SceneObject::FindAll<HUDPointer>()) {
        const std::string& name = pointer->Object().Name;
        if (name == "Skull" || name == "Flag" || name == "CaptureZone") return pointer->_pWorldPositionToPointAt();
    }
    return {};
}

// By a hand.
static bool IsShownTrick() {
    const auto& finger = ScreenLayerTutorialFinger::_pInstance();
    return finger && finger->_pIsShowing() && finger->_pTarget() &&
           finger->_pTarget()->Object().Get<AbilityButtonActive>();
}

void Beginner::Play() {
    // Out of battle the finger must come off the sea. LetGo may be called frame after frame, since
    // it does something just once.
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
        // With no opponent found a default Vec3 takes the place of his position, so there is still
        // a course, and the distance is measured to that point.
        const Vec3 way = (nearest ? nearest->_pPosition() : Vec3()) - own->_pPosition();
        _distance = way.Length();
        const std::optional<Vec3> prize = FindPrize();
        // The guns bear when the ship lies roughly abeam: a cosine under 0.35 means between about
        // 70 and 110 degrees off the bow.
        _isInSights = _distance < 26 && std::abs(Dot(own->_pForward(), way.Normalised())) < 0.35f;
        // The clock starts anew while the guns bear or the ship is far off. Six seconds near it
        // without a shot abeam make him turn his side. A prize goes before both courses.
        if (_isInSights || _distance > 26) _chasesSince = Time::Now();
        const bool turns = Time::Now() > _chasesSince + 6;  // nobody follows in a wake for ever
        const Vec3 goal = prize   ? *prize - own->_pPosition()
                          : turns ? PutOver(Abeam(way, own->_pForward()), own->_pForward())
                                  : way;
        Steer({goal.x, goal.z});
    }
    if (Time::Now() < _nextShot) return;
    _nextShot = Time::Now() + 0.5;
    PressButtons();
}

// The view looks north.
void Beginner::Steer(Vec2 way) {
    const Vec2 begin{float(Screen::Width()) * 0.15f, float(Screen::Height()) * 0.25f};
    // The touch begins on the first call and is merely moved on later ones. Only the direction of
    // the way counts, as its length is normalised.
    if (!std::exchange(_steers, true)) Input::InjectTouch(STEERS, begin, TouchPhase::Began);
    Input::InjectTouch(STEERS, begin + way.Normalised() * (float(Screen::Height()) * 0.08f), TouchPhase::Moved);
}

void Beginner::Press(const Transform& button) {
    const Vec2 place = Extensions::GetScreenSpacePos(button);
    // Begins and ends in the same frame at the same place, with another finger than the one that
    // steers, so the ship keeps its course.
    Input::InjectTouch(FIRES, place, TouchPhase::Began);
    Input::InjectTouch(FIRES, place, TouchPhase::Ended);
}

void Beginner::PressButtons() {
    constexpr float Near = 18, InVain = 0.5f;  // metres; share of the shots that he fires where he can't hit
    const auto& hud = ScreenHUD::_pInstance();
    if (!hud) return;
    if (_isInSights || Random::Float() < InVain) Press(hud->_pTransFireButton());
    // The flag is static, so a trick once shown stays known to beginners made later in the same
    // process.
    if (IsShownTrick()) _knowsTricks = true;
    if (!_knowsTricks || _distance > Near) return;
    _usesUpper = !_usesUpper;  // one after the other
    Press(_usesUpper ? hud->_pTransAbility1Button() : hud->_pTransAbility2Button());
}

void Beginner::LetGo() {
    if (std::exchange(_steers, false)) Input::InjectTouch(STEERS, {}, TouchPhase::Ended);
}
