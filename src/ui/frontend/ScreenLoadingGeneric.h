// Covers every ordinary change of scene. Found by its name, "ScreenLoadingGeneric".
#pragma once

#include "presentation/screens/ScreenBaseProject.h"

class ScreenLoadingGeneric : public ScreenBaseProject<ScreenLoadingGeneric> {
    DESCRIBED(ScreenLoadingGeneric)
public:
    void ConfigureLoadingScreen(bool showTip) { _showTip = showTip; }  // for the next show only
    bool _pIsTipVisible() const { return _loadingScreenTip && _loadingScreenTip->IsActive(); }

protected:
    void OnShowScreen() override;
    void OnExitScreen_HACK(bool& skipTweens) override;
    void OnDeviceBackButtonPressed(bool& isHandled) override { isHandled = true; }

private:
    Ref<SceneObject> _loadingScreenTip;  // authored
    bool _showTip = true;
};
