// For those who only watch the race: who runs, and a camera to move along the track.
#pragma once

#include "engine/core/AnalogDpad.h"
#include "ui/frontend/ScreenWithCancel.h"

class RacerNames;
class UserData;

class ScreenIslandSpectator : public ScreenWithCancel<ScreenIslandSpectator> {
    DESCRIBED(ScreenIslandSpectator)
public:
    // While they are held; the last one pressed counts.
    void OnBtnLeft(bool down) { Hold(_leftDown, _rightDown, down); }
    void OnBtnRight(bool down) { Hold(_rightDown, _leftDown, down); }
    void OnBtnDev();  // who leads has won

protected:
    void OnRegisterScreen() override;
    void OnShowScreen() override;
    void OnExitScreen() override;
    void Tick() override;

private:
    void Hold(bool& button, bool& other, bool down);
    void OnUserLeftGame(UserData& user);

    // Authored.
    Ref<RacerNames> _racerNames;
    Ref<SceneObject> _goDevButton;

    bool _leftDown = false, _rightDown = false;
    AnalogDpad _keys;
};
