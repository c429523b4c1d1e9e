// On which chests are opened, one after another.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"
#include "runtime/animation/StateMachine.h"
#include "ui/frontend/RewardUI.h"

// ControllerOpenRewardChest tells it when a chest can be opened, and what was in it.
class ScreenRewardChestOpen : public ScreenBaseProject<ScreenRewardChestOpen> {
    DESCRIBED(ScreenRewardChestOpen)
public:
    static constexpr const char *REMAINING_CHESTS = "Remaining chests to open: ", *BTN_NEXT = "Next";

    void ShowOpenText(bool show);
    void ShowCollectText(bool show);  // with the way on, before a darker background
    void ShowRewards(const std::vector<Reward>& rewards);
    void ClearRewards();
    void OnBtnNextClicked();  // to the next chest, after the last to all that was won

protected:
    void OnShowScreen() override;
    void Tick() override;

private:
    void SetRemainingChests(int count);
    void SetButtonText();

    // Authored; the first three are optional.
    Ref<SceneObject> _goOpenBtnTxt, _goCollectTxt;
    Ref<CanvasGroup> _cvsGrpBg;
    Ref<RewardUI> _rewardTemplateObject;  // switched off; the tiles stand beside it
    Ref<SceneObject> _goTreasureChest;
    Ref<Label> _txtRemainingChests, _txtNextButton;
    Ref<StateMachine> _anims;  // that of the object when none

    float _desiredAlphaBg = 0;
    std::vector<Ref<RewardUI>> _rewards;
};
