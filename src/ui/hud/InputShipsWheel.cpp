/*
 * Turns a press or a drag on a wheel into an angle. The pointer events note what is going on, and
 * `EachFrame` does the turning: drag or press feeds the input amount, which is clamped, damped and
 * then added to the angle. A drag goes before a press. Letting go ends both, yet the wheel rolls
 * on while the input fades.
 */
#include "ui/hud/InputShipsWheel.h"

#include "runtime/core/Time.h"

DESCRIBE(InputShipsWheel, Component, _rotationSpeed, _maxRotation, _minPressTime, _deltaThreshold, _maxDragDelta,
         _maxInputAmount, _wheelToRotate, _TransCenter, _TransDirection)

Vec2 InputShipsWheel::_pDirection() const {
    if (!_TransCenter || !_TransDirection) return {};
    const Vec3 way = (_TransDirection->Position() - _TransCenter->Position()).Normalised();
    return {way.x, way.y};
}

void InputShipsWheel::StartDragging(Vec2 position) {
    _isDragging = true;
    _startDrag = position;
}

void InputShipsWheel::OnPointerDown(const PointerData& pointer) {
    _isPressing = true;
    _pressPos = {pointer.pressPoint.x, pointer.pressPoint.y};
}
void InputShipsWheel::OnPointerUp(const PointerData&) {
    _isDragging = _isPressing = false;
    _pressTimer = 0;
}
void InputShipsWheel::OnDragBegin(const PointerData& pointer) { StartDragging({pointer.point.x, pointer.point.y}); }
void InputShipsWheel::OnDrag(const PointerData& pointer) {
    _isDragging = true;
    _dragDelta = pointer.delta;
}

void InputShipsWheel::EachFrame() {
    if (_isDragging) TurnByDrag();
    if (_isPressing && !_isDragging) TurnByPress();
    // With the defaults a held press is clamped to 20 and damped to 18, which turns the wheel 180
    // degrees a second.
    _inputAmount = Clamp(_inputAmount, -_maxInputAmount, _maxInputAmount) * 0.9f;
    _eulerDegrees = Clamp(_eulerDegrees + _inputAmount * _rotationSpeed * Time::Delta(), -_maxRotation, _maxRotation);
    if (_wheelToRotate) _wheelToRotate->transform().SetRotation(Quat::FromEuler({0, 0, _eulerDegrees}));
    // Used up: without a new event the same movement would count again in the next frame.
    _dragDelta = {};
    _wasDragging = _isDragging;
}

void InputShipsWheel::TurnByDrag() {
    // The first frame of a drag is spared, as no movement may have come yet. After the stop a
    // pointer still held counts as a press in this same frame.
    if (_wasDragging && _dragDelta.LengthSqr() < _deltaThreshold) return StopDragging();
    if (_dragDelta.x == 0) return;
    // Above the middle a drag to the right turns it clockwise, below it the other way.
    const bool isAbove = _startDrag.y > transform().Position().y;
    const bool isClockwise = isAbove == (_dragDelta.x > 0);
    // Clockwise is negative, since the angle grows anticlockwise. With the default divisor a move
    // of 5 units adds 25 / 10 = 2.5.
    _inputAmount += _dragDelta.LengthSqr() / _maxDragDelta * (isClockwise ? -1.0f : 1.0f);
    if (isClockwise && _inputAmount > 0) _inputAmount = -_inputAmount;
}

void InputShipsWheel::TurnByPress() {
    _pressTimer += Time::Delta();
    if (_pressTimer > _minPressTime)
        _inputAmount += _pressPos.x > transform().Position().x ? -_maxInputAmount : _maxInputAmount;
}
