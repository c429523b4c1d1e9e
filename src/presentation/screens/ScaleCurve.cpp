/*
 * Each step advances a clock and sets the target to its initial scale times the curve's value.
 */
#include "presentation/screens/ScaleCurve.h"

#include "runtime/core/Time.h"

bool ScaleCurve::Step(Transform& target) {
    const bool isOver = _curve.after == Curve::After::Stop && _time >= _curve.EndTime();
    if (_curve.keys.empty() || isOver) return false;
    _time += Time::UnscaledDelta();
    // While the time is below zero, the value at 0 holds.
    target.SetLocalScale(_initScale * _curve.At(std::max(0.f, _time)));
    return _time < _curve.EndTime();
}
