/*
 * Presents won or lost rewards as tiles that come in one after another, with newly unlocked items
 * shown large before they join the rest. SetUp makes the tiles and has to run before the screen is
 * shown, because the routine started then walks through them. That routine, kept in _presentation,
 * ends by bringing in the continue button. AnimateOut sends everything away and then goes on. The
 * tiles live until the exit is complete or another SetUp replaces them.
 */
#include "ui/frontend/ScreenLootCollected.h"

#include "engine/core/Extensions.h"
#include "engine/core/ViewExtensions.h"
#include "presentation/audio/SoundFacade.h"
#include "progression/GameData.h"
#include "runtime/animation/Tween.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Input.h"

DESCRIBE(ScreenLootCollected, ScreenBaseProject<ScreenLootCollected>, _transTitle, _title, _rewardUITemplate,
         _rewardsContainer, _btnContinue, _cgNewUnlocks, _transNewItemsTitle, _transNewItemsRewardsCentre, _txtCardText,
         _pfxFinalLootFx, _pfxLootBounce, AnimateOut, OnBtnContinueClicked)

// ---- the tiles ----

std::vector<Reward> ScreenLootCollected::GetProcessedRewardsList(const std::vector<Reward>& rewards) {
    std::vector<Reward> combined = Reward::CombineRewards(rewards, false);
    // Whole ships and crew go to the end, and both groups keep their order: crew, trophy, gold,
    // ship becomes trophy, gold, crew, ship.
    std::ranges::stable_partition(combined, [](const Reward& reward) {
        return reward._type != eRewardType::SHIP && reward._type != eRewardType::CREW;
    });
    return combined;
}

void ScreenLootCollected::SetUp(const std::vector<Reward>& rewards, Callback<void()> onContinue) {
    if (!_rewardUITemplate) return;
    _OnContinue = std::move(onContinue);
    // The routine has to stop first, since it would go on to animate tiles that are destroyed
    // next.
    Stop(_presentation);
    ClearTiles();
    for (const Reward& reward : GetProcessedRewardsList(rewards)) {
        RewardUI& tile = *Clone(_rewardUITemplate, &_rewardsContainer->Object());
        tile.SetRewardData(reward);
        tile.PrepareToAnimateIn();
        _rewards.push_back(tile);
    }
    // Needs the finished tiles, because IsLossAlone looks at them.
    _title->key = IsLossAlone() ? "SCREEN_REWARD_LIST.LOSSES" : "SCREEN_REWARD_LIST.TITLE";
    _title->AssignTextFromKey();
}

// A single tile of -5 trophies counts; with gold beside it, or with no tiles, it does not.
bool ScreenLootCollected::IsLossAlone() const { return _rewards.size() == 1 && _rewards[0]->_pRewardData()._value < 0; }

void ScreenLootCollected::ClearTiles() {
    // The list is emptied before the first tile is destroyed, so the member never holds destroyed
    // ones.
    for (const Ref<RewardUI>& tile : std::exchange(_rewards, {}))
        if (tile) Destroy(tile->Object());
}

// ---- how they are presented ----

void ScreenLootCollected::OnShowScreen() {
    ScreenBaseProject::OnShowScreen();
    // Over the tiles that swell.
    _transNewItemsTitle->Object().GetAbove<Canvas>()->SetSortingOrder(int(eScreenDepth::COMMON_BUTTONS));
    AnimateIn(0.5f);
    SoundFacade::PlayMusic("MUSIC_PIRATE_THEME_8S", 0, false, false);
}

void ScreenLootCollected::AnimateIn(float delay) {
    Stop(_presentation);
    _presentation = Start(Present(delay));
}

// Puts title and button out of sight, then waits between the steps. The button cannot be pressed
// until the end, so the presentation runs through before one can go on.
Routine ScreenLootCollected::Present(float delay) {
    Extensions::SetLocalY(*_transTitle, TITLE_HIDDEN_Y);
    Extensions::SetLocalY(*_transNewItemsTitle, TITLE_HIDDEN_Y);
    Extensions::SetLocalY(_pTransBtnContinue(), BUTTON_HIDDEN_Y);
    _btnContinue->SetInteractable(false);
    _cgNewUnlocks->Object().SetActive(false);
    // Trophies lost and nothing won is no reason to celebrate.
    const bool isQuiet = IsLossAlone();
    co_await Seconds(delay);
    Tweens::MoveLocalY(_transTitle, 0, 0.3f).Ease(Ease::OutBack);
    co_await Seconds(0.25f);

    Tiles unlocks;
    // Walks through a copy, as the list may change while the routine waits.
    for (const Ref<RewardUI>& tile : Tiles(_rewards)) {
        // A new unlock is held back but still takes its turn, leaving a gap in the rhythm that
        // only the coin fills.
        if (tile->IsNewUnlock()) unlocks.push_back(tile);
        else tile->AnimateIn(0);
        // Waiting in two halves lets the coin fall midway between two tiles.
        co_await Seconds(REWARD_ANIM_STAGGER / 2);
        if (!isQuiet) DropCoin();
        co_await Seconds(REWARD_ANIM_STAGGER / 2);
    }
    if (unlocks.empty()) co_await Seconds(0.5f);
    else {
        ShowUnlockTitle(unlocks.size());
        co_await Seconds(0.5f);
        for (size_t i = 0; i < unlocks.size(); ++i) {
            unlocks[i]->AnimateIn_NewItemUnlocked(PlaceOfUnlock(i, unlocks.size()), SizeOfUnlocks(unlocks.size()));
            co_await Seconds(0.2f);
        }
        co_await Seconds(1);
        Tweens::Fade(_cgNewUnlocks, 0, 0.2f);
        // The enlarged tiles shrink into their places among the others while the title over them
        // fades.
        for (const Ref<RewardUI>& tile : unlocks) tile->MoveToNormalPosAndScale(0.2f);
        co_await Seconds(0.1f);
        DropCoin();
        co_await Seconds(0.5f);
    }
    ShowContinueButton();
    if (isQuiet) co_return;
    _pfxFinalLootFx->Play();
    SoundFacade::PlayLoopingSFX("GAME_AMBIENCE_LOOT");
}

