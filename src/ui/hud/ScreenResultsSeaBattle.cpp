/*
 * Shows the boards after a battle, with the winner, the medals and the way on. Configure must come
 * before the showing: it fills the boards, notes place and winner, and lets ShowWinner choose the
 * signs. OnShowScreen then animates the boards that Configure left active and plays a medal, and
 * OnExitScreen stops the effects and cleans the entries. The callback waits for the continue
 * button.
 */
#include "ui/hud/ScreenResultsSeaBattle.h"

#include "presentation/audio/SoundFacade.h"
#include "progression/GameData.h"
#include "runtime/core/Log.h"
#include "ui/frontend/ScreenLayerCharacterPopup.h"

DESCRIBE(ScreenResultsSeaBattle, ScreenBaseProject<ScreenResultsSeaBattle>, _leaderboards, _continueButton, _goldFx,
         _silverFx, _bronzeFX, _leaderboardLayoutGroup, _goBlueWin, _goRedWin, _goCurseWin, _curseTween, _txtTeamName,
         _goMultiplayerTrophy, OnBtnContinue)

void ScreenResultsSeaBattle::Configure(const BaseSeaGameModeRules& rules,
                                       const std::vector<std::vector<Ref<UserData>>>& leaderboards,
                                       int winningLeaderboardIndex, int playersPosition, eArena trophyArena,
                                       Callback<void()> onContinue) {
    std::vector<Leaderboard::Players> lists;
    for (const auto& users : leaderboards) lists.push_back(Leaderboard::UserDatasToEntryDatas(users));
    Configure(rules, lists, winningLeaderboardIndex, playersPosition, trophyArena, std::move(onContinue));
}

void ScreenResultsSeaBattle::Configure(const BaseSeaGameModeRules& rules,
                                       const std::vector<Leaderboard::Players>& leaderboards,
                                       int winningLeaderboardIndex, int playersPosition, eArena trophyArena,
                                       Callback<void()> onContinue) {
    // Medals are for those who fight for themselves, and not in the tutorial.
    _hasMedals = !rules._pRuleData()._pIsTeamGame && !rules._pIsTutorial();
    _playersPosition = playersPosition;
    _winningTeam = winningLeaderboardIndex;
    _OnContinue = std::move(onContinue);

    if (leaderboards.size() > _leaderboards.size())
        Log::Error(
            "Not enough leaderboards set up! Add some more to the screen and add them to the _leaderboards array");
    // The curse goes first: a curse battle with two lists doesn't count as a team battle, though
    // its boards are told that they belong to teams.
    const bool isCurse = rules._pHasCurse(), isTeamBattle = !isCurse && leaderboards.size() > 1;
    for (size_t i = 0; i < _leaderboards.size(); ++i) {
        // A team without players keeps its number, and takes no room.
        const bool isShown = i < leaderboards.size() && !leaderboards[i].empty();
        if (isShown)
            _leaderboards[i]->Configure(rules, leaderboards[i], int(i), int(i) == winningLeaderboardIndex,
                                        isCurse || isTeamBattle, trophyArena);
        _leaderboards[i]->Object().SetActive(isShown);
    }
    // Counts the lists that have players. In a curse battle, lists of 0 and 5 leave one team, so
    // the curse has won; lists of 2 and 3 leave two, and its sign stays hidden.
    const auto teamsLeft = std::ranges::count_if(leaderboards, [](const auto& players) { return !players.empty(); });
    ShowWinner(isTeamBattle && _winningTeam >= 0, isCurse, isCurse && teamsLeft == 1);
    // ShowWinner writes no name for a curse battle, so it is done here. Without a winner the index
    // is -1, and the max makes it team 0.
    if (isCurse) _txtTeamName->SetText(rules.GetTeamData(std::max(_winningTeam, 0))._pNameLocalised());
}

void ScreenResultsSeaBattle::ShowWinner(bool hasTeamWon, bool isCurse, bool areAllCursed) {
    // Team 0 wins as red; 1 or above wins as blue and turns the order of the boards round.
    const bool isSecondTeam = hasTeamWon && _winningTeam >= 1;
    _goMultiplayerTrophy->SetActive(hasTeamWon || isCurse);
    _goRedWin->SetActive(hasTeamWon && !isSecondTeam);
    _goBlueWin->SetActive(isSecondTeam);
    _goCurseWin->SetActive(areAllCursed);
    // Set on every call, like the signs above and before the return, or the order of an earlier
    // battle would stay.
    _leaderboardLayoutGroup->SetReversed(isSecondTeam);
    if (!hasTeamWon) return;
    _txtTeamName->SetText(Localise(isSecondTeam ? "TEAM_NAME.TEAM_1" : "TEAM_NAME.TEAM_0"));
    SoundFacade::PlayOneShotSFX("GAME_COIN_DROP");
}

void ScreenResultsSeaBattle::OnShowScreen() {
    ScreenBaseProject::OnShowScreen();
    ScreenLayerCharacterPopup::ClearUpperEdge();
    for (const Ref<Leaderboard>& leaderboard : _leaderboards)
        if (leaderboard->Object().IsActive()) leaderboard->AnimateIn();
    LayoutGroup::RebuildLayout(*_leaderboardLayoutGroup);

    const Ref<ParticleSystem> medals[] = {_goldFx, _silverFx, _bronzeFX};
    // Places count from 0, so 0 plays gold, 1 silver and 2 bronze. The bounds also guard the
    // array: a fourth place, 3, would reach past its end.
    if (_hasMedals && _winningTeam != -1 && _playersPosition >= 0 && _playersPosition < 3)
        medals[_playersPosition]->Play();
}

void ScreenResultsSeaBattle::OnExitScreen() {
    // Stops all three without asking which one was played.
    for (const Ref<ParticleSystem>& medal : {_goldFx, _silverFx, _bronzeFX}) medal->Stop();
    _curseTween->Rewind();
    for (const Ref<Leaderboard>& leaderboard : _leaderboards) leaderboard->CleanEntries();
    ScreenBaseProject::OnExitScreen();
}
