// When the chest in the sea comes up: hidden, announced, shown, and so on.
#pragma once

#include "engine/core/ControllerBase.h"

class Chest;

class ChestManager : public ControllerBase<ChestManager> {
    DESCRIBED(ChestManager)
public:
    enum class eState { HIDDEN = 0, WARNING = 1, SHOWING = 2 };

    const Ref<Chest>& _pChest() const { return _chest; }
    bool _pIsUpdateEnabled() const { return _isUpdateEnabled; }  // else it stays as it is
    void _pIsUpdateEnabled(bool enabled) { _isUpdateEnabled = enabled; }
    eState _pState() const { return _state; }
    void _pState(eState state);

    void OnCreation() override;
    void OnDestruction() override;
    void EachFrame() override;

private:
    void OnChestKilled() { _pState(eState::HIDDEN); }

    // Authored.
    Ref<Chest> _chest;
    float _appearanceIntervalSeconds = 10, _preWarnHintDurationSeconds = 5, _chestTimeoutSeconds = 10;
    bool _isUpdateEnabled = false;

    float _timeInCurrentState = 0;  // seconds
    eState _state = eState::HIDDEN;
};
