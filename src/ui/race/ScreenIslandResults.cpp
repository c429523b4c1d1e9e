/*
 * Shows the winner for TIME_TO_SHOW seconds, then leads on to sea. The name is set when the game
 * ends, apart from the showing, which starts the timer. Tick counts down, and after that changes
 * the screen, tells the race to go to sea and sets the music, once per showing.
 */
#include "ui/race/ScreenIslandResults.h"

#include "engine/core/ViewExtensions.h"
#include "net/UserData.h"
#include "presentation/screens/ScreenFacade.h"
#include "race/ControllerNetworkGameIsland.h"
#include "ui/BackgroundMusic.h"
#include "ui/frontend/ScreenLoadingWithCancel.h"

DESCRIBE(ScreenIslandResults, ScreenWithCancel<ScreenIslandResults>, _txtWinnerName, _txtTime)

void ScreenIslandResults::OnRegisterScreen() {
    ScreenWithCancel::OnRegisterScreen();
    // Subscribed at registration and not when shown, so the winner's name is taken even if the
    // race ends before this screen appears.
    ControllerNetworkGameIsland::_OnGameEnd.Add(this, &ScreenIslandResults::OnGameEnd);
}
void ScreenIslandResults::OnGameEnd() {
    if (const auto& race = ControllerNetworkGameIsland::_pInstance()) SetUpForShow(race->_pWinner());
}

void ScreenIslandResults::SetUpForShow(const Ref<UserData>& winner) {
    if (_txtWinnerName) _txtWinnerName->SetText(winner ? winner->_pNickName() : "");
}

void ScreenIslandResults::OnShowScreen() {
    ScreenWithCancel::OnShowScreen();
    _showTimer = TIME_TO_SHOW;
    _isOver = false;
}

void ScreenIslandResults::Tick() {
    ScreenWithCancel::Tick();
    // Rounded up: 4.2 seconds show as "5", and "0" appears when the time is really over.
    Extensions::Write(_txtTime, ToText(int(std::ceil(std::max(_showTimer, 0.f)))));
    if (_showTimer > 0) {
        _showTimer -= Time::Delta();
        return;
    }
    const auto& screens = Facades<ScreenFacade>::Instance();
    // Unless the player is on his way home.
    if (screens->_pMainScreenFlow()->_pIsTransitioning() || std::exchange(_isOver, true)) return;
    screens->ShowScreen(ScreenLoadingSeaFromIsland::_pInstance());
    if (const auto& race = ControllerNetworkGameIsland::_pInstance()) race->GoToSea();
    if (BackgroundMusic::_pExists()) BackgroundMusic::_pInstance()->SetBackgroundMusic(false, 1);
}
