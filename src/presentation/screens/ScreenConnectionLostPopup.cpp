/*
 * Tells the player about the connection in a single pop-up and answers the caller once it has
 * completely gone. A message that comes while the pop-up leaves is kept for another show after
 * that exit.
 */
#include "presentation/screens/ScreenConnectionLostPopup.h"

#include "presentation/screens/ScreenFacade.h"

DESCRIBE(ScreenConnectionLostPopup, ScreenBaseProject<ScreenConnectionLostPopup>, _txtMessage, OnBtnOk)

void ScreenConnectionLostPopup::Tell(const char* messageKey, Action onDismissed) {
    const Ref<ScreenConnectionLostPopup>& popup = _pInstance();
    if (!popup) return onDismissed();
    popup->Configure(Localise(messageKey), std::move(onDismissed));
    if (!popup->_pIsShowing()) Facades<ScreenFacade>::Instance()->ShowPopupOverlay(popup);
    else popup->_comesBack = popup->_pCurrentTweenType() == ScreenTweenType::TweenOut;
}

void ScreenConnectionLostPopup::Configure(const std::string& message, Action onDismissed) {
    _txtMessage->SetText(message);
    _onDismissed = std::move(onDismissed);
}

void ScreenConnectionLostPopup::OnShowScreen() {
    ScreenBaseProject::OnShowScreen();
    _OnLineLost();
}

void ScreenConnectionLostPopup::OnExitScreen() {
    ScreenBaseProject::OnExitScreen();
    // Set aside as the exit begins, so that a Configure during the exit cannot replace the
    // callback that is still owed.
    if (_onDismissed) _answer = std::exchange(_onDismissed, nullptr);
}

void ScreenConnectionLostPopup::OnScreenExitComplete() {
    ScreenBaseProject::OnScreenExitComplete();
    std::exchange(_answer, nullptr)();
    // The callback just run may have shown the pop-up itself, hence the second look at its state.
    if (std::exchange(_comesBack, false) && !_pIsShowing()) Facades<ScreenFacade>::Instance()->ShowPopupOverlay(this);
}
