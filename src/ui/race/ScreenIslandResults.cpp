#include "ui/race/ScreenIslandResults.h"

#include "engine/core/ViewExtensions.h"
#include "net/UserData.h"
#include "presentation/screens/ScreenFacade.h"
#include "race/ControllerNetworkGameIsland.h"
#include "race/runner/ActorDataCharacter.h"
#include "race/runner/ActorLogicCharacter.h"
#include "ui/BackgroundMusic.h"
#include "ui/frontend/ScreenLoadingWithCancel.h"
#include "ui/hud/HUDRewards.h"

DESCRIBE(ScreenIslandResults, ScreenWithCancel<ScreenIslandResults>, _txtWinnerName, _txtTime, _txtOwnPlace, _goWon,
         _goLost, _rewards)

void ScreenIslandResults::OnRegisterScreen() {
    ScreenWithCancel::OnRegisterScreen();
    ControllerNetworkGameIsland::_OnGameEnd.Add(this, &ScreenIslandResults::OnGameEnd);
}
void ScreenIslandResults::OnGameEnd() {
    if (const auto& race = ControllerNetworkGameIsland::_pInstance()) SetUpForShow(race->_pWinner());
}

void ScreenIslandResults::SetUpForShow(const Ref<UserData>& winner) {
    const bool hasWon = winner && winner->_pIsUserLocalPlayer();
    Extensions::Show(_goWon, hasWon);
    Extensions::Show(_goLost, !hasWon);
    if (_txtWinnerName) _txtWinnerName->SetText(winner ? winner->_pNickName() : "");
}

void ScreenIslandResults::OnShowScreen() {
    ScreenWithCancel::OnShowScreen();
    _showTimer = TIME_TO_SHOW;
    _isOver = false;
    ShowOwnPlace();
    const auto& race = ControllerNetworkGameIsland::_pInstance();
    if (_rewards && race && !race->_pRewards().empty()) _rewards->ShowRewards(race->_pRewards(), 0.4f);
}
void ScreenIslandResults::ShowOwnPlace() const {
    constexpr int LISTED = 3;
    if (!_txtOwnPlace) return;
    const ActorLogicCharacter* const runner = ActorDataCharacter::FindLocalPlayerCharacterLogic();
    const int place = runner ? runner->_pCurrentRacePos() : 0;
    _txtOwnPlace->SetText("#" + ToText(place));
    Extensions::Show(_txtOwnPlace, place > LISTED);
}
void ScreenIslandResults::OnExitScreen() {
    ScreenWithCancel::OnExitScreen();
    if (_rewards) _rewards->ClearRewards();
}

void ScreenIslandResults::Tick() {
    ScreenWithCancel::Tick();
    Extensions::Write(_txtTime, ToText(int(std::ceil(std::max(_showTimer, 0.f)))));
    if (_showTimer > 0) {
        _showTimer -= Time::Delta();
        return;
    }
    if (std::exchange(_isOver, true)) return;
    Facades<ScreenFacade>::Instance()->ShowScreen(ScreenLoadingSeaFromIsland::_pInstance(), false, true);
    if (const auto& race = ControllerNetworkGameIsland::_pInstance()) race->GoToSea();
    if (BackgroundMusic::_pExists()) BackgroundMusic::_pInstance()->SetBackgroundMusic(false, 1);
}
