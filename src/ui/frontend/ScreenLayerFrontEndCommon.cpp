/*
 * Runs a top bar with back, settings and leave buttons and the number of coins. A screen chooses
 * through Configure what is visible and where the back button leads. While the bar shows, it
 * listens for changes of the soft currency and rewrites the coins. Leaving a game goes through a
 * yes/no question before LeaveGame acts.
 */
#include "ui/frontend/ScreenLayerFrontEndCommon.h"

#include "match/ControllerNetworkGame.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "presentation/screens/ScreenFacade.h"
#include "presentation/screens/ScreenHelper.h"
#include "presentation/screens/ScreenYesNoPopup.h"
#include "progression/ControllerInventory.h"
#include "ui/frontend/ScreenSettings.h"
#include "ui/hud/ScreenLayerDeathAtSea.h"

DESCRIBE(ScreenLayerFrontEndCommon, ScreenBaseProject<ScreenLayerFrontEndCommon>, _btnBack, _btnSettings, _goCoins,
         _goVistrelSpace, _transSettingLayoutHolder, _transLeaveButton, _txtCoins, OnBtnBack, OnBtnSettings,
         OnBtnLeaveGame)

void ScreenLayerFrontEndCommon::Configure(bool showBack, bool showCoins, bool showSettings,
                                          bool showLeaveGameButtonInSettingsMenu, Action onBack, bool spaceForVistrel) {
    ToggleBackBtn(showBack);
    ToggleCoins(showCoins);
    // Has to be set before ToggleSettingsBtn, which reads it. It is also remembered for later
    // toggles, which bring the leave button back only if it was asked for here.
    _showLeave = showLeaveGameButtonInSettingsMenu;
    ToggleSettingsBtn(showSettings);
    _transLeaveButton->SetActive(_showLeave);
    _onBack = std::move(onBack);
    _goVistrelSpace->SetActive(spaceForVistrel);
    UpdateCoins();
}

void ScreenLayerFrontEndCommon::ToggleSettingsBtn(bool toggle) {
    _btnSettings->Object().SetActive(toggle);
    _transSettingLayoutHolder->SetActive(toggle);
    _transLeaveButton->SetActive(toggle && _showLeave);
}

void ScreenLayerFrontEndCommon::UpdateCoins() {
    // The coin label may be missing; the bar then works without it.
    if (!_txtCoins) return;
    Extensions::SetTextIfChanged(*_txtCoins,
                                 LocalisationFacade::Instance().PrintWhole(ControllerInventory::_pCurrencySoft()));
}

void ScreenLayerFrontEndCommon::OnShowScreen() {
    ScreenBaseProject::OnShowScreen();
    // The bar doesn't listen while hidden, so the number may be out of date when it returns.
    UpdateCoins();
    ControllerInventory::_OnCurrentyChangeSoft.Add(this, &ScreenLayerFrontEndCommon::OnCoinsChanged);
}
void ScreenLayerFrontEndCommon::OnExitScreen() {
    ScreenBaseProject::OnExitScreen();
    ControllerInventory::_OnCurrentyChangeSoft.Remove(this, &ScreenLayerFrontEndCommon::OnCoinsChanged);
}

void ScreenLayerFrontEndCommon::OnBtnBack() {
    // Calls a copy, since the callback may open a screen that configures the bar anew and replaces
    // _onBack while it runs.
    if (const Action onBack = _onBack) onBack();
    else Facades<ScreenFacade>::Instance()->ShowPreviousScreen();
}
void ScreenLayerFrontEndCommon::OnBtnSettings() {
    const auto& settings = ScreenSettings::_pInstance();
    const auto& screens = Facades<ScreenFacade>::Instance();
    if (screens && !settings->_pIsShowing()) screens->ShowPopupOverlay(settings);
}
void ScreenLayerFrontEndCommon::OnBtnLeaveGame() {
    const auto& question = ScreenYesNoPopup::_pInstance();
    // A question that is already open keeps its text and answers, which Configure would overwrite.
    if (question->_pIsShowing()) return;
    question->Configure(Localise(NODE_LEAVE_MSG), &ScreenLayerFrontEndCommon::LeaveGame, nullptr);
    Facades<ScreenFacade>::Instance()->ShowPopupOverlay(question);
}

void ScreenLayerFrontEndCommon::LeaveGame() {
    const auto& match = ControllerNetworkGame::_pInstance();
    // Without a match that has begun, the way leads straight to the title; otherwise the match
    // shows its rewards and quits by itself.
    if (!match || !match->_pHasBegun()) return ScreenHelper::DisconnectAndLoadTitle();
    ScreenHelper::CloseIfShowing(ScreenLayerDeathAtSea::_pInstance());
    match->ShowRewardsAndQuit();
}
