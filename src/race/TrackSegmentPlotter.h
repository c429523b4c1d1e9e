// Makes a track path of markers, a few in each frame.
#pragma once

#include "race/TrackPath.h"

class WayPointPlotter;

// For tools. New paths are children of its object, which stands unmoved in the scene.
class TrackSegmentPlotter : public Component {
    DESCRIBED(TrackSegmentPlotter)
public:
    enum class eState {
        IDLE = 0,
        VALIDATING = 1,
        TRANSLATING = 2,
        CALCULATING = 3,
        CREATING_PATH = 4,
        INVERTING_NORMALS = 5,
        REVERSING = 6,
    };

    void TranslatePointsIntoSpline();
    // Of the waypoints that are there, in place of the paths made of them so far.
    void InvertNormals();
    void ReverseWayPoints();
    void ClearAllData();

    bool _pIsWorking() const { return _stateCurrent != eState::IDLE; }
    std::string _pStatusString() const;
    const std::vector<WayPoint>& _pWps() const { return _wps; }

    void EachFrame() override;
    bool RunsInTools() const override { return true; }

private:
    struct Plot {
        Ref<Transform> _left, _centre, _right;
    };
    struct Stage;
    static const Stage STAGES[];
    const Stage& Current() const;

    void SwitchToState(eState state);
    bool BeginsAgain(eState state);
    size_t MarkerCount() const;
    size_t PlotCount() const { return _plots.size(); }
    size_t WpCount() const { return _wps.size(); }

    // One item of a stage each; false when it can't go on.
    bool Validate(size_t index);
    bool Translate(size_t index);
    bool Calculate(size_t index);
    bool InvertNormal(size_t index);
    bool SwapEdges(size_t index);
    void CreatePath();

    // Authored. The last: markers move to the middle between their edges.
    Ref<WayPointPlotter> _wayPointPlotter;
    bool _shouldLoop = false, _centreCentrePoints = false;

    eState _stateCurrent = eState::IDLE;
    size_t _indexCycle = 0;  // the next item of the stage
    std::vector<Plot> _plots;
    std::vector<WayPoint> _wps;
};
DESCRIBE_ENUM(TrackSegmentPlotter::eState, IDLE, VALIDATING, TRANSLATING, CALCULATING, CREATING_PATH, INVERTING_NORMALS,
              REVERSING)
