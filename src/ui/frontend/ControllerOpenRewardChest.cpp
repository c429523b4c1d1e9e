/*
 * Leads the player through a queue of chests in a scene of its own. RequestChestOpen fills the
 * static queue and loads the scene, where OnCreation takes the first chest and the next EachFrame
 * starts the show. From then on MakeReadyToOpen allows a press, EachFrame answers it with the
 * rewards, and ShowNextChest goes on or leaves.
 */
#include "ui/frontend/ControllerOpenRewardChest.h"

#include "presentation/screens/ScreenFacade.h"
#include "presentation/screens/ScreenHelper.h"
#include "progression/GameData.h"
#include "runtime/picture/Input.h"
#include "ui/frontend/ScreenRewardChestOpen.h"

DESCRIBE(ControllerOpenRewardChest, Component, _goEnvironment, OnCamIntroComplete, SetupChestToShow, AnimTrigShowChest)

namespace {

constexpr const char* NAME_SCREEN_REWARD_CHEST_OPEN = "ScreenOpenRewardChest";

const std::string DEBUG_LOG_PREFIX = "ControllerOpenRewardChest - ";

}  // namespace

void ControllerOpenRewardChest::RequestChestOpen(const std::vector<RewardChest>& rewardsToOpen) {
    Log::Info(DEBUG_LOG_PREFIX + "Request to start gacha open procesure ");
    // Refused before anything is queued, so the new chests are not kept for later.
    if (_pActive()) return Log::Warning(DEBUG_LOG_PREFIX + "another open is already running, wait for that to finish.");
    SetChestsToOpen(rewardsToOpen);
    ScreenHelper::ShowLoadingScreenAndLoadScene("OpenRewardChest");
}
void ControllerOpenRewardChest::SetChestsToOpen(const std::vector<RewardChest>& rewardsToOpen) {
    _rewardsToOpen.insert(_rewardsToOpen.end(), rewardsToOpen.begin(), rewardsToOpen.end());
}

void ControllerOpenRewardChest::OnCreation() {
    if (_goEnvironment) _goEnvironment->SetActive(false);
    _startWhenPoss = TakeNextChest();
    // Reached when the queue is empty or holds only empty chests: there is nothing to show, so the
    // scene is left again.
    if (!_startWhenPoss) Leave();
}

void ControllerOpenRewardChest::Leave() {
    ScreenHelper::ShowLoadingScreenAndLoadScene(GameData::_pInstance()->GetTitleSceneToLoad());
}

bool ControllerOpenRewardChest::TakeNextChest() {
    // Empty chests are dropped with an error: if the first is empty and the second is not, the
    // second becomes _nextChest.
    while (!_rewardsToOpen.empty()) {
        _nextChest = std::move(_rewardsToOpen.front());
        _rewardsToOpen.pop_front();
        if (!_nextChest._rewards.empty()) return true;
        Log::Error("No rewards in chest!!", this);
    }
    return false;
}

void ControllerOpenRewardChest::ShowNextChest() {
    if (!MoreChestsToOpen()) return;
    // Chests may be waiting and yet all be empty; then this is the end of the show.
    if (TakeNextChest()) MakeReadyToOpen();
    else Leave();
}

void ControllerOpenRewardChest::EachFrame() {
    // The exchange clears the flag, so the procedure starts once.
    if (std::exchange(_startWhenPoss, false)) return StartProcedure();
    if (!_active || !_canOpen || !Input::AnyPressed()) return;
    // One press opens one chest; MakeReadyToOpen has to allow the next.
    _canOpen = false;
    if (const auto& screen = ScreenRewardChestOpen::_pInstance()) {
        screen->ShowOpenText(false);
        screen->ShowRewards(_nextChest._rewards);
    }
    // Noted even without a screen to show them on.
    _openedRewards.insert(_openedRewards.end(), _nextChest._rewards.begin(), _nextChest._rewards.end());
}

void ControllerOpenRewardChest::StartProcedure() {
    Log::Info(DEBUG_LOG_PREFIX + "starting procedure...");
    _active = true;
    if (_goEnvironment) _goEnvironment->SetActive(true);
    // Handed to the screen to be called later, or called directly when there is no facade to show
    // one.
    const Callback<void()> begin{this, &ControllerOpenRewardChest::MakeReadyToOpen};
    // The screen forgets what it is told before it shows.
    if (const auto screens = Facades<ScreenFacade>::Instance())
        screens->ShowScreen(NAME_SCREEN_REWARD_CHEST_OPEN, false, true, begin);
    else begin();
}

void ControllerOpenRewardChest::MakeReadyToOpen() {
    _canOpen = true;
    if (const auto& screen = ScreenRewardChestOpen::_pInstance()) screen->ShowOpenText(true);
}
