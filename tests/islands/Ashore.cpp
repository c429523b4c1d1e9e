/*
 * Takes the game from its title into a battle and puts the player's pirate on an island cloned
 * beside his ship. Begin clears the spot, fills the three references and ends in Land, which
 * relies on all of them and can be called again without a new battle. Each wait has a time limit,
 * and running out of it shows as false.
 */
#include "Ashore.h"

#include "Hand.h"
#include "ai/AvoidableIsland.h"
#include "islands/ControllerIslandHop.h"
#include "match/ControllerNetworkGame.h"
#include "match/FreeSailTreasureIsland.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ui/hud/ScreenHUD.h"
#include "ui/hud/ScreenIslandHop.h"

bool Ashore::Begin(const std::string& place) {
    if (!Hand::GoHome() || !Hand::Tap("Battle")) return false;
    if (!Hand::Wait(60, [] { return ControllerNetworkGame::_pGamePlayActive() && Hand::IsUp<ScreenHUD>(); }))
        return false;
    if (const auto& treasure = ControllerNetworkGame::_pInstance()->_pTreasureIsland()) Destroy(treasure->Object());
    constexpr Vec3 Place{70, 0, 45};
    for (const auto* other : SceneObject::FindAll<AvoidableIsland>())
        if (Distance(other->transform().Position(), Place) < 45) Destroy(other->Object());
    ship = ActorDataBoat::FindLocalPlayerBoat();
    island = Clone(Resources::Load<SceneObject>(place), Place, Quat());
    // The ship lies about 27 from the middle of the island, as the root of 8² + 26² is 27.2.
    ship->Teleport(Place + Vec3{-8, 0, -26}, Vec3::Forward());
    hopper = ship->_pActorVisBoat()->_pActorHopper();
    return Land();
}

bool Ashore::Land() {
    hopper->_pControllerIsland(island->Get<ControllerIslandHop>());
    ScreenIslandHop::_pInstance()->_pActorLocal(hopper);
    hopper->DeployHopper(ship->_pActorVisBoat()->_pTargetTrans(), island->transform().Position() + Vec3::Up());
    ship->_pActorDataBoat()->SetFlagBoat(eBoatFlags::HOPPER_ACTIVE | eBoatFlags::DOCKED_WITH_ISLAND, true);
    return Hand::Wait(20, [this] { return hopper->_pIsStanding() && Hand::IsUp<ScreenIslandHop>(); });
}
