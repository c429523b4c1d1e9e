/*
 * Turns a press into a position between 0 and 1 that moves with time; the value is read from the
 * curve of the current direction.
 */
#include "ui/hud/AnalogButton.h"

#include "runtime/core/Maths.h"
#include "runtime/core/Time.h"

DESCRIBE(AnalogButtonParams, void, _downTime, _downCurve, _upTime, _upCurve)
DESCRIBE(AnalogButton, Component, _params, _oppositeButton, _isToggle, OnPressed, OnReleased)

void AnalogButtonCore::SetFullyUp() {
    _buttonDown = false;
    _currTime = 0;
}

void AnalogButtonCore::Update(bool buttonDown, float dt) {
    _buttonDown = buttonDown;
    const float time = buttonDown ? _params._downTime : _params._upTime;
    // With a time of 0.5 and a dt of 0.1 the step is 0.2, so five such frames go all the way. A
    // time of 0 goes there in one step and avoids the division.
    const float way = time > 0 ? dt / time : 1;
    _currTime = Clamp01(_currTime + (buttonDown ? way : -way));
}

void AnalogButton::OnPressed() {
    _buttonDown = !_isToggle || !_buttonDown;
    // No time passes here, but the curve changes at once, and a time of 0 already jumps to the
    // end.
    _core.Update(_buttonDown, 0);
}
void AnalogButton::OnReleased() {
    if (_isToggle) return;
    _buttonDown = false;
    _core.Update(false, 0);
}
void AnalogButton::EachFrame() {
    if (_oppositeButton && _oppositeButton->_buttonDown && !_buttonDown) _core.SetFullyUp();
    _core.Update(_buttonDown, Time::Delta());
}
