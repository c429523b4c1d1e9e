// Where those who make the game gather for the race; its host fills the room and begins.
#pragma once

#include "runtime/interface/Label.h"
#include "ui/frontend/LobbyNames.h"
#include "ui/frontend/ScreenLoadingWithCancel.h"

class ScreenLobbyDev : public ScreenLoadingWithCancel<ScreenLobbyDev> {
    DESCRIBED(ScreenLobbyDev)
public:
    // The host's: one more bot; the race begins for all.
    void OnBtnBot();
    void OnBtnStart();

protected:
    void OnShowScreen() override;
    void OnExitScreen() override;
    void Tick() override;

private:
    void ShowNumber();

    // Authored.
    Ref<Label> _txtNumberInLobby;
    Ref<SceneObject> _goBtnBot, _goBtnStart;
    Ref<LobbyNames> _lobbyNames;

    int _numPlayersInRoom = 0;
};
