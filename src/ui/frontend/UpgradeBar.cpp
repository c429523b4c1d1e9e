/*
 * Shows the way to the next level in two stages, first the shards, then the gold. Show() picks the
 * stage and its two numbers, and ShowWay() turns them into text, icon, colour and fill.
 */
#include "ui/frontend/UpgradeBar.h"

#include "presentation/localisation/LocalisationFacade.h"
#include "progression/ControllerInventory.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/GameData.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(UpgradeBar, Component, _bar, _imgFilled, _imgShard, _imgCoin, _txtAmount, _colourShards, _colourGold,
         _colourReady)

void UpgradeBar::Show(const std::string& internalId) {
    const ControllerPlayerProfile& profile = *ControllerPlayerProfile::_pInstance();
    const GameData& data = *GameData::_pInstance();
    const int level = profile.GetLoadoutObjectLevel(internalId);
    if (profile.HasShardsToUpgrade(internalId))
        ShowWay(ControllerInventory::_pCurrencySoft(), data.GetCostToUpgradePowerLevel(level), true);
    else ShowWay(profile.GetLoadoutObjectShards(internalId), data.GetShardsRequiredToUpgradePowerLevel(level), false);
}

void UpgradeBar::ShowWay(double reached, double wanted, bool isGold) const {
    const auto& texts = LocalisationFacade::Instance();
    // Only the gold stage can be ready; the text then drops the pair of numbers and gives the
    // price alone.
    const bool isReady = isGold && reached >= wanted;
    // Rounded down so that the text doesn't run ahead: 99.7 of 100 reads as 99.
    _txtAmount->SetText(isReady ? texts.PrintWhole(wanted)
                                : Format(texts.GetString("TEXT_NUMBER_ORDERED"), texts.PrintWhole(std::floor(reached)),
                                         texts.PrintWhole(wanted)));
    _imgShard->Object().SetActive(!isGold);
    _imgCoin->Object().SetActive(isGold);
    _imgFilled->SetColour(isReady ? _colourReady : isGold ? _colourGold : _colourShards);
    // 150 of 200 fills 0.75, and 250 of 200 is held at 1. A wanted amount of 0 gives an empty bar
    // instead of a division by zero.
    _bar->SetValue(wanted > 0 ? Clamp01(float(reached / wanted)) : 0);
}