void ScreenLootCollected::ShowUnlockTitle(size_t count) {
    _txtCardText->SetText(
        Localise(count > 1 ? "SCREEN_REWARD_LIST.NEW_ITEMS_UNLOCKED_PLURAL" : "SCREEN_REWARD_LIST.NEW_ITEMS_UNLOCKED"));
    _cgNewUnlocks->SetAlpha(0);
    _cgNewUnlocks->Object().SetActive(true);
    Tweens::Fade(_cgNewUnlocks, 1, 0.2f);
    PlayGuiSound(eGuiSounds::GUI_UNLOCK);
    Tweens::MoveLocalY(_transNewItemsTitle, 0, 0.3f).Ease(Ease::OutBack);
}

Vec2 ScreenLootCollected::PlaceOfUnlock(size_t index, size_t count) const {
    // Spreads them evenly around the centre: 2 stand at -0.5 and 0.5, 3 at -1, 0 and 1, in units
    // of the scaled distance.
    const float fromCentre = (1 - float(count)) / 2 + float(index);
    return Extensions::LocalUIToScreenSpace(*_transNewItemsRewardsCentre,
                                            {fromCentre * UNLOCK_DISTANCE * SizeOfUnlocks(count), 0});
}

// Some treasures of the free sea bring more than there is room for side by side.
float ScreenLootCollected::SizeOfUnlocks(size_t count) const {
    const float room = Object().Get<RectangleTransform>()->GetRect().width;
    // If the distance were 500 and the room 1800, 4 items would get 1800 / 2000 = 0.9, while 3
    // would need only 1500 and stay at 1. They are never enlarged.
    return std::min(room / (UNLOCK_DISTANCE * float(count)), 1.f);
}

void ScreenLootCollected::DropCoin() {
    _pfxLootBounce->Play();
    SoundFacade::PlayOneShotSFX("GAME_COIN_DROP");
}

void ScreenLootCollected::ShowContinueButton() {
    // The button reacts only once it has arrived. The callback holds the button itself and tests
    // it, since it may be gone by then.
    Tweens::MoveLocalY(_btnContinue, 0, 0.3f).Ease(Ease::OutBack).OnEnd([button = _btnContinue] {
        if (button) button->SetInteractable(true);
    });
}

void ScreenLootCollected::AnimateOut() {
    // A second tap during the animation would start all this again.
    _btnContinue->SetInteractable(false);
    Tweens::MoveLocalY(_transTitle, TITLE_HIDDEN_Y, 0.3f).Ease(Ease::InBack);
    for (size_t i = 0; i < _rewards.size(); ++i) _rewards[i]->AnimateOut(0.05f * float(i), nullptr);
    Tweens::MoveLocalY(_btnContinue, BUTTON_HIDDEN_Y, 0.3f).Ease(Ease::InBack);
    // The wait is fixed, whatever the number of tiles; title and button need 0.3 seconds of it,
    // and tile 5 starts after 0.25.
    Extensions::DoWithDelay(*this, 0.75f, [this] {
        EndFlow();
        OnBtnContinueClicked();
    });
}

void ScreenLootCollected::OnExitScreen() {
    _pfxLootBounce->Stop();
    _pfxFinalLootFx->Stop();
    // Ends the loop that Present started; it would otherwise play on after the screen.
    SoundFacade::StopAllLoopingAudioByGroupName("GAME_AMBIENCE_LOOT");
    ScreenBaseProject::OnExitScreen();
}

void ScreenLootCollected::OnScreenExitComplete() {
    // Not before this point, so that the tiles stay visible while the screen leaves.
    ClearTiles();
    ScreenBaseProject::OnScreenExitComplete();
}

std::vector<Reward> ScreenLootCollected::GetTestRewardData() {
    using enum eRewardType;
    // Has repeated rewards to combine, and a crew member and a ship ahead of ordinary ones, which
    // GetProcessedRewardsList has to move to the end.
    return {
        {CREW, 1, 1, 0, "Crew03_OlMcGuffin"},
        {TROPHY, 3},
        {CURRENCY_SOFT_GOLD, 1000},
        {TROPHY, 4},
        {CURRENCY_SOFT_GOLD, 1},
        {CREW_SHARD, 1, 1, 0, "Crew01_FinnOFish"},
        {CREW_SHARD, 1, 1, 0, "Crew01_FinnOFish"},
        {SHIP, 1, 1, 0, "Ship01_Huntmaster"},
        {CREW_SHARD, 2, 1, 0, "Crew02_Splinters"},
        {CREW_SHARD, 2, 1, 0, "Crew02_Splinters"},
        {SHIP_SHARD, 3, 1, 0, "Ship00_DeadReconing"},
        {SHIP_SHARD, 3},
        {SHIP_SHARD, 3},
    };
}
