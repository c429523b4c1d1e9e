/*
 * Converts places on a curve between segments, metres and shares of its length, and finds the
 * place nearest to a point. The curve itself comes from the derived class through EvaluatePosition
 * and the limits. Conversions rest on two tables, filled by ResamplePath when a length is first
 * needed and kept until the sampling resolution changes or somebody invalidates them. Input from
 * outside the curve is first wrapped or clamped by the Standardize methods.
 */
#include "race/TrackPathBase.h"

#include <algorithm>
#include <limits>

DESCRIBE(TrackPathBase, Component, m_Resolution)

// ---- places in any unit ----

Vec3 TrackPathBase::EvaluatePositionAtUnit(float pos, PositionUnits units) const {
    return EvaluatePosition(ToNativePathUnits(pos, units));
}
Vec3 TrackPathBase::EvaluateTangentAtUnit(float pos, PositionUnits units) const {
    return EvaluateTangent(ToNativePathUnits(pos, units));
}
Quat TrackPathBase::EvaluateOrientationAtUnit(float pos, PositionUnits units) const {
    return EvaluateOrientation(ToNativePathUnits(pos, units));
}

float TrackPathBase::MaxUnit(PositionUnits units) const {
    switch (units) {
        case PositionUnits::Distance: return _pPathLength();
        case PositionUnits::Normalized: return 1;
        default: return _pMaxPos();
    }
}

// Between two samples of a table; its end behind the last one.
static float LookUp(const std::vector<float>& table, float index, float end) {
    // With a table of 0, 10, 30 an index of 1.5 gives 20; index 2 is the last sample and gives the
    // end.
    const auto i = size_t(std::max(index, 0.f));
    return i + 1 < table.size() ? Lerp(table[i], table[i + 1], index - float(i)) : end;
}

float TrackPathBase::FromPathNativeUnits(float pos, PositionUnits units) const {
    if (units == PositionUnits::PathUnits) return pos;
    // This check also measures the curve if need be, so the tables and step sizes below are filled
    // and the length is no zero divisor.
    if (!IsMeasurable()) return 0;
    const float distance = LookUp(m_PosToDistance, StandardizePos(pos) / m_cachedPosStepSize, m_PathLength);
    return units == PositionUnits::Normalized ? distance / m_PathLength : distance;
}

float TrackPathBase::ToNativePathUnits(float pos, PositionUnits units) const {
    if (units == PositionUnits::PathUnits) return pos;
    if (!IsMeasurable()) return _pMinPos();
    // On a closed curve a share of 1 wraps to the start; on an open one it stays at the end.
    const float distance = StandardizePathDistance(units == PositionUnits::Normalized ? pos * m_PathLength : pos);
    return _pMinPos() + LookUp(m_DistanceToPos, distance / m_cachedDistanceStepSize, _pMaxPos() - _pMinPos());
}

// ---- onto the curve ----

static float WrapRound(float value, float length) {
    // fmod keeps the sign: -1 on a length of 8 leaves -1, which becomes 7.
    const float rest = std::fmod(value, length);
    return rest < 0 ? rest + length : rest;
}

float TrackPathBase::StandardizePos(float pos) const {
    constexpr float SEAM = 0.0001f;
    const float end = _pMaxPos();
    // A curve without segments would make fmod divide by zero.
    if (end == 0) return 0;
    if (!_pLooped()) return Clamp(pos, 0, end);
    const float place = WrapRound(pos, end);
    // Just before the seam counts as the start, so rounding does not leave a place at the very end
    // of a closed curve.
    return place > end - SEAM ? 0 : place;
}

float TrackPathBase::StandardizePathDistance(float distance) const {
    const float length = _pPathLength();
    if (length < 0.00001f) return 0;
    return Clamp(_pLooped() ? WrapRound(distance, length) : distance, 0, length);
}

float TrackPathBase::StandardizeUnit(float pos, PositionUnits units) const {
    if (units == PositionUnits::PathUnits) return StandardizePos(pos);
    if (units == PositionUnits::Distance) return StandardizePathDistance(pos);
    const float length = _pPathLength();
    // A share of 1.25 becomes 0.25 on a closed curve and 1 on an open one.
    return length < 0.0001f ? 0 : StandardizePathDistance(length * pos) / length;
}

// ---- the nearest place ----

void TrackPathBase::Clip(float& from, float& to) const {
    // A closed curve may be searched across its seam, with places below zero or beyond the end.
    if (_pLooped()) return;
    from = std::max(from, _pMinPos());
    to = std::min(to, _pMaxPos());
}

