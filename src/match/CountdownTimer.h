// Counts seconds down, told by its owner when to go on.
#pragma once

#include "runtime/core/Event.h"

class CountdownTimer {
public:
    static constexpr float UPDATE_FREQ = 1;  // seconds between two ticks

    Event<> _pOnCountdownFinished;
    Event<float> _pOnCountdownTick;  // the seconds left; not in the last frame

    void StartCountdown(float seconds, Callback<void()> onComplete);  // forgets who waited for an earlier end
    void Update();                                                    // each frame
    bool _pIsCountdownRunning() const { return _isCountdownRunning; }
    float _pTimeRemaining() const { return _timer; }

private:
    bool _isCountdownRunning = false;
    float _timer = 0, _updateTime = UPDATE_FREQ;
};
