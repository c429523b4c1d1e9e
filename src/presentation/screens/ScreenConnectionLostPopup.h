// Tells that the line is down.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"
#include "runtime/interface/Label.h"

// Configured, then shown as a pop-up.
class ScreenConnectionLostPopup : public ScreenBaseProject<ScreenConnectionLostPopup> {
    DESCRIBED(ScreenConnectionLostPopup)
public:
    static constexpr const char *KEY_ON_CONNECTION_LOST = "SCREEN_CONNECTION_LOST.MESSAGES.CHECK_CONNECTION",
                                *KEY_ON_CONNECTION_FOCUS = "SCREEN_CONNECTION_LOST.MESSAGES.LOST_FOCUS";

    static inline Event<> _OnLineLost;  // the player is being told

    // Configured and shown; where there is no such pop-up, it counts as dismissed.
    static void Tell(const char* messageKey, Action onDismissed);
    void Configure(const std::string& message, Action onDismissed);  // once it has gone
    void OnBtnOk() { EndFlow(); }

protected:
    void OnShowScreen() override;
    void OnExitScreen() override;
    void OnScreenExitComplete() override;

private:
    Ref<Label> _txtMessage;  // authored
    Action _onDismissed;
    Action _answer;           // to the message that leaves; another one may be configured meanwhile
    bool _comesBack = false;  // with that one
};
