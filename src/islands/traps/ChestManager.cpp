/*
 * Moves the chest through a cycle: by default 10 seconds hidden, 5 of warning and 10 showing.
 * EachFrame measures the stay, and _pState resets the clock and passes the change on to the chest.
 * A kill uses the same setter to go to hidden early.
 */
#include "islands/traps/ChestManager.h"

#include "islands/traps/Chest.h"
#include "runtime/core/Time.h"

DESCRIBE(ChestManager, Component, _chest, _appearanceIntervalSeconds, _preWarnHintDurationSeconds, _chestTimeoutSeconds,
         Property(_pIsUpdateEnabled))

void ChestManager::OnCreation() {
    if (_chest) _chest->OnKilled.Add(this, &ChestManager::OnChestKilled);
}
void ChestManager::OnDestruction() {
    if (_chest) _chest->OnKilled.Remove({this, &ChestManager::OnChestKilled});
}

void ChestManager::_pState(eState state) {
    // Setting the current state again does not restart its clock.
    if (state == _state) return;
    const eState before = std::exchange(_state, state);
    _timeInCurrentState = 0;
    if (!_chest) return;
    if (before == eState::WARNING) _chest->_pIsPreWarnHintActive(false);
    if (state == eState::WARNING) _chest->_pIsPreWarnHintActive(true);
    else if (state == eState::SHOWING) _chest->Show();
    else _chest->Hide();
}

void ChestManager::EachFrame() {
    struct Stay {
        float seconds;
        eState next;
    };
    const Stay stays[] = {{_appearanceIntervalSeconds, eState::WARNING},
                          {_preWarnHintDurationSeconds, eState::SHOWING},
                          {_chestTimeoutSeconds, eState::HIDDEN}};
    // The state's value is the index, so the rows must keep the enum's order.
    const Stay& stay = stays[size_t(_state)];
    // Time is added after this test, so a limit reached now takes effect in the next frame.
    if (_timeInCurrentState >= stay.seconds) _pState(stay.next);
    if (_isUpdateEnabled) _timeInCurrentState += Time::Delta();
}
