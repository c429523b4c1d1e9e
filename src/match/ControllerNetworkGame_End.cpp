// What the player takes home, and the way there.
#include "engine/core/Facades.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "match/ControllerNetworkGame.h"
#include "match/FreeSailTreasureIsland.h"
#include "net/NetworkConnectionManager.h"
#include "net/UserData.h"
#include "persistence/SaveSlotFacade.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "presentation/screens/ScreenConnectionLostPopup.h"
#include "presentation/screens/ScreenFacade.h"
#include "presentation/screens/ScreenHelper.h"
#include "presentation/screens/ScreenYesNoPopup.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/ControllerPlayerStats.h"
#include "progression/ControllerRewards.h"
#include "progression/GameData.h"
#include "progression/Moments.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ui/frontend/ScreenLayerLoadoutView.h"
#include "ui/frontend/ScreenLoadingGeneric.h"
#include "ui/frontend/ScreenLootCollected.h"
#include "ui/frontend/ScreenSettings.h"
#include "ui/hud/ScreenLayerDeathAtSea.h"
#include "ui/hud/ScreenResultsSeaBattle.h"

namespace {

// Keeps the order of the chests and does not add up rewards of the same type.
std::vector<Reward> RewardsIn(const std::vector<RewardChest>& chests) {
    std::vector<Reward> rewards;
    for (const RewardChest& chest : chests) rewards.insert(rewards.end(), chest._rewards.begin(), chest._rewards.end());
    return rewards;
}

void LoadTitle() {
    ScreenHelper::ShowLoadingScreenAndLoadScene(GameData::_pInstance()->GetTitleSceneToLoad(), nullptr, true);
}

// A question about the match has no meaning any more, and the others would lie over what comes next.
void ClosePopups() {
    ScreenHelper::CloseIfShowing(ScreenYesNoPopup::_pInstance());
    ScreenHelper::CloseIfShowing(ScreenSettings::_pInstance());
    ScreenHelper::CloseIfShowing(ScreenLayerLoadoutView::_pInstance());
}

// The death screen is closed only here; on the way to the results ClosePopups leaves it alone.
void TellOfLostLine(const char* messageKey, ScreenBase::Action onDismissed) {
    ClosePopups();
    ScreenHelper::CloseIfShowing(ScreenLayerDeathAtSea::_pInstance());
    ScreenConnectionLostPopup::Tell(messageKey, std::move(onDismissed));
}

}  // namespace

// ---- rewards ----

void ControllerNetworkGame::AwardPlayerRewardsEvents(int place, bool isWinningTeam) {
    // Set even if the mode has no chest to give, because SettleWithPlayer asks it before awarding
    // and must not do so twice.
    _outcome._givenEventRewards = true;
    const auto chest = [&]() -> std::optional<RewardChest> {
        switch (GameMode()) {
            case eGameModes::RANKED_MODE: return ControllerRewards::GetChestRewardFromBattleRoyalFinish(place);
            case eGameModes::FTUE: return ControllerRewards::GetChestRewardFromFTUEFinish(place);
            case eGameModes::EVENTS:
                if (_currentGameRules) return _currentGameRules->GetEventReward(place, isWinningTeam);
                return {};
            default: return {};
        }
    }();
    if (!chest) return;
    _outcome._chestsAwardedToPlayer = {*chest};
    // This is where the player gets the rewards. The list of chests only feeds the loot screen in
    // ContinueFlow, which gives nothing again.
    ControllerRewards::GiveRewardsToPlayer(chest->_rewards);
}

std::vector<Reward> ControllerNetworkGame::AwardIslandChests(int amount, int multiplier) {
    const std::vector<RewardChest> chests = ControllerRewards::GetChestsFromChestIslands(amount, multiplier);
    // Added to what is there, so the loot screen shows the chests of all islands won so far.
    _outcome._chestsAwardedToPlayer.insert(_outcome._chestsAwardedToPlayer.end(), chests.begin(), chests.end());
    const std::vector<Reward> rewards = RewardsIn(chests);
    ControllerRewards::GiveRewardsToPlayer(rewards);
    return rewards;
}

std::vector<Reward> ControllerNetworkGame::AwardRunningReward(int userId) {
    // Only the winner's own machine gives the reward; all others answer an empty list.
    if (!LocalUser() || LocalUser()->_pUserId() != userId) return {};
    ControllerPlayerStats::RegisterIslandWon();
    const RewardChest chest = ControllerRewards::GetChestRewardFromIslandRaceFinish(1);
    _outcome._chestsAwardedToPlayer.push_back(chest);
    ControllerRewards::GiveRewardsToPlayer(chest._rewards);
    return chest._rewards;
}