// How far from a to b the point of that line lies that is nearest to p.
static float ShareAlong(Vec3 p, Vec3 a, Vec3 b) {
    const Vec3 way = b - a;
    // Two samples in nearly the same place count as their first one, which avoids dividing by
    // zero.
    return way.LengthSqr() < 0.0001f ? 0 : Clamp01(Dot(p - a, way) / way.LengthSqr());
}

float TrackPathBase::FindClosestPoint(Vec3 p, int startSegment, int searchRadius, int stepsPerSegment) const {
    float start = _pMinPos(), end = _pMaxPos();
    if (searchRadius >= 0) {
        // At most half the curve to each side, so that a large radius does not go round a closed
        // one several times.
        const float radius = std::floor(std::min(float(searchRadius), (end - start) * 0.5f));
        start = float(startSegment) - radius;
        end = float(startSegment) + radius + 1;
        Clip(start, end);
    }
    const int steps = std::clamp(stepsPerSegment == DEFAULT_STEPS ? m_Resolution : stepsPerSegment, 1, 100);
    float nearest = std::numeric_limits<float>::max(), place = float(startSegment), step = 1;
    // Each pass divides the step again: with 2 steps it is 0.5, 0.25 and 0.125 of a segment. The
    // nearest distance carries over, so a finer pass moves the place only when it finds something
    // nearer.
    for (int pass = 0; pass < (steps == 1 ? 1 : 3); ++pass) {
        step /= float(steps);
        Vec3 previous = EvaluatePosition(start);
        float sample = start;
        for (int i = 0; sample < end; ++i) {
            sample = start + float(i) * step;
            const Vec3 next = EvaluatePosition(sample);
            const float share = ShareAlong(p, previous, next);
            const float distance = (Lerp(previous, next, share) - p).LengthSqr();
            if (distance < nearest) {
                nearest = distance;
                // Counts back from the later sample: at 2.5 with a step of 0.5 and a share of 0.25
                // the place is 2.125.
                place = sample - (1 - share) * step;
            }
            previous = next;
        }
        // The next pass looks one step to either side of the best place so far.
        start = place - step;
        end = place + step;
        Clip(start, end);
    }
    return place;
}

// ---- its length ----

bool TrackPathBase::DistanceCacheIsValid() const {
    // Moved waypoints do not show here; only a change of resolution does. That is why whoever
    // alters the curve has to invalidate the cache.
    return _pMaxPos() == _pMinPos() ||
           (m_CachedSampleSteps > 0 && m_CachedSampleSteps == _pDistanceCacheSampleStepsPerSegment());
}

void TrackPathBase::InvalidateDistanceCache() const {
    m_DistanceToPos.clear();
    m_PosToDistance.clear();
    m_CachedSampleSteps = 0;
    m_PathLength = 0;
}

float TrackPathBase::_pPathLength() const {
    const int steps = _pDistanceCacheSampleStepsPerSegment();
    if (steps <= 0) return 0;
    if (!DistanceCacheIsValid()) ResamplePath(steps);
    return m_PathLength;
}

void TrackPathBase::ResamplePath(int stepsPerSegment) const {
    InvalidateDistanceCache();
    m_CachedSampleSteps = stepsPerSegment;
    m_cachedPosStepSize = 1 / float(std::max(1, stepsPerSegment));
    // Four segments at 20 steps make 80 intervals and 81 entries. Rounding makes up for the
    // inexact step size.
    const auto count = size_t(std::lround((_pMaxPos() - _pMinPos()) / m_cachedPosStepSize));
    m_PosToDistance.assign(count + 1, 0);
    m_DistanceToPos.assign(count + 1, 0);

    Vec3 previous = EvaluatePosition(_pMinPos());
    for (size_t i = 1; i <= count; ++i) {
        const Vec3 next = EvaluatePosition(_pMinPos() + float(i) * m_cachedPosStepSize);
        // Sums straight lines between samples, so the length never exceeds that of the true curve
        // but for rounding.
        m_PosToDistance[i] = m_PathLength += Distance(previous, next);
        previous = next;
    }

    m_cachedDistanceStepSize = count > 0 ? m_PathLength / float(count) : 0;
    // Turns the first table round. Both distances only rise, so the upper sample never has to go
    // back. With distances 0, 10, 30 and a position step of 0.5, the wanted 15 lies a quarter of
    // the way from 10 to 30, which gives place 0.625.
    for (size_t i = 1, above = 1; i <= count; ++i) {
        const float wanted = float(i) * m_cachedDistanceStepSize;
        while (above < count && m_PosToDistance[above] < wanted) ++above;
        const float low = m_PosToDistance[above - 1], high = m_PosToDistance[above];
        const float share = high > low ? (wanted - low) / (high - low) : 0;  // waypoints may lie in one place
        m_DistanceToPos[i] = m_cachedPosStepSize * (float(above - 1) + share);
    }
}
