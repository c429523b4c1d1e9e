// What a runner sees and touches in the race.
#pragma once

#include "actors/MatchDisplay.h"
#include "ui/frontend/ScreenWithCancel.h"

class ActorLogicCharacter;
class DPad;
class GameEventPanel;
class Label;

// The race tells its news through it.
class ScreenIslandInGame : public ScreenWithCancel<ScreenIslandInGame>, public MatchDisplay {
    DESCRIBED(ScreenIslandInGame)
public:
    const Ref<GameEventPanel>& _pGameEventPanel() const { return _gameEventPanel; }

    void AddNews(const std::string& text, eNewsIcon icon) override;

    // ---- by its controls ----

    void OnDragStart(const PointerData& pointer);
    using ScreenWithCancel::OnDragEnd;
    void OnDragEnd();
    void OnBtnJumpPressed() { HoldJump(true); }
    void OnBtnJumpReleased() { HoldJump(false); }
    void OnBtnDev();  // the player has won

protected:
    void OnShowScreen() override;
    void OnExitScreen() override;
    void OnDeviceBackButtonPressed(bool& isHandled) override { isHandled = true; }  // hit in the heat of the race

private:
    void HoldJump(bool held) const;
    void OnCharacterPositionsChanged();
    void OnCurrentRacePosChanged(ActorLogicCharacter& runner);
    void OnGoldChanged(double balance);

    // Authored.
    Ref<DPad> _dpad;
    Ref<RectangleTransform> _steeringArea;
    Ref<Label> _txtPlayerPos, _txtCoins, _txtPlayerCount;
    Ref<SceneObject> _goDevButton;
    Ref<GameEventPanel> _gameEventPanel;

    Ref<ActorLogicCharacter> _actorLocal;
    Ref<MatchDisplay> _displayAtSea;
    double _gold = 0;  // the player's, when it changed last
    double _coinsCollectedThisGame = 0;
};
