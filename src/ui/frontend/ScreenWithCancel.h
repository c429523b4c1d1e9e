// Screens of a room that the player can leave for home, by a button or the back key.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"
#include "presentation/screens/ScreenHelper.h"

template <class T>
class ScreenWithCancel : public ScreenBaseProject<T> {
public:
    void OnBtnCancel() { CancelMpProcedure(); }
    void CancelMpProcedure() {
        this->PlayGuiSound(ScreenBaseProject<>::eGuiSounds::GUI_CONFIRM);
        ScreenHelper::DisconnectAndLoadTitle();
    }

protected:
    void OnDeviceBackButtonPressed(bool& isHandled) override {
        if (!std::exchange(isHandled, true)) CancelMpProcedure();
    }

private:
    DESCRIBE_TEMPLATE(ScreenWithCancel, ScreenBaseProject<T>, OnBtnCancel)
};
