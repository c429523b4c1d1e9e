/*
 * Leads the player through reward chests: a closed chest, its rewards as cloned tiles, then a
 * button to the next chest or, after the last, to the collected loot. ShowRewards swaps the chest
 * for the tiles, and OnBtnNextClicked clears them again and asks ControllerOpenRewardChest for the
 * next one. That controller holds the number of chests left, from which the label and the button
 * are rewritten. ShowCollectText sets the opacity that Tick fades the background towards.
 */
#include "ui/frontend/ScreenRewardChestOpen.h"

#include "presentation/screens/ScreenFacade.h"
#include "presentation/screens/ScreenHelper.h"
#include "progression/GameData.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/Time.h"
#include "ui/frontend/ControllerOpenRewardChest.h"
#include "ui/frontend/ScreenLootCollected.h"

DESCRIBE(ScreenRewardChestOpen, ScreenBaseProject<ScreenRewardChestOpen>, _goOpenBtnTxt, _goCollectTxt, _cvsGrpBg,
         _rewardTemplateObject, _goTreasureChest, _txtRemainingChests, _txtNextButton, _anims, OnBtnNextClicked)

using Chests = ControllerOpenRewardChest;

void ScreenRewardChestOpen::OnShowScreen() {
    ScreenBaseProject::OnShowScreen();
    if (!_anims) _anims = Object().Get<StateMachine>();
    if (_anims) _anims->SetTrigger(GlobalDefines::ANIMTRIG_SHOW);
    ShowOpenText(false);
    ShowCollectText(false);
    if (_cvsGrpBg) _cvsGrpBg->SetAlpha(0);
    ClearRewards();
    // The chest on view is still closed but already out of the controller's count. With 2 left,
    // the label says 3 and the button "Next (2)"; ShowRewards then lowers the label to 2.
    SetRemainingChests(Chests::_pChestsLeftToOpen() + 1);
    SetButtonText();
    _goTreasureChest->SetActive(true);
}

void ScreenRewardChestOpen::Tick() {
    ScreenBaseProject::Tick();
    // Two units of opacity a second, so a full fade takes half a second at any frame rate.
    if (_cvsGrpBg) _cvsGrpBg->SetAlpha(MoveTowards(_cvsGrpBg->Alpha(), _desiredAlphaBg, 2 * Time::Delta()));
}

void ScreenRewardChestOpen::ShowOpenText(bool show) {
    if (_goOpenBtnTxt) _goOpenBtnTxt->SetActive(show);
}
void ScreenRewardChestOpen::ShowCollectText(bool show) {
    if (_goCollectTxt) _goCollectTxt->SetActive(show);
    _desiredAlphaBg = show ? 1 : 0;
}

void ScreenRewardChestOpen::SetRemainingChests(int count) {
    _txtRemainingChests->SetText(REMAINING_CHESTS + ToText(count));
}
void ScreenRewardChestOpen::SetButtonText() {
    const int left = Chests::_pChestsLeftToOpen();
    _txtNextButton->SetText(left == 0 ? "View Plunder" : Format("{0} ({1})", BTN_NEXT, left));
}

void ScreenRewardChestOpen::ShowRewards(const std::vector<Reward>& rewards) {
    if (!_rewardTemplateObject) return;
    _goTreasureChest->SetActive(false);
    SetRemainingChests(Chests::_pChestsLeftToOpen());
    for (const Reward& reward : rewards) {
        RewardUI& tile = *Clone(_rewardTemplateObject, _rewardTemplateObject->Object().Parent());
        // Filled before it is switched on, so that the template's own contents do not show.
        tile.SetRewardData(reward);
        tile.Object().SetActive(true);
        _rewards.push_back(tile);
    }
    // Not before: the tap that opens a chest must not lead on.
    ShowCollectText(true);
}

void ScreenRewardChestOpen::ClearRewards() {
    for (const Ref<RewardUI>& tile : _rewards)
        if (tile) Destroy(tile->Object());
    _rewards.clear();
}

void ScreenRewardChestOpen::OnBtnNextClicked() {
    const Ref<Chests> chests = Chests::_pInstance();
    if (!chests) return;
    if (Chests::MoreChestsToOpen()) {
        // Read before ShowNextChest, so that the label still counts the chest about to appear; the
        // button text is read after it and counts those behind.
        SetRemainingChests(Chests::_pChestsLeftToOpen());
        _goTreasureChest->SetActive(true);
        ClearRewards();
        ShowCollectText(false);
        chests->ShowNextChest();
        SetButtonText();
        return;
    }
    ShowCollectText(false);
    const Ref<ScreenLootCollected>& loot = ScreenLootCollected::_pInstance();
    loot->SetUp(chests->_pOpenedRewards(),
                [] { ScreenHelper::ShowLoadingScreenAndLoadScene(GameData::_pInstance()->GetTitleSceneToLoad()); });
    Facades<ScreenFacade>::Instance()->ShowScreen(loot);
}
