/*
 * Shows a message set through Configure, ends the current tutorial when it appears, and calls the
 * stored callback once its exit is complete.
 */
#include "ui/frontend/ScreenConnectionLostPopup.h"

#include "tutorial/ControllerModularFTUE.h"

DESCRIBE(ScreenConnectionLostPopup, ScreenBaseProject<ScreenConnectionLostPopup>, _txtMessage, OnBtnOk)

void ScreenConnectionLostPopup::Configure(const std::string& message, Action onDismissed) {
    _txtMessage->SetText(message);
    // Kept until OnScreenExitComplete, so it runs after the exit, not at the tap.
    _onDismissed = std::move(onDismissed);
}

void ScreenConnectionLostPopup::OnShowScreen() {
    ScreenBaseProject::OnShowScreen();
    if (const auto& tutorial = ControllerModularFTUE::_pInstance()) tutorial->ExitCurrentFtue(false);
}

void ScreenConnectionLostPopup::OnScreenExitComplete() {
    ScreenBaseProject::OnScreenExitComplete();
    _onDismissed();
}
