// Who takes part in the next battle.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"
#include "ui/frontend/LobbyNames.h"
#include "ui/frontend/UIGameModeBanner.h"

// The screen of those waiting for a battle. Each authored reference may be left empty; the code
// tests it before use, and new code has to do the same.
class ScreenLobbySeaBattle : public ScreenBaseProject<ScreenLobbySeaBattle> {
    DESCRIBED(ScreenLobbySeaBattle)
public:
    // The host's: one more bot; no more waiting.
    void OnBtnBot();
    void OnBtnStart();
    void GoBack() override;

protected:
    void OnShowScreen() override;
    void OnExitScreen() override;
    void Tick() override;
    bool _pShowLayerFrontEndCommon() const override { return true; }
    void ConfigureLayerFrontEndCommon() override;

private:
    void ShowEventDescription();
    void UpdateNumberInLobby();

    // Authored.
    Ref<Label> _txtNumberInLobby, _txtEventInfo;
    Ref<SceneObject> _goBtnBot, _goBtnStart, _goDevButtons, _goEventDescPanel;
    Ref<LobbyNames> _lobbyNames;
    Ref<UIGameModeBanner> _gameModeBanner;

    // The number UpdateNumberInLobby last saw. Tick compares the room with it, so it must be set
    // whenever the text is.
    int _prevNumPlayersInRoom = 0;
};