// As the results show it. Where each fights alone it does not matter whether the player's own entry has gone with the
// line: or whoever is about to lose would pull the plug.
int ControllerNetworkGame::TrophiesLost() {
    // Without his own entry nobody can say which team the player was in, so a team game then costs
    // nothing. The test for the rules has to stay ahead of PlaceNow, which uses them unchecked.
    if (!_currentGameRules || _pIsEndless() || (_pIsTeamGame() && !LocalUser())) return 0;
    const bool isWinningTeam = HasOwnTeamWon();
    // The place fixed at the end counts, if there is one. Who leaves in mid-battle still has 0
    // there and is judged by the place he holds now.
    const int place = _outcome._placeAtEnd > 0 ? _outcome._placeAtEnd : PlaceNow();
    return ControllerPlayerProfile::TrophiesToLose(
        _currentGameRules->TrophiesLost(place, isWinningTeam, _trophyArenaAtStart));
}

// Teams count from 1, all others from 0.
int ControllerNetworkGame::PlaceNow() const {
    // Where each fights alone, an answer of 4 becomes place 5; a team's 2 stays 2. The rules must
    // be set.
    return _currentGameRules->GetPlayersPosition(-1) + (_pIsTeamGame() ? 0 : 1);
}

// ---- results ----

void ControllerNetworkGame::LeaveThroughResults() {
    // Thanks to this, callers need not ask whether the results are showing already.
    if (_stateCurrent == eState::RESULTS || _stateCurrent == eState::NONE) return;  // there, or already past them
    SwitchToState(eState::RESULTS);
    // An endless match has no results to show, but still passes through RESULTS, as ContinueFlow
    // does its work in no other state.
    if (!_pIsEndless()) ShowResultsScreen();
}

// What the player gets goes by them, so nothing counts that sinks or scores afterwards.
void ControllerNetworkGame::SettleResults() {
    // _showResults then stays empty, and ShowResultsScreen leaves the screen out.
    if (!ScreenResultsSeaBattle::_pInstance() || !_currentGameRules) return;
    // Has to come before the order and the position are read below.
    _currentGameRules->CompleteResults();
    std::vector<Leaderboard::Players> leaderboards;
    const auto add = [&](int team) {
        leaderboards.push_back(Leaderboard::UserDatasToEntryDatas(_currentGameRules->GetResultsOrder(team)));
    };
    // One list with everybody, asked for as team -1. A team game gets a list for each team: with
    // two teams, 0 and 1, in that order.
    if (!_pIsTeamGame()) add(-1);
    else
        for (int team = 0; team < _currentGameRules->_pRuleData()._pMaxTeams; ++team) add(team);
    // Lists and position are copied now and stay as they are. The winning team is read through
    // this only when the screen opens, so it may still be set in between.
    _outcome._showResults = [this, leaderboards, position = _currentGameRules->GetPlayersPosition(-1)] {
        const Ref<ScreenResultsSeaBattle>& results = ScreenResultsSeaBattle::_pInstance();
        results->Configure(*_currentGameRules, leaderboards, _outcome._winningTeamId, position, _trophyArenaAtStart,
                           {this, &ControllerNetworkGame::ContinueFlow});
        Facades<ScreenFacade>::Instance()->ShowScreen(results, true, false);
        Moments::_OnPlace(_currentGameType, position);
    };
}

void ControllerNetworkGame::ShowResultsScreen() {
    if (!_outcome._showResults) SettleResults();  // the player leaves early
    ClosePopups();
    // The stored function uses the ScreenFacade without a test, so it is tested here.
    if (_outcome._showResults && Facades<ScreenFacade>::Instance()) _outcome._showResults();
}

// ---- home ----

// When the ship sinks, too: later it is back in its pool.
void ControllerNetworkGame::RegisterDistanceSailed() {
    const Ref<ActorLogicBoat> ship = LocalShip();
    if (!ship) return;
    ControllerPlayerStats::RegisterDistanceSailed(ship->_pActorDataBoat()->_pDistanceTraveled());
    // Back to zero, because this runs when the ship sinks, in ContinueFlow and in OnQuit: after
    // 800 have been counted, a second call adds nothing.
    ship->_pActorDataBoat()->_pDistanceTraveled(0);
}

// Who leaves while his pirate dances would leave the island standing for the others.
void ControllerNetworkGame::TellOfTreasure() {
    const Ref<ActorLogicBoat> ship = LocalShip();
    const ActorLogicIslandHopper* const pirate =
        ship && ship->_pActorVisBoat() ? ship->_pActorVisBoat()->_pActorHopper() : nullptr;
    // Needs the ship and the line to the others, so ContinueFlow calls it before it disconnects.
    if (pirate && pirate->_pIsCelebrating() && _runningIsland && _runningIsland->_pHasRisen())
        MessageSend_GameManagersAll_TreasureReached(LocalUser()->_pUserId());
}

