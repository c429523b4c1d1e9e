// What the player has won.
#pragma once

#include "presentation/localisation/TovakUILocalize.h"
#include "presentation/screens/ScreenBaseProject.h"
#include "runtime/interface/Button.h"
#include "ui/frontend/RewardUI.h"

// The tiles land one after another; new ships and crew are presented first, and then take their places.
class ScreenLootCollected : public ScreenBaseProject<ScreenLootCollected> {
    DESCRIBED(ScreenLootCollected)
public:
    static constexpr float TITLE_HIDDEN_Y = 500, BUTTON_HIDDEN_Y = -600;
    static constexpr float REWARD_ANIM_STAGGER = 0.2f;  // seconds
    static constexpr float UNLOCK_DISTANCE = 700;       // between new ships and crew, where they fit

    // Before it is shown.
    void SetUp(const std::vector<Reward>& rewards, Callback<void()> onContinue);
    // What can be added up is; new ships and crew come last.
    static std::vector<Reward> GetProcessedRewardsList(const std::vector<Reward>& rewards);
    void AnimateIn(float delay);
    void AnimateOut();                                                      // and continues
    void OnBtnContinueClicked() { std::exchange(_OnContinue, nullptr)(); }  // a second tap does nothing
    Transform& _pTransBtnContinue() const { return _btnContinue->transform(); }
    static std::vector<Reward> GetTestRewardData();  // made up, for developers

protected:
    void OnShowScreen() override;
    void OnExitScreen() override;
    void OnScreenExitComplete() override;
    void OnDeviceBackButtonPressed(bool& isHandled) override { isHandled = true; }

private:
    using Tiles = std::vector<Ref<RewardUI>>;
    void ClearTiles();
    bool IsLossAlone() const;  // trophies, and nothing won
    Routine Present(float delay);
    void ShowUnlockTitle(size_t count);
    Vec2 PlaceOfUnlock(size_t index, size_t count) const;  // pixels
    float SizeOfUnlocks(size_t count) const;               // 1 where they fit
    void DropCoin();
    void ShowContinueButton();

    // Authored.
    Ref<Transform> _transTitle;
    Ref<TovakUILocalize> _title;
    Ref<RewardUI> _rewardUITemplate;
    Ref<Transform> _rewardsContainer;
    Ref<Button> _btnContinue;
    Ref<CanvasGroup> _cgNewUnlocks;
    Ref<Transform> _transNewItemsTitle, _transNewItemsRewardsCentre;
    Ref<Label> _txtCardText;
    Ref<ParticleSystem> _pfxFinalLootFx, _pfxLootBounce;

    Tiles _rewards;
    Callback<void()> _OnContinue;
    RoutineHandle _presentation;
};
