/*
 * Connects the controls of a settings screen with GameData and SoundFacade. Each showing copies
 * the present values into the controls, and each control's handler writes its new value straight
 * back, so there is no step to apply or cancel. Handlers may also run while the controls are being
 * filled, so they have to cope with being told a value that is already set.
 */
#include "debug/screens/ScreenDevSettings.h"

#include "engine/core/PellowBuildInfo.h"
#include "presentation/audio/SoundFacade.h"
#include "progression/GameData.h"

DESCRIBE(ScreenDevSettings, ScreenBaseProject<ScreenDevSettings>, _txtVersion, _sliderVolumeMusic, _sliderVolumeSfx,
         _togAutoSail, _togBorder, _togMap, _togManualFire, _togVirtualStick, _togNoAttack, _togNoMove, _togShipWheel,
         _togAlternateHopCam, _dropdownMaxPlayers, _dropdownIslandRunnerJoystickMode, OnBtnClose, OnSliderVolumeMusic,
         OnSliderVolumeSfx, OnToggleAutoSail, OnToggleBorder, OnToggleMap, OnToggleManualFire, OnToggleVirtualStick,
         OnToggleNoAttack, OnToggleNoMove, OnToggleAlternateIslandCam, OnToggleShipWheel,
         OnDropdownMaxPlayersValueChange, OnDropdownIslandRunnerJoystickModeValueChange)

using enum SoundFacade::eGroup;

// ---- coming and going ----

void ScreenDevSettings::OnInitialise() {
    ScreenBaseProject::OnInitialise();
    // The control is optional, and the base has already been initialised by now, so leaving here
    // skips nothing but the entries.
    if (!_dropdownIslandRunnerJoystickMode) return;
    using enum eIslandRunnerJoystickMode;
    // The position of an entry is cast to and from the enum's value elsewhere in this class, so
    // this order must match the enum's numbering.
    _dropdownIslandRunnerJoystickMode->SetEntries(
        {ToText(STATIC), ToText(MOVE_TO_FINGER), ToText(MOVE_TO_FINTER_WITH_OFFSET)});
}

void ScreenDevSettings::OnShowScreen() {
    ScreenBaseProject::OnShowScreen();
    const GameData& data = *GameData::_pInstance();
    if (_txtVersion) _txtVersion->SetText(PellowBuildInfo::_pBundleVersion());
    // The sliders keep their old positions when there is no sound facade.
    if (SoundFacade::_pExists()) {
        if (_sliderVolumeMusic) _sliderVolumeMusic->SetValue(SoundFacade::_pInstance()->GetVolumeLevel(MUSIC_MASTER));
        if (_sliderVolumeSfx) _sliderVolumeSfx->SetValue(SoundFacade::_pInstance()->GetVolumeLevel(SFX_MASTER));
    }
    // Pairs each toggle with the value it is to show. The pairs hold references to the members,
    // which is fine as the table lives only within this call. A new toggle needs a row here as
    // well as a handler.
    const std::pair<const Ref<Toggle>&, bool> toggles[] = {{_togAutoSail, data._autoSail},
                                                           {_togBorder, data._boundaryIsPain},
                                                           {_togMap, data._miniMapVisible},
                                                           {_togManualFire, data._manualFire},
                                                           {_togVirtualStick, data._virtualJoystickVisible},
                                                           {_togNoAttack, data._noAttack},
                                                           {_togNoMove, data._noMove},
                                                           {_togShipWheel, data._pShipsWheelSteering()},
                                                           {_togAlternateHopCam, data._useIslandCameraV2}};
    for (const auto& [toggle, isOn] : toggles)
        if (toggle) toggle->SetOn(isOn);
    // Entry 1 stands for 16 players and entry 0 for 8; a stored number other than 16 is shown as
    // entry 0 too.
    if (_dropdownMaxPlayers) _dropdownMaxPlayers->SetValue(data._pNumberPlayersMax() == 16 ? 1 : 0);
    if (_dropdownIslandRunnerJoystickMode)
        _dropdownIslandRunnerJoystickMode->SetValue(int(data._pIslandRunnerJoystickMode()));
}

