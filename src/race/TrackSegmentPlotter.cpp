/*
 * Turns the markers below a WayPointPlotter into plots, then waypoints, then a TrackPath, in
 * stages that EachFrame runs for at most 50 items a frame. STAGES says for each working state how
 * many items there are, what is done with one and which state follows; _indexCycle is the place
 * within the current stage. A new track goes through the whole chain, while inverting and
 * reversing start from the waypoints kept in _wps and join it later on. Orders are ignored while a
 * stage runs, except for ClearAllData, which stops the work.
 */
#include "race/TrackSegmentPlotter.h"

#include <algorithm>

#include "race/WayPointPlot.h"
#include "race/WayPointPlotter.h"
#include "runtime/core/DateTime.h"
#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(TrackSegmentPlotter, Component, _wayPointPlotter, _shouldLoop, _centreCentrePoints, TranslatePointsIntoSpline,
         InvertNormals, ReverseWayPoints, ClearAllData)

static constexpr size_t ITERATIONS_PER_UPDATE = 50;
static constexpr int SPLINE_STEPS_DEFAULT = 5;

static void Tell(const std::string& text) { Log::Info("TrackSegmentPlotter - " + text); }

// ---- stages ----

struct TrackSegmentPlotter::Stage {
    eState state;
    const char *status, *complete;
    size_t (TrackSegmentPlotter::*count)() const;
    bool (TrackSegmentPlotter::*work)(size_t index);  // none: it is done at once
    eState next;
};
// IDLE has no row, so Current may be called only while _pIsWorking holds. Reversing goes back
// through CALCULATING, since the waypoints then follow each other in the other order; inverted
// normals go straight on to the path.
const TrackSegmentPlotter::Stage TrackSegmentPlotter::STAGES[] = {
    {eState::VALIDATING, "Validating, ", "plots generated, ", &TrackSegmentPlotter::MarkerCount,
     &TrackSegmentPlotter::Validate, eState::TRANSLATING},
    {eState::TRANSLATING, "Translating to WPs, ", "plots translated to positions, ", &TrackSegmentPlotter::PlotCount,
     &TrackSegmentPlotter::Translate, eState::CALCULATING},
    {eState::CALCULATING, "Calculating Directions, ", "positions used to calcualte direction vectors, ",
     &TrackSegmentPlotter::WpCount, &TrackSegmentPlotter::Calculate, eState::CREATING_PATH},
    {eState::CREATING_PATH, "Creating Path Spine, ", "waypoints added to spline path, ", &TrackSegmentPlotter::WpCount,
     nullptr, eState::IDLE},
    {eState::INVERTING_NORMALS, "Inverting Normals, ", "normals inverted, ", &TrackSegmentPlotter::WpCount,
     &TrackSegmentPlotter::InvertNormal, eState::CREATING_PATH},
    {eState::REVERSING, "Reversing Edges, ", "bounds reversed, ", &TrackSegmentPlotter::WpCount,
     &TrackSegmentPlotter::SwapEdges, eState::CALCULATING}};

const TrackSegmentPlotter::Stage& TrackSegmentPlotter::Current() const {
    return *std::ranges::find(STAGES, _stateCurrent, &Stage::state);
}

void TrackSegmentPlotter::SwitchToState(eState state) {
    Tell("Stage Change, " + ToText(state));
    _stateCurrent = state;
    // The index is shared by all stages, so each has to begin at 0, or it would skip its first
    // items.
    _indexCycle = 0;
}

void TrackSegmentPlotter::EachFrame() {
    if (!_pIsWorking()) return;
    const Stage& stage = Current();
    const size_t count = (this->*stage.count)();
    // With 120 markers the ends are 50, 100 and 120, so validating takes three frames and the next
    // stage begins in the frame after. The count is asked anew each frame, as markers may come or
    // go meanwhile. A stage without work has its end at the count at once.
    const size_t end = stage.work ? std::min(count, _indexCycle + ITERATIONS_PER_UPDATE) : count;
    // One failed item ends the whole order; what the stages have stored by then stays.
    for (; stage.work && _indexCycle < end; ++_indexCycle)
        if (!(this->*stage.work)(_indexCycle)) return SwitchToState(eState::IDLE);
    if (end < count) return;
    if (stage.state == eState::CREATING_PATH) CreatePath();
    Tell(stage.complete + std::to_string(count));
    SwitchToState(stage.next);
}

