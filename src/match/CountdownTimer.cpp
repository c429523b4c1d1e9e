/*
 * Takes each frame's time off the seconds left and raises either a tick or the end, never both in
 * one frame.
 */
#include "match/CountdownTimer.h"

#include "runtime/core/Time.h"

void CountdownTimer::StartCountdown(float seconds, Callback<void()> onComplete) {
    _timer = seconds;
    _isCountdownRunning = true;
    _pOnCountdownFinished.Clear();
    if (onComplete) _pOnCountdownFinished.Add(std::move(onComplete));
}

void CountdownTimer::Update() {
    if (!_isCountdownRunning) return;
    _timer -= Time::Delta();
    _updateTime += Time::Delta();
    if (_timer <= 0) {
        // Cleared before the event, or a countdown begun by a listener would be stopped at once.
        _isCountdownRunning = false;
        _pOnCountdownFinished();
    } else if (_updateTime >= UPDATE_FREQ) {
        _updateTime = 0;
        _pOnCountdownTick(_timer);
    }
}
