// A curve through the world that knows how long it is.
#pragma once

#include <vector>

#include "runtime/core/Component.h"
#include "runtime/core/Enum.h"
#include "runtime/core/Maths.h"

// Places on it are counted in segments: 2.5 is half way along the third one. Lengths are measured when they are first
// asked for; whoever changes the curve says so.
class TrackPathBase : public Component {
    DESCRIBED(TrackPathBase)
public:
    enum class PositionUnits {
        PathUnits = 0,   // segments
        Distance = 1,    // metres from the start
        Normalized = 2,  // share of the whole length
    };

    // ---- what a curve says of itself; places in segments, answers in the world ----

    virtual float _pMinPos() const = 0;
    virtual float _pMaxPos() const = 0;
    virtual bool _pLooped() const = 0;
    virtual int _pDistanceCacheSampleStepsPerSegment() const = 0;
    virtual Vec3 EvaluatePosition(float pos) const = 0;
    virtual Vec3 EvaluateTangent(float pos) const = 0;  // not of unit length
    virtual Quat EvaluateOrientation(float pos) const = 0;

    // ---- places in any unit ----

    Vec3 EvaluatePositionAtUnit(float pos, PositionUnits units) const;
    Vec3 EvaluateTangentAtUnit(float pos, PositionUnits units) const;
    Quat EvaluateOrientationAtUnit(float pos, PositionUnits units) const;
    float ToNativePathUnits(float pos, PositionUnits units) const;
    float FromPathNativeUnits(float pos, PositionUnits units) const;
    float MinUnit(PositionUnits units) const { return units == PositionUnits::PathUnits ? _pMinPos() : 0; }
    float MaxUnit(PositionUnits units) const;

    // Onto the curve: once more round a closed one, to the nearer end of an open one.
    float StandardizePos(float pos) const;
    float StandardizeUnit(float pos, PositionUnits units) const;
    float StandardizePathDistance(float distance) const;

    // The place nearest to a point, by a search in ever finer steps: of the whole curve, or of so many segments to both
    // sides of one. The answer lies a step before the range when nothing in it is nearer than its beginning.
    static constexpr int WHOLE_PATH = -1, DEFAULT_STEPS = -1;
    float FindClosestPoint(Vec3 p, int startSegment, int searchRadius, int stepsPerSegment) const;

    // ---- its length ----

    float _pPathLength() const;  // metres
    bool DistanceCacheIsValid() const;
    void InvalidateDistanceCache() const;
    void ResamplePath(int stepsPerSegment) const;

protected:
    int m_Resolution = 20;  // authored: samples in a segment

private:
    bool IsMeasurable() const { return _pDistanceCacheSampleStepsPerSegment() > 0 && _pPathLength() >= 0.0001f; }
    void Clip(float& from, float& to) const;  // an open curve ends somewhere

    // Samples at equal steps: the place for a distance, and the distance for a place.
    mutable std::vector<float> m_DistanceToPos, m_PosToDistance;
    mutable int m_CachedSampleSteps = 0;  // in a segment; 0: not measured
    mutable float m_PathLength = 0, m_cachedPosStepSize = 0, m_cachedDistanceStepSize = 0;
};
DESCRIBE_ENUM(TrackPathBase::PositionUnits, PathUnits, Distance, Normalized)