std::string TrackSegmentPlotter::_pStatusString() const {
    if (!_pIsWorking()) return "Waiting For Instruction";
    const Stage& stage = Current();
    return stage.status + std::to_string(_indexCycle) + "/" + std::to_string((this->*stage.count)());
}

// ---- orders ----

size_t TrackSegmentPlotter::MarkerCount() const {
    return _wayPointPlotter ? size_t(_wayPointPlotter->transform().ChildCount()) : 0;
}

void TrackSegmentPlotter::TranslatePointsIntoSpline() {
    if (_pIsWorking()) return;
    if (!_wayPointPlotter) return Log::Error("TrackSegmentPlotter - No WayPointPlotter set.");
    if (MarkerCount() < 2) return Log::Error("TrackSegmentPlotter - Must be more than one point to translate.");
    _plots.clear();
    SwitchToState(eState::VALIDATING);
}

// The common start of both orders on waypoints that exist. True only when the stage has been set,
// so ReverseWayPoints turns the list round once for each run, before the first SwapEdges.
bool TrackSegmentPlotter::BeginsAgain(eState state) {
    if (_pIsWorking()) return false;
    if (_wps.empty()) return Log::Warning("TrackSegmentPlotter - No way points exists, create them first. "), false;
    for (const Transform* const path : transform().Children()) Destroy(path->Object());
    SwitchToState(state);
    return true;
}
void TrackSegmentPlotter::InvertNormals() { BeginsAgain(eState::INVERTING_NORMALS); }
void TrackSegmentPlotter::ReverseWayPoints() {
    if (BeginsAgain(eState::REVERSING)) std::ranges::reverse(_wps);
}

void TrackSegmentPlotter::ClearAllData() {
    _plots.clear();
    _wps.clear();
    _stateCurrent = eState::IDLE;
    for (const Transform* const path : transform().Children()) Destroy(path->Object());
}

// ---- work ----

bool TrackSegmentPlotter::Validate(size_t index) {
    Transform& marker = _wayPointPlotter->transform().Child(int(index));
    const auto* const plot = marker.Object().Get<WayPointPlot>();
    if (!plot) {
        Log::Warning("TrackSegmentPlotter - no WayPointPlot component found in wayPointPlotter child");
        return false;
    }
    // An edge that is not set comes back as the marker itself, so both are there in any case.
    Transform &left = plot->_pTransLeftBound(), &right = plot->_pTransRightBound();
    if (_centreCentrePoints) marker.SetPosition(Lerp(left.Position(), right.Position(), 0.5f));
    _plots.push_back({left, marker, right});
    return true;
}

bool TrackSegmentPlotter::Translate(size_t index) {
    const Plot& plot = _plots[index];
    if (!plot._left || !plot._centre || !plot._right) return false;  // somebody has taken the marker away
    // The old waypoints last until the first new one is due, so a failed validation leaves them
    // usable.
    if (index == 0) _wps.clear();
    WayPoint& wp = _wps.emplace_back();
    wp._position = plot._centre->Position();
    wp._posEdgeLeft = plot._left->Position();
    wp._posEdgeRight = plot._right->Position();
    return true;
}

bool TrackSegmentPlotter::Calculate(size_t index) {
    TrackPath::LeadOn(_wps, index, _shouldLoop);
    return true;
}

bool TrackSegmentPlotter::InvertNormal(size_t index) {
    _wps[index]._upNormal = -_wps[index]._upNormal;
    return true;
}
bool TrackSegmentPlotter::SwapEdges(size_t index) {
    // Seen in the other direction left is right; without this _pRight would point to the wrong
    // side.
    std::swap(_wps[index]._posEdgeLeft, _wps[index]._posEdgeRight);
    return true;
}

void TrackSegmentPlotter::CreatePath() {
    // The waypoints stay in _wps after this, as InvertNormals and ReverseWayPoints work on them.
    SceneObject& object = SceneObject::Create("BOUNDS_" + ToText(DateTime::Now()), &Object());
    object.Add<TrackPath>().SetWayPoints(_wps, _shouldLoop, SPLINE_STEPS_DEFAULT);
}
