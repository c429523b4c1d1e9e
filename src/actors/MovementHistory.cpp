/*
 * Averages the last few steps of an actor and derives from them a speed and a multiplier that
 * stretches the answers. AddHistory recomputes it all with each step; the getters only multiply.
 */
#include "actors/MovementHistory.h"

#include "runtime/core/Time.h"

void MovementHistory::Clear() {
    _history.clear();
    _deltaTimeAverage = 0;
    _deltaPosAverage = _lastDeltaPos = {};
}

void MovementHistory::AddHistory(Vec3 deltaPos) {
    constexpr float least = 0.01f;  // m²: less has no direction
    // A dot product of zero or less means a turn of 90 degrees or more. Tiny steps are left out,
    // as their direction means nothing.
    if (_clearOn90 && deltaPos.LengthSqr() > least && _deltaPosAverage.LengthSqr() >= least &&
        Dot(deltaPos, _lastDeltaPos) <= 0)
        Clear();
    // The first step has none before it to measure from, so it counts as a quarter of a second.
    _history.push_back({deltaPos, _history.empty() ? 0.25f : float(Time::Now() - _lastTime)});
    while (int(_history.size()) > _historyLength) _history.pop_front();
    _lastTime = Time::Now();
    _lastDeltaPos = deltaPos;

    Step sum{};
    for (const Step& step : _history) {
        sum.move += step.move;
        sum.seconds += step.seconds;
    }
    _deltaPosAverage = sum.move / float(_history.size());
    _deltaTimeAverage = sum.seconds / float(_history.size());
    // Several steps within one frame take no time.
    _averageSpeed = _deltaTimeAverage > 0 ? _deltaPosAverage.Length() / _deltaTimeAverage : 0;
    const float part = _ownerMaxSpeed > 0 ? Clamp01(_averageSpeed / _ownerMaxSpeed) : 0;
    // With a boost of 0.5, half the greatest speed gives 1.25. Without a greatest speed it stays
    // 1.
    _deltaMultiplier = 1 + _maxAdditionalDeltaMultiplier * part;
}
