// A path of the race: a curve through waypoints.
#pragma once

#include "race/TrackPathBase.h"
#include "race/WayPoint.h"

// A waypoint needs its place and the edges of the track; all else is found when it is not authored. Edges and places are
// compared with the world's: paths stand unmoved in the scene. Their objects' names differ.
class TrackPath : public TrackPathBase {
    DESCRIBED(TrackPath)
public:
    const std::string& _pName() const;
    bool IsSameTrack(const TrackPath& other) const { return _pName() == other._pName(); }

    const std::vector<WayPoint>& _pWayPoints() const { return _wayPoints; }
    int _pIndexWpMax() const { return int(_wayPoints.size()) - 1; }
    const WayPoint* WayPointAt(int index) const;      // none for another index
    const WayPoint* WayPointBefore(float pos) const;  // the last one up to there; the first or last beyond the ends

    float _pMinPos() const override { return 0; }
    float _pMaxPos() const override;
    bool _pLooped() const override { return _looped; }
    int _pDistanceCacheSampleStepsPerSegment() const override { return m_Resolution; }
    Vec3 EvaluatePosition(float pos) const override;
    Vec3 EvaluateTangent(float pos) const override;
    Quat EvaluateOrientation(float pos) const override;

    void OnCreation() override;

    // ---- for tools ----

    void SetWayPoints(std::vector<WayPoint> wayPoints, bool looped, int resolution);
    // Lets one waypoint lead smoothly from the last to the next one: its direction, tangent, normal and roll.
    static void LeadOn(std::vector<WayPoint>& wayPoints, size_t index, bool looped);
    void GenWpsFromManualSpline();  // all but places, tangents and rolls; the track has no width then
    void ClearWaypointFlags();
    struct Closest {
        Ref<TrackPath> path;  // none without any
        Vec3 point;
        Quat rotation;
        float pos = 0;  // in segments
    };
    static Closest FindClosestTrackPath(Vec3 position);

private:
    struct Segment {
        const WayPoint &from, &to;  // the same one on a waypoint
        float share;
        bool endsLap;
    };
    Segment SegmentAt(float pos) const;
    void OwnWayPoints();

    // Authored.
    bool _looped = false;  // from the last waypoint it goes on to the first
    std::vector<WayPoint> _wayPoints;
};
