/*
 * Connects the sliders, toggles and buttons of the settings to the services that hold the values.
 * OnRegisterScreen hooks up the toggles once, OnShowScreen fills the controls from the services,
 * and from then on each handler writes its new value straight back. There is no confirm step, so
 * closing the screen neither saves nor reverts anything.
 */
#include "ui/frontend/ScreenSettings.h"

#include "engine/core/PellowBuildInfo.h"
#include "presentation/audio/HapticManager.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/screens/ScreenFacade.h"
#include "presentation/screens/ScreenHelper.h"
#include "progression/GameData.h"
#include "ui/frontend/ScreenLayerFrontEndCommon.h"
#include "ui/frontend/ScreenWallOfTextPopup.h"

DESCRIBE(ScreenSettings, ScreenBaseProject<ScreenSettings>, _txtVersion, _sliderVolumeMusic, _sliderVolumeSfx,
         _sliderSensitivity, _toggleControlMethod, _toggleVibration, _toggleAnchoredJoystick, _btnLeaveGame,
         OnSliderVolumeMusic, OnSliderVolumeSfx, OnSliderSensitivity, OnBtnLeaveGame, OnBtnCredits, OnBtnToS,
         OnBtnPrivacyPolicy)

using enum UIToggle::eToggleState;
using enum SoundFacade::eGroup;

// ---- toggles ----

static void OnControlMethodChanged(UIToggle::eToggleState state) {
    GameData::_pInstance()->_pShipsWheelSteering(state == RIGHT);
}
static void OnVibrationChanged(UIToggle::eToggleState state) {
    HapticManager::SetIsActive(state == LEFT);
    // A sample of what was just switched on. It asks the manager again instead of trusting the
    // toggle, so nothing shakes if vibration stayed off.
    if (HapticManager::IsActive()) HapticManager::DoVibrate();
}
static void OnAnchoredJoystickChanged(UIToggle::eToggleState state) {
    GameData::_pInstance()->_pAnchoredJoystick(state == LEFT);
}

void ScreenSettings::OnRegisterScreen() {
    ScreenBaseProject::OnRegisterScreen();
    // Added here and not on show, or each show would add the handlers once more. They are free
    // functions and hold no pointer to this screen.
    _toggleControlMethod->_OnToggleStateChanged.Add(&OnControlMethodChanged);
    _toggleVibration->_OnToggleStateChanged.Add(&OnVibrationChanged);
    _toggleAnchoredJoystick->_OnToggleStateChanged.Add(&OnAnchoredJoystickChanged);
}

void ScreenSettings::OnShowScreen() {
    ScreenBaseProject::OnShowScreen();
    _txtVersion->SetText(PellowBuildInfo::_pBundleVersion());
    const Ref<GameData> data = GameData::_pInstance();
    if (SoundFacade::_pExists()) {
        _musicVolume = SoundFacade::_pInstance()->GetVolumeLevel(MUSIC_MASTER);
        if (_sliderVolumeMusic) _sliderVolumeMusic->SetValue(_musicVolume);
        if (_sliderVolumeSfx) _sliderVolumeSfx->SetValue(SoundFacade::_pInstance()->GetVolumeLevel(SFX_MASTER));
        if (_sliderSensitivity) _sliderSensitivity->SetValue(data->_pSensitivity());
    }
    // These must mirror the handlers above, and the sides differ: true is RIGHT for the steering
    // wheel but LEFT for vibration and the anchored joystick. Swapping one side alone would turn
    // the setting round at the next change.
    _toggleControlMethod->_pToggleState(data->_pShipsWheelSteering() ? RIGHT : LEFT);
    _toggleVibration->_pToggleState(HapticManager::IsActive() ? LEFT : RIGHT);
    _toggleAnchoredJoystick->_pToggleState(data->_pAnchoredJoystick() ? LEFT : RIGHT);
}

// ---- sliders ----

void ScreenSettings::OnSliderVolumeMusic() {
    // Without a sound service there is nothing to set, and the slider's move has no effect.
    if (!SoundFacade::_pExists()) return;
    SoundFacade::_pInstance()->SetVolumeLevel(MUSIC_MASTER, _sliderVolumeMusic->Value());
    _musicVolume = _sliderVolumeMusic->Value();
}

void ScreenSettings::OnSliderVolumeSfx() {
    if (SoundFacade::_pExists()) SoundFacade::_pInstance()->SetVolumeLevel(SFX_MASTER, _sliderVolumeSfx->Value());
}

void ScreenSettings::OnSliderSensitivity() { GameData::_pInstance()->_pSensitivity(_sliderSensitivity->Value()); }

// ---- buttons ----

// The credits may still lie over it.
void ScreenSettings::OnExitScreen() {
    ScreenBaseProject::OnExitScreen();
    ScreenHelper::CloseIfShowing(ScreenWallOfTextPopup::_pInstance());
}

void ScreenSettings::OnBtnCredits() {
    const auto& credits = ScreenWallOfTextPopup::_pInstance();
    // Title and body are passed in before the pop-up is shown, and are localised at each press, so
    // they follow the current language.
    credits->SetText(Localise(KEY_CREDITS_TITLE), Localise(KEY_CREDITS_BODY));
    Facades<ScreenFacade>::Instance()->ShowPopupOverlay(credits);
}

void ScreenSettings::OnBtnLeaveGame() {
    ScreenLayerFrontEndCommon::LeaveGame();
    GoBack();
}
