// Counts down to the start of the race: "3", "2", "1", "GO!".
#pragma once

#include "runtime/animation/TweenPlayer.h"
#include "runtime/interface/Label.h"
#include "ui/frontend/ScreenWithCancel.h"

class ActorLogicCharacter;
class StartingOrderEntry;

class ScreenIslandPreStart : public ScreenWithCancel<ScreenIslandPreStart> {
    DESCRIBED(ScreenIslandPreStart)
public:
    void ShowRace();  // the player's runner may go

protected:
    void OnShowScreen() override;
    void OnExitScreen() override;
    void Tick() override;

private:
    void ListStarters();
    void ShowCount(float secondsLeft);

    // Authored; the rows stand in front as on the grid.
    Ref<StartingOrderEntry> _startEntryTemplate;
    Ref<Label> _txtCountDown;
    Ref<TweenPlayer> _tweenCountDown;  // with each new number

    std::vector<Ref<SceneObject>> _entries;
    Ref<ActorLogicCharacter> _localPlayer;
    bool _isOver = false;
};
