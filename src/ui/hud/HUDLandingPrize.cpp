#include "ui/hud/HUDLandingPrize.h"

#include "engine/core/ViewExtensions.h"
#include "islands/IslandData.h"
#include "match/ControllerNetworkGame.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "progression/GameData.h"

DESCRIBE(HUDLandingPrize, Component, _goChest, _goGold, _txtGold)

bool HUDLandingPrize::LeadsToTreasure() {
    const Ref<IslandData> islands = IslandData::_pInstance();
    return islands && islands->_pClosestTreasureToPlayer()._distance < islands->_pClosestChestToPlayer()._distance;
}

void HUDLandingPrize::OnActivation() {
    const bool isTreasure = LeadsToTreasure();
    Extensions::Show(_goChest, !isTreasure);
    Extensions::Show(_goGold, isTreasure);
    const int gold = GameData::_pInstance()->GetRunnerRewards(ControllerNetworkGame::_pTrophyArenaAtStart())._pCoins;
    _txtGold->SetText("+" + LocalisationFacade::Instance().PrintWhole(gold));
}
