/*
 * Lets a spectator move the camera left and right and see who runs. Screen buttons and keys both
 * end in Hold, which sets the two flags; Tick reads them and moves the camera as long as one is
 * set. The list of names is filled on showing, loses a row when a user leaves, and is emptied on
 * exit.
 */
#include "ui/race/ScreenIslandSpectator.h"

#include "engine/core/ViewExtensions.h"
#include "race/ControllerNetworkGameIsland.h"
#include "race/cameras/IslandRaceSpecterCam.h"
#include "ui/race/RacerNames.h"

DESCRIBE(ScreenIslandSpectator, ScreenWithCancel<ScreenIslandSpectator>, _racerNames, _goDevButton, OnBtnLeft,
         OnBtnRight, OnBtnDev)

static bool HasCamera() {
    // Existence is asked first, so _pInstance is not used without a camera. One that is switched
    // off counts as none.
    return IslandRaceSpecterCam::_pExists() && IslandRaceSpecterCam::_pInstance()->Object().IsActive();
}

void ScreenIslandSpectator::OnRegisterScreen() {
    ScreenWithCancel::OnRegisterScreen();
    // These handlers hold this screen, and _keys is its member. They are added once, at
    // registration, as adding them at each showing would pile them up.
    _keys._pOnJustPressedLeft.Add([this] { OnBtnLeft(true); });
    _keys._pOnJustReleasedLeft.Add([this] { OnBtnLeft(false); });
    _keys._pOnJustPressedRight.Add([this] { OnBtnRight(true); });
    _keys._pOnJustReleasedRight.Add([this] { OnBtnRight(false); });
}

void ScreenIslandSpectator::OnShowScreen() {
    ScreenWithCancel::OnShowScreen();
    // A button held when the screen last went would otherwise still move the camera.
    _leftDown = _rightDown = false;
    if (_racerNames) _racerNames->PopulateRacers();
    Extensions::Show(_goDevButton, false);
    ControllerNetworkGameIsland::_OnUserLeft.Add(this, &ScreenIslandSpectator::OnUserLeftGame);
}
void ScreenIslandSpectator::OnExitScreen() {
    ScreenWithCancel::OnExitScreen();
    ControllerNetworkGameIsland::_OnUserLeft.Remove(this, &ScreenIslandSpectator::OnUserLeftGame);
    if (_racerNames) _racerNames->ClearNames();
}

void ScreenIslandSpectator::Tick() {
    ScreenWithCancel::Tick();
    _keys.OnUpdate();
    // One flag is enough for the direction: true is left, and false can only mean right here, as
    // one of the two is down.
    if ((_leftDown || _rightDown) && HasCamera()) IslandRaceSpecterCam::_pInstance()->OnMoveLeftRight(_leftDown);
}

void ScreenIslandSpectator::Hold(bool& button, bool& other, bool down) {
    if (!HasCamera()) return;
    button = down;
    // With left held, pressing right clears left. Letting go of right then stops the camera, even
    // if left is still held, until left is pressed again.
    if (down) other = false;
}

void ScreenIslandSpectator::OnUserLeftGame(UserData& user) {
    if (_racerNames) _racerNames->RemoveRacer(user);
}

void ScreenIslandSpectator::OnBtnDev() {
    PlayGuiSound(eGuiSounds::GUI_CONFIRM);
    if (const auto& race = ControllerNetworkGameIsland::_pInstance()) race->FinishRaceEarly();
}
