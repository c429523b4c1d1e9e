// The player's settings.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"
#include "presentation/screens/UIToggle.h"
#include "runtime/interface/Button.h"
#include "runtime/interface/Label.h"
#include "runtime/interface/Slider.h"

// A pop-up. Each setting applies at once and is kept by the service that it belongs to.
class ScreenSettings : public ScreenBaseProject<ScreenSettings> {
    DESCRIBED(ScreenSettings)
public:
    static constexpr const char* KEY_CREDITS_TITLE = "SCREEN_SETTINGS.BTN_CREDITS";
    static constexpr const char* KEY_CREDITS_BODY = "CREDITS_TEXT";

    void OnSliderVolumeMusic();
    void OnSliderVolumeSfx();
    void OnSliderSensitivity();
    void OnBtnLeaveGame();
    void OnBtnCredits();
    void OnBtnToS() {}
    void OnBtnPrivacyPolicy() {}

    bool _pShowLeaveGameButton() const { return _btnLeaveGame->Object().IsActiveSelf(); }
    void _pShowLeaveGameButton(bool show) { _btnLeaveGame->Object().SetActive(show); }

protected:
    void OnRegisterScreen() override;
    void OnShowScreen() override;
    void OnExitScreen() override;

private:
    Ref<Label> _txtVersion;                                                // authored
    Ref<Slider> _sliderVolumeMusic, _sliderVolumeSfx, _sliderSensitivity;  // authored, optional
    // Authored. Left: by dragging, on, anchored; right: by the wheel, off, free.
    Ref<UIToggle> _toggleControlMethod, _toggleVibration, _toggleAnchoredJoystick;
    Ref<Button> _btnLeaveGame;  // authored

    float _musicVolume = 1;
};
