/*
 * Sets the button that leads ashore. Whether it calls is looked up each frame from the dock that
 * the player's ship can use; chest or gold, and the amount, are settled once on activation and
 * stay until the next.
 */
#include "ui/hud/HUDLandingPrize.h"

#include "engine/core/ViewExtensions.h"
#include "islands/ControllerIslandHop.h"
#include "islands/IslandData.h"
#include "islands/TriggerDockForHop.h"
#include "match/ControllerNetworkGame.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "progression/GameData.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

DESCRIBE(HUDLandingPrize, Component, _goChest, _goGold, _txtGold, _goCall, _plate, _calling, _notCalling)

bool HUDLandingPrize::LeadsToTreasure() {
    const Ref<IslandData> islands = IslandData::_pInstance();
    // Strictly nearer: at equal distances the chest is shown.
    return islands && islands->_pClosestTreasureToPlayer()._distance < islands->_pClosestChestToPlayer()._distance;
}

// A missing ship, dock or island counts as no invitation.
bool HUDLandingPrize::IsInvited() {
    const ActorLogicBoat* const ship = ActorDataBoat::FindLocalPlayerBoat();
    const TriggerDockForHop* const dock = ship ? ship->_pHoppableIslandTrig() : nullptr;
    return dock && dock->_pHoppableIsland() && dock->_pHoppableIsland()->_pInvites();
}

void HUDLandingPrize::Call(bool on) const {
    Extensions::Show(_goCall, on);
    Extensions::SetSpriteIfChanged(*_plate, on ? _calling : _notCalling);
}

void HUDLandingPrize::EachFrame() { Call(IsInvited()); }

void HUDLandingPrize::OnActivation() {
    // Done here too, so that the button doesn't wait for the first EachFrame with the look of its
    // last use.
    Call(IsInvited());
    const bool isTreasure = LeadsToTreasure();
    Extensions::Show(_goChest, !isTreasure);
    Extensions::Show(_goGold, isTreasure);
    // The amount goes by the arena at the start, not by a later one.
    const int gold = GameData::_pInstance()->GetRunnerRewards(ControllerNetworkGame::_pTrophyArenaAtStart())._pCoins;
    _txtGold->SetText("+" + LocalisationFacade::Instance().PrintWhole(gold));
}
