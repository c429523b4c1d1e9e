#include "ui/hud/ScreenResultsSeaBattle.h"

#include "match/RulesSeaCurse.h"
#include "presentation/audio/SoundFacade.h"
#include "progression/GameData.h"
#include "runtime/core/Log.h"

DESCRIBE(ScreenResultsSeaBattle, ScreenBaseProject<ScreenResultsSeaBattle>, _leaderboards, _continueButton, _goldFx,
         _silverFx, _bronzeFX, _leaderboardLayoutGroup, _goBlueWin, _goRedWin, _goCurseWin, _curseTween, _txtTeamName,
         _title, _goMultiplayerTrophy, _ownResult, _sunkShips, _txtLevel, OnBtnContinue)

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
    _isFirst = rules._pIsTutorial();
    _hasMedals = !rules._pRuleData()._pIsTeamGame && !rules._pIsTutorial();
    _playersPosition = playersPosition;
    _winningTeam = winningLeaderboardIndex;
    _OnContinue = std::move(onContinue);

    if (leaderboards.size() > _leaderboards.size())
        Log::Error(
            "Not enough leaderboards set up! Add some more to the screen and add them to the _leaderboards array");
    const bool isCurse = rules._pHasCurse(), isTeamBattle = !isCurse && leaderboards.size() > 1;
    for (size_t i = 0; i < _leaderboards.size(); ++i) {
        // A team without players keeps its number, and takes no room.
        const bool isShown = i < leaderboards.size() && !leaderboards[i].empty();
        if (isShown)
            _leaderboards[i]->Configure(rules, leaderboards[i], int(i), int(i) == winningLeaderboardIndex,
                                        isCurse || isTeamBattle, trophyArena);
        _leaderboards[i]->Object().SetActive(isShown);
    }
    const auto teamsLeft = std::ranges::count_if(leaderboards, [](const auto& players) { return !players.empty(); });
    ShowWinner(isTeamBattle && _winningTeam >= 0, isCurse, isCurse && teamsLeft == 1);
    ShowOwnResult(rules);
    TellOfLuck();
    const bool isFirst = rules._pIsTutorial()
                             ? !leaderboards.empty() && !leaderboards[0].empty() && leaderboards[0][0]._isLocalPlayer
                             : _hasMedals && _playersPosition == 0;
    const bool hasWon = isFirst && _winningTeam != -1;
    _title->key = hasWon ? "SCREEN_RESULTS.VICTORY" : "SCREEN_RESULTS.TITLE";
    _title->AssignTextFromKey();
}

void ScreenResultsSeaBattle::ShowWinner(bool hasTeamWon, bool isCurse, bool areAllCursed) {
    const bool isSecondTeam = hasTeamWon && _winningTeam >= 1;
    _goMultiplayerTrophy->SetActive(hasTeamWon || isCurse);
    _goRedWin->SetActive(hasTeamWon && !isSecondTeam);
    _goBlueWin->SetActive(isSecondTeam);
    _goCurseWin->SetActive(areAllCursed);
    _leaderboardLayoutGroup->SetReversed(isSecondTeam);
    if (isCurse) {
        const Ref<Leaderboard> own = FindOwnList();
        const bool hasSpreadIt = own && own->_pOwnResult()->sunk > 0 && _winningTeam == RulesSeaCurse::ZOMBIE_TEAM;
        _txtTeamName->SetText(own == _leaderboards[RulesSeaCurse::PLAYER_TEAM] ? Localise("SCREEN_RESULTS.SURVIVED")
                              : hasSpreadIt                                    ? Localise("SCREEN_RESULTS.VICTORY")
                                            : GameData::_pInstance()->_pTeamDataCurseMode_Zombies()._pNameLocalised());
    }
    if (!hasTeamWon) return;
    _txtTeamName->SetText(Localise(isSecondTeam ? "TEAM_NAME.TEAM_1" : "TEAM_NAME.TEAM_0"));
    SoundFacade::PlayOneShotSFX("GAME_COIN_DROP");
}

Ref<Leaderboard> ScreenResultsSeaBattle::FindOwnList() const {
    const auto own = std::ranges::find_if(_leaderboards, [](const Ref<Leaderboard>& board) {
        return board->Object().IsActiveSelf() && board->_pOwnResult();
    });
    return own == _leaderboards.end() ? nullptr : *own;
}

void ScreenResultsSeaBattle::ShowOwnResult(const BaseSeaGameModeRules& rules) const {
    const Ref<Leaderboard> own = FindOwnList();
    _ownResult->Object().SetActive(bool(own));
    if (own) _ownResult->Show(*own->_pOwnResult(), rules.GetGameTypeConfig());
}

void ScreenResultsSeaBattle::TellOfLuck() const {
    std::string score;
    for (const Ref<Leaderboard>& list : _leaderboards)
        if (list->Object().IsActiveSelf() && (score.empty() || list->_pOwnResult())) score = list->_pLevelScore();
    _txtLevel->SetText(score.empty() ? "" : Format("{0} = {0}    {1}", score, Localise("SCREEN_RESULTS.EVEN")));
}

void ScreenResultsSeaBattle::OnShowScreen() {
    ScreenBaseProject::OnShowScreen();
    LayoutGroup::RebuildLayout(*_leaderboardLayoutGroup);
    Start(Present());
    const Ref<Leaderboard> own = FindOwnList();
    _sunkShips->Count(own ? own->_pOwnResult()->sunk : 0);

    const Ref<ParticleSystem> medals[] = {_goldFx, _silverFx, _bronzeFX};
    if (_hasMedals && _winningTeam != -1 && _playersPosition >= 0 && _playersPosition < 3)
        medals[_playersPosition]->Play();
}

Routine ScreenResultsSeaBattle::Present() {
    _continueButton->Object().SetActive(false);
    for (const Ref<Leaderboard>& leaderboard : _leaderboards)
        if (leaderboard->Object().IsActive()) leaderboard->AnimateIn();
    Unhurry();
    co_await Until([this] {
        return IsHurried() || std::ranges::none_of(_leaderboards, [](const auto& board) { return board->IsComing(); });
    });
    if (IsHurried())
        for (const Ref<Leaderboard>& leaderboard : _leaderboards) leaderboard->Arrive();
    constexpr float ToRead = 1.5f;  // seconds
    if (_isFirst) co_await Seconds(ToRead);
    _continueButton->Object().SetActive(true);
}

void ScreenResultsSeaBattle::OnExitScreen() {
    for (const Ref<ParticleSystem>& medal : {_goldFx, _silverFx, _bronzeFX}) medal->Stop();
    _curseTween->Rewind();
    for (const Ref<Leaderboard>& leaderboard : _leaderboards) leaderboard->CleanEntries();
    ScreenBaseProject::OnExitScreen();
}
