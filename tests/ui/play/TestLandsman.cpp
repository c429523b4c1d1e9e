/*
 * Sails to islands, goes ashore, runs a written way to a chest or prize and comes back, all by
 * touches except for the first approach. Waiting goes through Until and the loop in Fetch, which
 * call the step given to the constructor, so that step has to advance the game. SailAndFetch joins
 * the stages in their order: sail to the landing, dock, then run. At sea the steering is left to a
 * Beginner; ashore, flags remember which fingers are down, and Rest lifts them.
 */
#include "ui/play/TestLandsman.h"

#include <cstdio>

#include "Hand.h"
#include "islands/ControllerIslandHop.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/picture/Input.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ui/hud/ScreenHUD.h"
#include "ui/hud/ScreenIslandHop.h"

Landsman::Landsman(std::function<void()> step) : _step(std::move(step)) {}

ActorLogicBoat& Landsman::Ship() { return *ActorDataBoat::FindLocalPlayerBoat(); }
ActorLogicIslandHopper& Landsman::Pirate() { return *Ship()._pActorVisBoat()->_pActorHopper(); }
bool Landsman::IsAtHelm() {
    // The first test also proves that there is a local ship, which Pirate relies on, so it has to
    // stay in front. The camera is asked last, because the view may still be elsewhere when the
    // ship is ready.
    return Beginner::IsAtHelm() && Hand::IsUp<ScreenHUD>() && !Pirate()._pIsInUse() &&
           ControllerCamera::_pCurrentModType() == eCameraMods::SHIP_FOLLOW;
}
bool Landsman::IsAshore() { return Hand::IsUp<ScreenIslandHop>() && Pirate()._pInput() && Pirate()._pIsStanding(); }

bool Landsman::Until(float seconds, const std::function<bool()>& isSo) {
    // The condition is asked before the first step, so one that already holds costs no frame. It
    // may act as well as ask, as the taps in GoAshore do.
    for (const double end = Time::Now() + seconds; !isSo(); _step())
        if (Time::Now() > end) return false;
    return true;
}

// ---- at sea ----

// Where something is in the way he sails beside it for a while.
bool Landsman::SailTo(Vec3 place, float near, float seconds) {
    double stuckSince = 0, dodgesUntil = 0;
    const bool isThere = Until(seconds, [&] {
        const Vec3 way = place - Ship()._pPosition();
        if (way.Length() < near) return true;
        // Moving faster than 1.5 keeps the clock fresh. After more than a second of less he steers
        // 80 degrees beside the goal for 2.5 seconds, then for the goal again.
        if (Ship()._pSpeed() > 1.5f) stuckSince = Time::Now();
        else if (Time::Now() > stuckSince + 1) dodgesUntil = Time::Now() + 2.5;
        const Vec3 course = Quat::About(Vec3::Up(), Time::Now() < dodgesUntil ? 80 : 0) * way;
        _helmsman.Steer({course.x, course.z});
        return false;
    });
    _helmsman.LetGo();
    return isThere;
}

bool Landsman::GoAshore() {
    double nextTap = 0;  // another one, where somebody has talked into it
    return Until(5, [] { return Hand::Sees("Dock"); }) && Until(15, [&] {
               if (IsAshore()) return true;
               // The next tap waits two seconds after one that landed. A tap that missed is tried
               // again in the next frame.
               if (Time::Now() > nextTap && Hand::Tap("Dock")) nextTap = Time::Now() + 2;
               return false;
           });
}

// ---- ashore ----

