/*
 * Keeps the chosen answer from the press of a button until the exit is complete, and only then
 * calls it. The platform menu closes the pop-up without choosing one, and a change of profile
 * drops one that waits.
 */
#include "presentation/screens/ScreenYesNoPopup.h"

#include "platform/streaming/VistrelFacade.h"

using TovakEngine::VistrelFacade;

DESCRIBE(ScreenYesNoPopup, ScreenBaseProject<ScreenYesNoPopup>, _txtMessage, OnBtnYes, OnBtnNo)

void ScreenYesNoPopup::OnCreated() {
    ScreenBaseProject::OnCreated();
    VistrelFacade::_OnMenuVisibilityChanged.Add(this, &ScreenYesNoPopup::OnMenuVisibilityChanged);
    VistrelFacade::_OnLoggedInProfileChanged.Add(this, &ScreenYesNoPopup::ForgetAnswer);
}

void ScreenYesNoPopup::Configure(const std::string& message, Action onYes, Action onNo) {
    _txtMessage->SetText(message);
    _onYes = std::move(onYes);
    _onNo = std::move(onNo);
}

// While it leaves, the first answer stands, or none.
void ScreenYesNoPopup::Answer(eYesNo answer) {
    if (_pIsTweening() || !_pIsShowing()) return;
    _answer = answer == eYesNo::YES ? _onYes : _onNo;
    EndFlow();
}

void ScreenYesNoPopup::OnMenuVisibilityChanged() {
    if (VistrelFacade::_pIsMenuVisible() && _pIsShowing()) EndFlow();
}

void ScreenYesNoPopup::OnScreenExitComplete() {
    ScreenBaseProject::OnScreenExitComplete();
    // Emptied before the call, so that a later exit without a button does not repeat this answer.
    std::exchange(_answer, nullptr)();
}
