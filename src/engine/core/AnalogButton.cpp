/*
 * Turns a pressed or released button into a value that glides between 0 and 1. The events set the
 * state, and each frame moves the value towards it.
 */
#include "engine/core/AnalogButton.h"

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
    const float goal = buttonDown ? 1 : 0, time = buttonDown ? _params._downTime : _params._upTime;
    // With a time of 0.5 and a dt of 0.1 the value moves by 0.2. A time of zero or less jumps to
    // the goal and avoids the division.
    _currTime = time > 0 ? MoveTowards(_currTime, goal, dt / time) : goal;
}

void AnalogButton::EachFrame() {
    if (_oppositeButton && _oppositeButton->_buttonDown && !_buttonDown) _core.SetFullyUp();
    _core.Update(_buttonDown, Time::Delta());
}

void AnalogButton::OnPressed() {
    _buttonDown = !_isToggle || !_buttonDown;
    // A dt of 0 passes the new state on without moving the value, unless its time is zero.
    _core.Update(_buttonDown, 0);
}
void AnalogButton::OnReleased() {
    if (_isToggle) return;
    _buttonDown = false;
    _core.Update(false, 0);
}