void ScreenDevSettings::OnBtnClose() {
    PlayGuiSound(eGuiSounds::GUI_BACK);
    EndFlow();
}
void ScreenDevSettings::OnDeviceBackButtonPressed(bool& isHandled) {
    // A press that was handled elsewhere is left alone; otherwise it closes the screen just as the
    // button does, sound included.
    if (!std::exchange(isHandled, true)) OnBtnClose();
}

// ---- by its controls ----

static void SetVolume(SoundFacade::eGroup group, float value) {
    // Moving a slider without a sound facade has no effect.
    if (SoundFacade::_pExists()) SoundFacade::_pInstance()->SetVolumeLevel(group, value);
}
void ScreenDevSettings::OnSliderVolumeMusic(float value) { SetVolume(MUSIC_MASTER, value); }
void ScreenDevSettings::OnSliderVolumeSfx(float value) { SetVolume(SFX_MASTER, value); }

// These toggles write plain fields of GameData. The ship's wheel, the number of players and the
// joystick mode go through setters instead.
void ScreenDevSettings::OnToggleAutoSail(bool on) { GameData::_pInstance()->_autoSail = on; }
void ScreenDevSettings::OnToggleBorder(bool on) { GameData::_pInstance()->_boundaryIsPain = on; }
void ScreenDevSettings::OnToggleMap(bool on) { GameData::_pInstance()->_miniMapVisible = on; }
void ScreenDevSettings::OnToggleManualFire(bool on) { GameData::_pInstance()->_manualFire = on; }
void ScreenDevSettings::OnToggleVirtualStick(bool on) { GameData::_pInstance()->_virtualJoystickVisible = on; }
void ScreenDevSettings::OnToggleNoAttack(bool on) { GameData::_pInstance()->_noAttack = on; }
void ScreenDevSettings::OnToggleNoMove(bool on) { GameData::_pInstance()->_noMove = on; }
void ScreenDevSettings::OnToggleAlternateIslandCam(bool on) { GameData::_pInstance()->_useIslandCameraV2 = on; }

// It may decide how ships sail.
void ScreenDevSettings::OnToggleShipWheel(bool on) {
    GameData::_pInstance()->_pShipsWheelSteering(on);
    // Read again after the setter, since that may have changed auto sail. Should the toggle report
    // this back, OnToggleAutoSail merely writes the same value once more.
    if (_togAutoSail) _togAutoSail->SetOn(GameData::_pInstance()->_autoSail);
}

// They are also told what they show at first.
void ScreenDevSettings::OnDropdownMaxPlayersValueChange(int entry) {
    // The reverse of the choice made in OnShowScreen: entry 1 gives 16, any other entry gives 8.
    const int players = entry == 1 ? 16 : 8;
    // Comes before the sound, so that showing the screen with 16 stored, which selects entry 1,
    // stays silent and writes nothing.
    if (GameData::_pInstance()->_pNumberPlayersMax() == players) return;
    GameData::_pInstance()->_pNumberPlayersMax(players);
    PlayGuiSound(eGuiSounds::GUI_CONFIRM);
}
void ScreenDevSettings::OnDropdownIslandRunnerJoystickModeValueChange(int entry) {
    // A plain cast without a range check: the entry must be one of those set in OnInitialise.
    const auto mode = eIslandRunnerJoystickMode(entry);
    // As with the number of players, an unchanged mode is neither written nor confirmed by a
    // sound.
    if (GameData::_pInstance()->_pIslandRunnerJoystickMode() == mode) return;
    GameData::_pInstance()->_pIslandRunnerJoystickMode(mode);
    PlayGuiSound(eGuiSounds::GUI_CONFIRM);
}
