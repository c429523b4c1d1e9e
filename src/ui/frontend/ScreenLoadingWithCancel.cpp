/*
 * Turns a spinner during a loading screen and lets the back button call the loading off, which
 * disconnects and loads the title.
 */
#include "ui/frontend/ScreenLoadingWithCancel.h"

#include "presentation/screens/ScreenHelper.h"
#include "runtime/core/Time.h"

DESCRIBE(ScreenLoadingSeaFromIsland, ScreenLoadingWithCancel<ScreenLoadingSeaFromIsland>)
DESCRIBE(ScreenLoadingIslandFromSea, ScreenLoadingWithCancel<ScreenLoadingIslandFromSea>)

template <class T>
void ScreenLoadingWithCancel<T>::Tick() {
    // The turn is scaled by the length of the frame: one of 0.1 s turns the spinner by -27,
    // whatever the frame rate.
    ScreenBaseProject<T>::Tick();
    // In real time: scenes change with the game's clock held.
    if (_spinner) _spinner->transform().Turn(Vec3::Forward(), -270 * Time::UnscaledDelta());
}

template <class T>
void ScreenLoadingWithCancel<T>::OnDeviceBackButtonPressed(bool& isHandled) {
    // Marks the press as handled and tests the old value in one step, so a press that was already
    // dealt with cancels nothing.
    if (!std::exchange(isHandled, true)) CancelMpProcedure();
}

template <class T>
void ScreenLoadingWithCancel<T>::CancelMpProcedure() {
    this->PlayGuiSound(ScreenBaseProject<>::eGuiSounds::GUI_CONFIRM);
    ScreenHelper::DisconnectAndLoadTitle();
}

template class ScreenLoadingWithCancel<ScreenLoadingSeaFromIsland>;
template class ScreenLoadingWithCancel<ScreenLoadingIslandFromSea>;