// Trophies are taken anew with each call, so it may run only once a match. The state sees to that:
// ContinueFlow ends in NONE, where neither it nor OnQuit gets this far.
int ControllerNetworkGame::SettleWithPlayer() {
    // Whoever was sunk and has no prize yet gets it for the place he holds now: leaving as fifth
    // brings the chest for place 5.
    if (_outcome._hasPlayerDiedBR && !_outcome._givenEventRewards && !_pIsTeamGame())
        AwardPlayerRewardsEvents(PlaceNow(), true);
    const int lost = TrophiesLost();
    if (lost != 0) ControllerTrophyRoad::_pInstance()->LoseTrophies(lost);
    return lost;
}

// Whoever closes the game gets and loses the same as who leaves the match.
void ControllerNetworkGame::OnQuit() {
    RegisterDistanceSailed();
    // Before play there is nothing to gain or lose, and in NONE all has been settled.
    if (!_pHasBegun()) return;
    SettleWithPlayer();
    TovakEngine::SaveSlotFacade::SaveCurrentSlot();
}

void ControllerNetworkGame::ContinueFlow() {
    RegisterDistanceSailed();
    // A second tap finds NONE and stops here. Whoever wants to leave from play must go through
    // LeaveThroughResults first.
    if (_stateCurrent != eState::RESULTS) return;
    _OnContinueFlow();
    if (_currentGameRules) _currentGameRules->OnGameEnd();
    TellOfTreasure();
    // Before the disconnection, since place and team are read from entries that may go with the
    // line. Saving comes after both, so that the loss is kept even if the game is closed on the
    // loot screen.
    const int lost = SettleWithPlayer();
    if (NetworkConnectionManager::_pInstance()) NetworkConnectionManager::_pInstance()->DisconnectFromServer();
    TovakEngine::SaveSlotFacade::SaveCurrentSlot();

    std::vector<Reward> loot = RewardsIn(_outcome._chestsAwardedToPlayer);
    // For show only, as the trophies are gone already: a loss of 8 appears as -8.
    if (lost != 0) loot.push_back({eRewardType::TROPHY, -lost});
    if (ScreenLoadingGeneric::_pInstance()) ScreenLoadingGeneric::_pInstance()->ConfigureLoadingScreen(false);
    // With nothing to show, the title loads at once; otherwise the loot screen gets LoadTitle to
    // call.
    if (const Ref<ScreenLootCollected>& screen = ScreenLootCollected::_pInstance(); screen && !loot.empty()) {
        screen->SetUp(loot, &LoadTitle);
        Facades<ScreenFacade>::Instance()->ShowScreen(screen, true, false);
    } else LoadTitle();
    // From here on, dismissing a message about the lost line does nothing.
    SwitchToState(eState::NONE);
}

void ControllerNetworkGame::ShowRewardsAndQuit() {
    // The popup may be answered much later, so this holds a Ref and tests it instead of relying on
    // a bare this.
    const auto quit = [game = Ref<ControllerNetworkGame>(this)] {
        if (!game) return;
        game->LeaveThroughResults();
        game->ContinueFlow();
    };
    const Ref<ActorLogicBoat> ship = LocalShip();
    // Only an endless match asks first, and only if there are chests aboard. If the popup is
    // missing, the player leaves unasked.
    const bool hasChests = _pIsEndless() && ship && ship->_pNumChests() > 0;
    if (!hasChests || !ScreenYesNoPopup::_pInstance()) return quit();
    ScreenYesNoPopup::_pInstance()->Configure(LocalisationFacade::Instance().GetString("LEAVEGAME_CHECK"), quit,
                                              nullptr);
    Facades<ScreenFacade>::Instance()->ShowPopupOverlay(ScreenYesNoPopup::_pInstance());
}

void ControllerNetworkGame::OnServiceDisconnected(RoomCause cause) {
    // A disconnection that was asked for is no lost line and needs no message.
    if (cause == RoomCause::Asked) return;
    TellOfLostLine(ScreenConnectionLostPopup::KEY_ON_CONNECTION_LOST,
                   {this, &ControllerNetworkGame::OnConnectionLostDismissed});
}

void ControllerNetworkGame::LostConnection() {
    TellOfLostLine(ScreenConnectionLostPopup::KEY_ON_CONNECTION_FOCUS,
                   {this, &ControllerNetworkGame::OnConnectionLostDismissed});
}

void ControllerNetworkGame::OnConnectionLostDismissed() {
    if (_stateCurrent == eState::NONE) return;  // the player is on the way home
    // Still waiting or counting down: there are no results to pass through.
    if (!_pHasBegun()) return ScreenHelper::DisconnectAndLoadTitle();
    // If the results are open already, this does nothing and ContinueFlow goes on from them. The
    // other way round, ContinueFlow would stop at its test of the state.
    LeaveThroughResults();
    ContinueFlow();
}
