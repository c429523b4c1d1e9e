// After the battle: who came where, and what it brought.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"
#include "runtime/animation/TweenPlayer.h"
#include "runtime/interface/LayoutGroup.h"
#include "runtime/picture/ParticleSystem.h"
#include "ui/hud/Leaderboard.h"

enum class eArena;

// The player leaves it only by its button.
class ScreenResultsSeaBattle : public ScreenBaseProject<ScreenResultsSeaBattle> {
    DESCRIBED(ScreenResultsSeaBattle)
public:
    // A list for each team, by its number and whether somebody is in it or not, or one for all; the winning one, -1:
    // none; the player's place, from 0.
    void Configure(const BaseSeaGameModeRules& rules, const std::vector<std::vector<Ref<UserData>>>& leaderboards,
                   int winningLeaderboardIndex, int playersPosition, eArena trophyArena, Callback<void()> onContinue);
    void Configure(const BaseSeaGameModeRules& rules, const std::vector<Leaderboard::Players>& leaderboards,
                   int winningLeaderboardIndex, int playersPosition, eArena trophyArena, Callback<void()> onContinue);
    void OnBtnContinue() { std::exchange(_OnContinue, nullptr)(); }  // a second tap does nothing
    const Ref<Transform>& _pTransContinueButton() const { return _continueButton; }

protected:
    void OnShowScreen() override;
    void OnExitScreen() override;
    void OnDeviceBackButtonPressed(bool& isHandled) override { isHandled = true; }

private:
    void ShowWinner(bool hasTeamWon, bool isCurse, bool areAllCursed);

    // Authored.
    std::vector<Ref<Leaderboard>> _leaderboards;
    Ref<Transform> _continueButton;
    Ref<ParticleSystem> _goldFx, _silverFx, _bronzeFX;
    Ref<LayoutGroup> _leaderboardLayoutGroup;  // the winning team comes first
    Ref<SceneObject> _goBlueWin, _goRedWin;    // of the second team and the first
    Ref<SceneObject> _goCurseWin;              // nobody has escaped the curse
    Ref<TweenPlayer> _curseTween;
    Ref<Label> _txtTeamName;
    Ref<SceneObject> _goMultiplayerTrophy;

    bool _hasMedals = false;  // for the first three
    int _playersPosition = 0, _winningTeam = -1;
    Callback<void()> _OnContinue;
};
