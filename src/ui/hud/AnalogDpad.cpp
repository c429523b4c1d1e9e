/*
 * Reads both axes once, gives each direction its signed share, then fires the events for what has
 * changed since the last update.
 */
#include "ui/hud/AnalogDpad.h"

void AnalogDpad::OnUpdate() {
    const float across = Input::Axis(_horzAxis), upwards = Input::Axis(_vertAxis);
    _up.Take(upwards, _pressValueThreshold);
    _down.Take(-upwards, _pressValueThreshold);
    _left.Take(-across, _pressValueThreshold);
    _right.Take(across, _pressValueThreshold);
    const auto tell = [](const Direction& direction, const Event<>& onPressed, const Event<>& onReleased) {
        if (direction.IsJustPressed()) onPressed();
        if (direction.IsJustReleased()) onReleased();
    };
    // Told after all four directions are taken, so a handler that asks about another direction
    // gets this frame's answer.
    tell(_up, _pOnJustPressedUp, _pOnJustReleasedUp);
    tell(_down, _pOnJustPressedDown, _pOnJustReleasedDown);
    tell(_left, _pOnJustPressedLeft, _pOnJustReleasedLeft);
    tell(_right, _pOnJustPressedRight, _pOnJustReleasedRight);
}
