/*
 * Turns key presses into calls on the camera, the match and the local player's ship. Camera and
 * match each have their own check for being there, and the ship is looked up only in a frame in
 * which one of its two keys goes down.
 */
#include "debug/DeveloperKeys.h"

#include "actors/eDamageType.h"
#include "match/ControllerNetworkGame.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/picture/Input.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

DESCRIBE(DeveloperKeys, Component)

void DeveloperKeys::ShowNextCamera() {
    using enum eCameraMods;
    constexpr eCameraMods Cameras[] = {PAN,
                                       SHIP_FOLLOW,
                                       ISLAND_HOPPER_FOLLOW_V1,
                                       ISLAND_HOPPER_FOLLOW_V2,
                                       SWOOP_TO_TARGET,
                                       CANNON_AIMING,
                                       FLYING_FOLLOW,
                                       SPECTATE,
                                       LOOK_SWOOP_PAN,
                                       ISLAND_RAISE};
    ControllerCamera::SwitchToMod(Cameras[_nextCamera]);
    // After the last of the ten cameras comes the first again.
    _nextCamera = (_nextCamera + 1) % std::size(Cameras);
}

void DeveloperKeys::EachFrame() {
    if (Input::KeyPressed(Key::C) && ControllerCamera::_pExists()) ShowNextCamera();
    if (const Ref<ControllerNetworkGame>& match = ControllerNetworkGame::_pInstance()) {
        if (Input::KeyPressed(Key::G)) match->SimulateEnding();
        if (Input::KeyPressed(Key::H)) match->DebugHazard();
    }
    const bool sinks = Input::KeyPressed(Key::P), loads = Input::KeyPressed(Key::Y);
    ActorLogicBoat* const ship = sinks || loads ? ActorDataBoat::FindLocalPlayerBoat() : nullptr;
    if (!ship || ship->_pIsDead()) return;
    if (loads) ship->PickupDummyChests(1);
    // Deals as much damage as the ship has health left. An immune ship is left alone, though it
    // can still be loaded.
    if (sinks && !ship->_pIsImmuneToDamage())
        ship->TakeDamage(ship->_pHealth(), ship->_pTargetPos(), Vec3::Up(), -1, false, int(eDamageTypeCore::DEFAULT));
}
