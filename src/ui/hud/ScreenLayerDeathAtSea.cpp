/*
 * Offers to sail on or to leave, and acts on the first choice only after the layer has gone.
 * OnShowScreen clears the answer, OnBtnContinue notes it and ends the flow, and
 * OnScreenExitComplete then runs the callback. Leaving goes past the rewards during play, and
 * otherwise straight to the title.
 */
#include "ui/hud/ScreenLayerDeathAtSea.h"

#include "match/ControllerNetworkGame.h"
#include "presentation/localisation/LocalisationHelper.h"
#include "presentation/screens/ScreenHelper.h"
#include "presentation/screens/ScreenYesNoPopup.h"

DESCRIBE(ScreenLayerDeathAtSea, ScreenBaseProject<ScreenLayerDeathAtSea>, _txtTitle, OnBtnContinue, OnBtnLeave)

void ScreenLayerDeathAtSea::OnShowScreen() {
    ScreenBaseProject::OnShowScreen();
    if (_txtTitle) _txtTitle->SetText(LocalisationHelper::GetRandomDeathAtSeaTitle());
    _wasContinueClicked = false;
    ScreenHelper::CloseIfShowing(ScreenYesNoPopup::_pInstance());
}

void ScreenLayerDeathAtSea::OnBtnContinue() {
    _wasContinueClicked = true;
    EndFlow();
}

void ScreenLayerDeathAtSea::OnBtnLeave() {
    if (_pCurrentTweenType() == ScreenTweenType::TweenOut) return;  // a second tap would skip the loot
    if (ControllerNetworkGame::_pGamePlayActive()) {
        EndFlow();
        return ControllerNetworkGame::_pInstance()->ShowRewardsAndQuit();
    }
    ScreenHelper::DisconnectAndLoadTitle([self = Ref(this)] {
        if (self) self->EndFlow();
    });
}

void ScreenLayerDeathAtSea::OnScreenExitComplete() {
    ScreenBaseProject::OnScreenExitComplete();
    // Taken out whatever the answer was, so it can't serve a later showing, and before the call,
    // so a callback set meanwhile isn't lost.
    const auto onContinue = std::exchange(_OnContinue, nullptr);
    if (_wasContinueClicked && onContinue) onContinue();
}
