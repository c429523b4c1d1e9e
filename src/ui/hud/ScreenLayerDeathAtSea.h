// The player's ship has sunk on the free sea: once more, or home?
#pragma once

#include "presentation/screens/ScreenBaseProject.h"
#include "runtime/interface/Label.h"

class ScreenLayerDeathAtSea : public ScreenBaseProject<ScreenLayerDeathAtSea> {
    DESCRIBED(ScreenLayerDeathAtSea)
public:
    void SetOnContinueCallback(Callback<void()> onContinue) { _OnContinue = std::move(onContinue); }  // for one showing
    void OnBtnContinue();
    void OnBtnLeave();

protected:
    void OnShowScreen() override;
    void OnScreenExitComplete() override;
    void OnDeviceBackButtonPressed(bool& isHandled) override { isHandled = true; }
    bool _pDoConfigureScreenLayerFrontEndCommon() const override { return false; }

private:
    Ref<Label> _txtTitle;  // authored
    bool _wasContinueClicked = false;
    Callback<void()> _OnContinue;
};
