// Where somebody is on the track, and where the track leads him.
#pragma once

#include "race/WayPoint.h"

class ActorVisualBase;

// Whoever has one steps it each frame. It begins as soon as there is a track.
class TrackDataCollector {
public:
    struct TrackSplinePointData {
        WayPointRef _wpCurrent, _wpNext;
        float _segmentProportion = 0;  // of the way from one to the other
        float _splineUnit = 0;         // place on the path, in segments
        float _splineDistance = 0;     // metres from its start
        float _splineParametric = 0;   // share of its length
        Vec3 _posCentreSpline, _dirCentreSpline;
        Vec3 _posEdgeLeft, _posEdgeRight;
        float _trackWidth = 0;
        Vec3 _posOnWidthLine;        // the nearest point between the edges
        float _propPosOnWpLine = 0;  // the same, 0 at the left edge, 1 at the right one

        // Only of the point ahead. The distances are those where the way leaves one path and joins the next.
        float _centreOffsetDesired = 0;
        float _distAlongPreviousSplineAtBranch = 0, _distAlongNextSplineAtBranch = 0;

        bool _pNextWpOnDifferentSpline() const;
        bool _pNextWpHasLooped() const;
        void PlaceAlong(float unit);       // on the path of the current waypoint
        void SpanEdges(float proportion);  // from the current to the next waypoint, and beyond
    };

    explicit TrackDataCollector(ActorVisualBase& owner);
    void Initialise(const TrackSplinePointData* startingData = nullptr);
    void Update();

    // Sideways from the middle, -1 to 1; it gets there by and by, or at once.
    void SetLookAheadOffset(float offset, bool force);
    float _pCentreOffsetDesired() const { return _dataLookAheadTrack._centreOffsetDesired; }
    float _pCentreOffsetActual() const { return _offsetLookAheadActual; }

    // ---- where he is ----

    float _pDistTrackSpline() const { return _dataPositionTrack._splineDistance; }
    float _pPathParametric() const { return _dataPositionTrack._splineParametric; }
    float _pPropPosOnWpLine() const { return _dataPositionTrack._propPosOnWpLine; }
    float _pTrackWidth() const { return _dataPositionTrack._trackWidth; }
    bool _pOnRightSideOfTrack() const { return _onTrackRight; }
    Vec3 _pPosTrackSpline() const { return _dataPositionTrack._posCentreSpline; }
    Vec3 _pPosTrack() const { return _dataPositionTrack._posOnWidthLine; }
    Vec3 _pPosTrackBoundaryLeft() const { return _dataPositionTrack._posEdgeLeft; }
    Vec3 _pPosTrackBoundaryRight() const { return _dataPositionTrack._posEdgeRight; }
    Vec3 _pDirTrackSpline() const { return _dataPositionTrack._dirCentreSpline; }
    Vec3 _pDirTrackRight() const { return (_pPosTrackBoundaryRight() - _pPosTrackBoundaryLeft()).Normalised(); }
    Vec3 _pDirTrackLeft() const { return -_pDirTrackRight(); }
    Vec3 _pDirTrackNormal() const;
    // For use within this call only.
    const WayPoint* _pWayPointCurrent() const { return _dataPositionTrack._wpCurrent.Get(); }
    const WayPoint* _pWayPointNext() const { return _dataPositionTrack._wpNext.Get(); }
    TrackPath* _pTrackPathCurrent() const;

    // ---- where he is going ----

    Vec3 _pPosLookAhead() const { return _posLookAheadWithOffset; }
    Vec3 _pDirLookAhead() const { return _dataLookAheadTrack._dirCentreSpline; }
    const WayPoint* _pWayPointLookAhead() const { return _dataLookAheadTrack._wpCurrent.Get(); }
    const WayPoint* GetWpAheadOfUs(int numAhead) const;  // where the way forks, towards the point ahead

private:
    void UpdatePosition();
    void TakeWayThatHeRuns(float& unit);
    void UpdateLookAhead();
    bool CrossToNextPath();

    Ref<ActorVisualBase> _ownerVisual;
    bool _hasInitialised = false, _onTrackRight = false;
    float _offsetLookAheadActual = 0;
    TrackSplinePointData _dataPositionTrack, _dataLookAheadTrack;
    Vec3 _posLookAheadWithOffset;
};
