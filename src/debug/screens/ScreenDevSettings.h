// Switches of the game's data, for those who make it.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"
#include "runtime/interface/Dropdown.h"
#include "runtime/interface/Slider.h"
#include "runtime/interface/Toggle.h"

// Handlers use GameData without a check, so it must exist before this screen is shown; the sound
// facade may be absent.
class ScreenDevSettings : public ScreenBaseProject<ScreenDevSettings> {
    DESCRIBED(ScreenDevSettings)
public:
    void OnBtnClose();
    void OnSliderVolumeMusic(float value);
    void OnSliderVolumeSfx(float value);
    // Until the game ends.
    void OnToggleAutoSail(bool on);
    void OnToggleBorder(bool on);
    void OnToggleMap(bool on);
    void OnToggleManualFire(bool on);
    void OnToggleVirtualStick(bool on);
    void OnToggleNoAttack(bool on);
    void OnToggleNoMove(bool on);
    // Belongs to _togAlternateHopCam, despite the different name: both deal with
    // _useIslandCameraV2.
    void OnToggleAlternateIslandCam(bool on);
    void OnToggleShipWheel(bool on);  // kept
    // Takes the position in the list, not the number of players: 1 means 16.
    void OnDropdownMaxPlayersValueChange(int entry);
    // Takes the enum's value as an int.
    void OnDropdownIslandRunnerJoystickModeValueChange(int entry);

protected:
    // Fills the joystick list, which OnShowScreen later selects from.
    void OnInitialise() override;
    void OnShowScreen() override;
    void OnDeviceBackButtonPressed(bool& isHandled) override;

private:
    // Authored; any may be missing.
    Ref<Label> _txtVersion;
    Ref<Slider> _sliderVolumeMusic, _sliderVolumeSfx;
    // OnShowScreen skips those that are null.
    Ref<Toggle> _togAutoSail, _togBorder, _togMap, _togManualFire, _togVirtualStick, _togNoAttack, _togNoMove,
        _togShipWheel, _togAlternateHopCam;
    Ref<Dropdown> _dropdownMaxPlayers;  // 8 and 16
    Ref<Dropdown> _dropdownIslandRunnerJoystickMode;
};
