/*
 * Fills the prize display for first place in the ranked arena: trophies and coins as signed whole
 * numbers, and a card frame in the colour of a rarity. Show reads it all afresh from GameData at
 * each call and keeps nothing between calls.
 */
#include "ui/frontend/VictoryPrize.h"

#include "presentation/localisation/LocalisationFacade.h"
#include "progression/GameData.h"
#include "progression/eGameModes.h"

DESCRIBE(VictoryPrize, Component, _txtTrophies, _txtGold, _goCard, _imgFrame)

void VictoryPrize::Show() {
    const GameData& data = *GameData::_pInstance();
    const eArena arena = data.GetArenaForMode(eGameModes::RANKED_MODE, false);
    const RewardBaseValues values = data.GetBRRewardsForPosition(0, arena);
    _txtTrophies->SetText("+" + LocalisationFacade::Instance().PrintWhole(values._pTrophies));
    _txtGold->SetText("+" + LocalisationFacade::Instance().PrintWhole(values._pCoins));

    // Hidden first, so that the card stays away when no chance in the loop passes. The first card
    // that exists and can still be won decides the frame, and later ones are not looked at.
    _goCard->SetActive(false);
    for (const LoadoutRewardChance& chance : data.GetBrFsRewardChancesForArena(arena)) {
        const Ref<LoadoutObject> card = data.GetLoadoutObjectDataByInternalId(chance._pInternalId);
        if (!card || !card->_pCanBeWon()) continue;
        _imgFrame->SetSprite(data.GetCardFrame(card->_pRarity()));
        _goCard->SetActive(true);
        break;
    }
}
