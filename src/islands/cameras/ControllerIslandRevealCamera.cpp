/*
 * Turns the view to an island and later gives it back, both after a wait. Requests to play and
 * stop merely set flags; EachFrame counts the shared _time and acts once the wait is over. Between
 * the turn and the request to stop both flags are off, so nothing is counted and the view rests on
 * the island. What the player saw is kept in _seen at the turn, and GiveBack chooses between
 * pirate and ship by it and by where he is by then.
 */
#include "islands/cameras/ControllerIslandRevealCamera.h"

#include "actors/MatchDisplay.h"
#include "islands/CannonHopperSpawner.h"
#include "islands/cameras/CamModIslandHop.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "islands/hopper/ActorVisualIslandHopper.h"
#include "presentation/camera/CamModReveal.h"
#include "presentation/camera/ControllerCamera.h"
#include "presentation/camera/DirectCameraMod.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/SeaMatch.h"

DESCRIBE(ControllerIslandRevealCamera, Component, _cameraController, _islandTarget, _startWaitTime, _endWaitTime)

// ---- asked for ----

void ControllerIslandRevealCamera::PlayCamera() {
    // A second request during the wait does not begin the wait again.
    if (_doStartCamera) return;
    MatchDisplay::Get()->ShowOnlyBanners(true);
    // Asked for again before the view went back, it keeps _seen: the camera may still show the
    // island, and WhatIsSeen then has nothing else to go by.
    if (!std::exchange(_isPlayingCamera, true)) _seen = eSeen::OTHER;
    _doStartCamera = true;
    _doStopCamera = false;
    _time = 0;
}

void ControllerIslandRevealCamera::StopCamera() {
    _doStartCamera = false;
    // _time runs on. Stopped 0.6 seconds into a first wait of 1, the turn is dropped, and the end
    // comes when the same count has passed 3.
    _doStopCamera = true;
}

void ControllerIslandRevealCamera::StopCameraImmediate() {
    // The flags and the player's view stay as they are; the way back still needs StopCamera.
    if (_cameraController) _cameraController->Object().SetActive(false);
}

// ---- each frame ----

void ControllerIslandRevealCamera::EachFrame() {
    if (!_isPlayingCamera || !(_doStartCamera || _doStopCamera)) return;
    if ((_time += Time::Delta()) <= (_doStartCamera ? _startWaitTime : _endWaitTime)) return;
    _time = 0;
    if (std::exchange(_doStartCamera, false)) return TurnToIsland();
    _doStopCamera = _isPlayingCamera = false;
    if (ControllerCamera::_pCurrentMod() && SeaMatch::_pGamePlayActive()) GiveBack();
    // Also when no view could be given back, or the banners would stay alone on the screen.
    MatchDisplay::Get()->ShowOnlyBanners(false);
}

ControllerIslandRevealCamera::eSeen ControllerIslandRevealCamera::WhatIsSeen() const {
    // The camera may not have left the ship yet.
    if (CannonHopperSpawner::_isPlayerUsingSpawner) return eSeen::FLIGHT;
    const Ref<ActorLogicBoat> ship = ActorDataBoat::FindLocalPlayerBoat();
    const ActorLogicIslandHopper* const pirate =
        ship && ship->_pActorVisBoat() ? ship->_pActorVisBoat()->_pActorHopper() : nullptr;
    if (pirate && pirate->_pActorVisIslandHopper() && pirate->_pActorVisIslandHopper()->_isFlying())
        return eSeen::FLIGHT;
    switch (ControllerCamera::_pCurrentModType()) {
        case eCameraMods::SWOOP_TO_TARGET:
        case eCameraMods::CANNON_AIMING:
        case eCameraMods::FLYING_FOLLOW: return eSeen::FLIGHT;
        case eCameraMods::SHIP_FOLLOW:
        case eCameraMods::PAN: return eSeen::SHIP;
        case eCameraMods::ISLAND_HOPPER_FOLLOW_V1:
        case eCameraMods::ISLAND_HOPPER_FOLLOW_V2: return eSeen::PIRATE;
        case eCameraMods::LOOK_SWOOP_PAN:
        case eCameraMods::LOOK_AT_FROM_TARGET: return _seen;  // it is still turned to the island
        default: return eSeen::OTHER;
    }
}

void ControllerIslandRevealCamera::TurnToIsland() {
    if (!ControllerCamera::_pCurrentMod()) return;
    // Asked before the switch, since the answer comes from the current mod.
    _seen = WhatIsSeen();
    if (_seen == eSeen::OTHER) return;
    ControllerCamera::SwitchToMod(_seen == eSeen::PIRATE ? eCameraMods::LOOK_AT_FROM_TARGET
                                                         : eCameraMods::LOOK_SWOOP_PAN);
    const Ref<CamModBase> view = ControllerCamera::_pCurrentMod();
    if (const auto film = view.As<CamModLookSwoopPan>()) film->_pTarget(_islandTarget);
    if (const auto beside = view.As<CamModLookAtFromTarget>()) beside->_pTarget(_islandTarget);
}

// The player's pirate may have gone ashore or aboard meanwhile; a sunk player watches the others.
void ControllerIslandRevealCamera::GiveBack() const {
    const eCameraMods now = ControllerCamera::_pCurrentModType();
    if (_seen == eSeen::OTHER || now == eCameraMods::SPECTATE) return;
    const Ref<ActorLogicBoat> ship = ActorDataBoat::FindLocalPlayerBoat();
    const ActorVisualBoat* const visual = ship ? ship->_pActorVisBoat() : nullptr;
    const bool isAshore = visual && visual->_pHopperIsActive();
    // After SHIP he gets the pirate only if another view has taken over and the pirate is ashore;
    // while the film still runs, it is the ship again. After PIRATE the view beside him is enough,
    // even if he is no longer active. After FLIGHT it counts only whether he is ashore.
    const bool showsPirate = _seen == eSeen::SHIP     ? now != eCameraMods::LOOK_SWOOP_PAN && isAshore
                             : _seen == eSeen::PIRATE ? now == eCameraMods::LOOK_AT_FROM_TARGET || isAshore
                                                      : isAshore;
    const ActorLogicIslandHopper* const pirate = showsPirate && visual ? visual->_pActorHopper() : nullptr;
    if (pirate) ControllerCamera::Show(pirate->transform(), IslandCameras::Following(), true);
    else ControllerCamera::Show(ship ? Ref<Transform>(ship->transform()) : nullptr, eCameraMods::SHIP_FOLLOW, true);
}