bool Landsman::Fetch(const SceneObject& island, const Way& way, float seconds) {
    size_t next = 0;
    const auto hasIt = [&] { return Pirate()._pIsCelebrating() || Pirate()._pHasChest(); };
    const double end = Time::Now() + seconds;
    Vec3 before = Pirate()._pPosition(), last = before;
    double since = Time::Now();
    const auto* const hop = island.Get<ControllerIslandHop>();
    // Settled at the start, because the chest can go while he runs. An island that has none now is
    // visited for its prize, and the check for a quicker rival does not apply.
    const bool isForChest = hop && hop->_pHasTreasureChest();
    while (!hasIt() && Time::Now() < end) {
        if (isForChest && !hop->_pHasTreasureChest()) {
            std::printf("  somebody was quicker\n");
            break;
        }
        // The places are written in the island's own space, so one way serves wherever the island
        // lies and however it is turned.
        const Vec3 goal = island.transform().PointToWorld(way.places[next]);
        const Vec3 place = Pirate()._pPosition(), here = island.transform().PointToLocal(place);
        // Without input he has been taken out of play, and standing more than 2.2 below the next
        // place means that he has dropped off the way. The first place is exempt, as he may start
        // lower.
        const bool isLost = !Pirate()._pInput(),
                   isBelow = next > 0 && Pirate()._pIsStanding() && here.y < way.places[next].y - 2.2f;
        // No run covers more than 3 metres in a frame, so such a jump means that he was set down
        // elsewhere, and the way is taken up from there.
        if (Distance(place, std::exchange(last, place)) > 3 && !isLost) next = way.AfterRespawn(here);
        if (Distance(place, before) > 1) before = place, since = Time::Now();
        // Eight seconds without getting a metre away count as stuck. If he is lost he first has to
        // return to the helm and dock again; otherwise he goes on from the nearest place.
        if (isLost || isBelow || Time::Now() > since + 8) {
            std::printf("  %s before %s, at %s\n", isLost || isBelow ? "fell" : "stuck",
                        ToText(way.places[next]).c_str(), ToText(here).c_str());
            Rest();
            if (isLost && !(Until(20, &Landsman::IsAtHelm) && GoAshore())) return false;
            next = way.NearestTo(island.transform().PointToLocal(Pirate()._pPosition()));
            since = Time::Now(), before = Pirate()._pPosition();
            continue;
        }
        if (!Stride::IsThere(Pirate(), goal)) RunTowards(goal);
        else if (next + 1 < way.places.size()) ++next;
        _step();
        // Judged after the step, on the picture that belongs to the new position, and left out
        // while he has no control.
        if (Pirate()._pInput()) _view.Look(Pirate());
    }
    Rest();
    return hasIt();
}

void Landsman::RunTowards(Vec3 goal) {
    const Stride stride = Stride::Towards(Pirate(), goal);
    Push(stride.way);
    HoldJump(stride.jumps);
}

// As he sees it: up on the screen is away from the camera.
void Landsman::Push(Vec2 way) {
    const Transform& eye = *ControllerCamera::_pTransformCamera();
    // The camera's forward is laid flat, so that its tilt does not shorten the push. If it looks
    // along the way, the thumb goes straight up.
    const Vec3 over{way.x, 0, way.y}, ahead = Vec3{eye.Forward().x, 0, eye.Forward().z}.Normalised();
    const Vec2 begin{float(Screen::Width()) * 0.15f, float(Screen::Height()) * 0.25f};
    if (!std::exchange(_runs, true)) Input::InjectTouch(RUNS, begin, TouchPhase::Began);
    const Vec2 thumb = Vec2{Dot(over, eye.Right()), Dot(over, ahead)} * (float(Screen::Height()) * 0.15f);
    Input::InjectTouch(RUNS, begin + thumb, TouchPhase::Moved);
}

void Landsman::HoldJump(bool holds) {
    // A touch is sent when the wish changes, so holding over many frames stays one long press.
    if (std::exchange(_jumps, holds) == holds) return;
    if (!holds) return Input::InjectTouch(JUMPS, {}, TouchPhase::Ended);
    if (const SceneObject* const button = SceneObject::FindByName("Jump"))
        Input::InjectTouch(JUMPS, Extensions::GetScreenSpaceRect(*button->Get<RectangleTransform>()).Centre(),
                           TouchPhase::Began);
}

void Landsman::Rest() {
    HoldJump(false);
    if (std::exchange(_runs, false)) Input::InjectTouch(RUNS, {}, TouchPhase::Ended);
}

// While the camera shows a rising island, the button does nothing.
bool Landsman::GoAboard() {
    // A tap may land and have no effect, so success is judged by the helm and not by the tap.
    // After three seconds without it he tries again, four times at most.
    for (int tries = 0; tries < 4 && !IsAtHelm(); ++tries) {
        if (!Until(8, [] { return Landsman::IsAtHelm() || Hand::Tap("BackToShip"); })) return false;
        Until(3, &Landsman::IsAtHelm);
    }
    return IsAtHelm();
}

bool Landsman::SailAndFetch(const std::string& name, const SceneObject& island) {
    const auto ways = Way::ReadAll();
    // The way is a reference into the list above, which must live as long as it is used. The name
    // has to be in that list, for the result of the search is not tested.
    const Way& way = *std::ranges::find(ways, name, &Way::island);
    const Transform& landing = way.Landing(island);
    // Starts 45 metres off the landing with the bow towards it, then sails to within 5 of a point
    // 7 metres off, near enough to dock.
    Ship().Teleport(landing.PointToWorld({0, 0, 45}), -landing.Forward());
    return SailTo(landing.PointToWorld({0, 0, 7}), 5, 60) && GoAshore() && Fetch(island, way, 120);
}
