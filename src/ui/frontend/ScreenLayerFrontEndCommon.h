// The top bar that all front-end screens share.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"
#include "runtime/interface/Button.h"
#include "runtime/interface/Label.h"

// Screens show it by saying that they want it, and say what stands in it.
class ScreenLayerFrontEndCommon : public ScreenBaseProject<ScreenLayerFrontEndCommon> {
    DESCRIBED(ScreenLayerFrontEndCommon)
public:
    static constexpr const char* NODE_LEAVE_MSG = "LEAVEGAME_CHECK2";

    // Without an onBack the back button leads to the screen before.
    void Configure(bool showBack, bool showCoins, bool showSettings, bool showLeaveGameButtonInSettingsMenu,
                   Action onBack, bool spaceForVistrel);
    void ToggleSettingsBtn(bool toggle);
    void ToggleCoins(bool toggle) { _goCoins->SetActive(toggle); }
    void ToggleBackBtn(bool toggle) { _btnBack->Object().SetActive(toggle); }
    Ref<Transform> _pTransButtonBack() const { return _btnBack->transform(); }
    void UpdateCoins();

    void OnBtnBack();
    void OnBtnSettings();
    void OnBtnLeaveGame();  // asks first
    static void LeaveGame();

protected:
    void OnShowScreen() override;
    void OnExitScreen() override;
    bool _pDoConfigureScreenLayerFrontEndCommon() const override { return false; }

private:
    void OnCoinsChanged(double) { UpdateCoins(); }

    // Authored.
    Ref<Button> _btnBack, _btnSettings;
    Ref<SceneObject> _goCoins, _goVistrelSpace, _transSettingLayoutHolder, _transLeaveButton;
    Ref<Label> _txtCoins;

    bool _showLeave = false;
    Action _onBack;
};
