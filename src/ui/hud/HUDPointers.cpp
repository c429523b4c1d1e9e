/*
 * Switches each pointer on or off from the state of the match and the ship. Begin sets the start,
 * Follow then refreshes it every frame; the pointers find their targets themselves.
 */
#include "ui/hud/HUDPointers.h"

#include "engine/core/ViewExtensions.h"
#include "match/ControllerNetworkGame.h"
#include "match/FreeSailTreasureIsland.h"
#include "ships/ActorLogicBoat.h"

DESCRIBE(HUDPointers, Component, _island, _shop, _skull, _flag, _captureZone)

using Extensions::Show;

void HUDPointers::Begin(bool isPlaying) {
    Show(_island, false);
    Show(_shop, false);
    PointToObjective(nullptr, isPlaying);
}

void HUDPointers::Follow(const Ref<ActorLogicBoat>& ship) {
    if (ship) Show(_shop, ship->_pNumChests() > 0);
    // Without an island the pointer stays as Begin or ShowIsland left it.
    if (const auto& island = ControllerNetworkGame::_pInstance()->_pTreasureIsland()) ShowIsland(island->_pHasRisen());
    PointToObjective(ship, true);
}

void HUDPointers::PointToObjective(const Ref<ActorLogicBoat>& ship, bool isPlaying) const {
    // NONE matches no case below, so all three go out when nobody plays.
    const eObjective objective = isPlaying ? SeaMatch::_pObjective() : eObjective::NONE;
    Show(_skull, objective == eObjective::SKULL && !(ship && ship->_pHasFlag()));
    Show(_flag, objective == eObjective::FLAGS);
    Show(_captureZone, objective == eObjective::CAPTURE_ZONES);
}

void HUDPointers::ShowIsland(bool on) { Show(_island, on); }
