/*
 * Turns a chain of cubic curves, kept as points in own space, into a group of linked nodes in the
 * world. Neighbouring curves share their end point, so n curves have 3n + 1 points and n + 1
 * modes, one for each end. Edits of single points and modes finish with EnforceMode, which brings
 * the handles at an end in line. PlotNodes throws away the last group, measures the curve and
 * makes a new group.
 */
#include "ai/navigation/PathSpline.h"

#include <algorithm>

#include "runtime/core/Application.h"
#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Text.h"
#include "runtime/physics/Physics.h"

DESCRIBE(PathSpline, Component, _points, _modes, _traverseNodeBehaveDefault, _loop, _twoWay, _nodeSpacing,
         _heightOffFloor, _groundLayers, _nodeGroup)

// ---- curves ----

Vec3 PathSplineTools::GetPoint(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, float t) {
    t = std::clamp(t, 0.f, 1.f);
    const float rest = 1 - t;
    return p0 * (rest * rest * rest) + p1 * (3 * rest * rest * t) + p2 * (3 * rest * t * t) + p3 * (t * t * t);
}
Vec3 PathSplineTools::GetFirstDerivative(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, float t) {
    t = std::clamp(t, 0.f, 1.f);
    const float rest = 1 - t;
    return (p1 - p0) * (3 * rest * rest) + (p2 - p1) * (6 * rest * t) + (p3 - p2) * (3 * t * t);
}
Vec3 PathSplineTools::GetPoint(Vec3 p0, Vec3 p1, Vec3 p2, float t) {
    t = std::clamp(t, 0.f, 1.f);
    const float rest = 1 - t;
    return p0 * (rest * rest) + p1 * (2 * rest * t) + p2 * (t * t);
}
Vec3 PathSplineTools::GetFirstDerivative(Vec3 p0, Vec3 p1, Vec3 p2, float t) {
    return (p1 - p0) * (2 * (1 - t)) + (p2 - p1) * (2 * t);
}

std::pair<int, float> PathSpline::CurveAt(float t) const {
    // Taken apart since the formula below would point past the last curve: with 7 points t = 1
    // gives {3, 1}, the end of the second curve, while 0.75 is 1.5 curves along and gives {3,
    // 0.5}.
    if (t >= 1) return {_pControlPointCount() - 4, 1.f};
    const float along = std::max(t, 0.f) * float(_pCurveCount());
    return {int(along) * 3, along - std::floor(along)};
}
Vec3 PathSpline::GetPoint(float t) const {
    const auto [i, share] = CurveAt(t);
    return transform().PointToWorld(PathSplineTools::GetPoint(GetControlPoint(i), GetControlPoint(i + 1),
                                                              GetControlPoint(i + 2), GetControlPoint(i + 3), share));
}
Vec3 PathSpline::GetVelocity(float t) const {
    const auto [i, share] = CurveAt(t);
    return transform().VectorToWorld(PathSplineTools::GetFirstDerivative(
        GetControlPoint(i), GetControlPoint(i + 1), GetControlPoint(i + 2), GetControlPoint(i + 3), share));
}

// ---- its points ----

void PathSpline::Reset() {
    _points = {{1, 0, 0}, {2, 0, 0}, {3, 0, 0}, {4, 0, 0}};
    _modes = {ePointControlMode::FREE, ePointControlMode::FREE};
}
void PathSpline::BeforeFirstFrame() {
    if (!Application::IsPlaying() && _points.empty()) Reset();
}

Vec3 PathSpline::GetControlPoint(int index) const {
    return index >= 0 && index < _pControlPointCount() ? _points[size_t(index)] : Vec3();
}

void PathSpline::SetControlPoint(int index, Vec3 point) {
    const int last = _pControlPointCount() - 1;
    const Vec3 moved = point - _points.at(size_t(index));
    const bool isSeam = _loop && (index == 0 || index == last);
    if (index % 3 == 0) {
        // At the seam of a loop the neighbours lie at both ends of the list: with 7 points, moving
        // 0 or 6 takes 5 and 1 along.
        const int before = isSeam ? last - 1 : index - 1, after = isSeam ? 1 : index + 1;
        if (before >= 0) _points[size_t(before)] += moved;
        if (after <= last) _points[size_t(after)] += moved;
    }
    _points[size_t(index)] = point;
    if (isSeam) _points.front() = _points.back() = point;
    EnforceMode(index);
}

void PathSpline::EnforceMode(int index) {
    const size_t modeIndex = ModeOf(index);
    const ePointControlMode mode = _modes.at(modeIndex);
    // An open end has only one handle, so there is nothing to match.
    const bool isOpenEnd = !_loop && (modeIndex == 0 || modeIndex == _modes.size() - 1);
    if (mode == ePointControlMode::FREE || isOpenEnd) return;
    const int middle = int(modeIndex) * 3, last = _pControlPointCount() - 1;
    const int before = middle > 0 ? middle - 1 : last - 1, after = middle < last ? middle + 1 : 1;
    // The handle that was touched stays and the other one follows; for the end itself the one
    // before it stays. With 7 points, index 4 turns about 3 and sets 2; index 3 keeps 2 and sets
    // 4.
    const int fixed = index <= middle ? before : after, enforced = index <= middle ? after : before;
    const Vec3 centre = GetControlPoint(middle);
    Vec3 tangent = centre - GetControlPoint(fixed);
    // Aligned keeps the other handle's own length; mirrored takes over the length of the fixed
    // one.
    if (mode == ePointControlMode::ALIGNED)
        tangent = tangent.Normalised() * Distance(centre, GetControlPoint(enforced));
    _points[size_t(enforced)] = centre + tangent;
}

void PathSpline::SetControlPointMode(int index, ePointControlMode mode) {
    const size_t modeIndex = ModeOf(index);
    _modes.at(modeIndex) = mode;
    if (_loop && (modeIndex == 0 || modeIndex == _modes.size() - 1)) _modes.front() = _modes.back() = mode;
    EnforceMode(index);
}

void PathSpline::AddCurve() {
    if (_points.empty()) return Reset();
    const Vec3 end = _points.back();
    for (const float far : {1.f, 2.f, 3.f}) _points.push_back(end + Vec3{far, 0, 0});
    _modes.push_back(_modes.back());
    // The old end has become a join: of 7 points that is 3, and unless its mode is free, the new
    // handle 4 is brought in line with 2.
    EnforceMode(_pControlPointCount() - 4);
    if (_loop) _pLoop(true);
}

void PathSpline::_pLoop(bool loop) {
    _loop = loop;
    if (!loop || _points.empty()) return;
    _modes.back() = _modes.front();
    // Moves the first point nowhere, but makes SetControlPoint put the last one onto it and match
    // the handles at the seam.
    SetControlPoint(0, _points.front());
}

void PathSpline::WrapToFloor() {
    constexpr float From = 500, Length = 1000;  // metres above it, and down from there
    for (Vec3& point : _points) {
        // Finds ground up to 500 metres above or below the point, the highest first; without a hit
        // the point stays where it is.
        const auto hit = Physics::Ray(transform().PointToWorld(point) + Vec3::Up() * From, -Vec3::Up(), Length,
                                      uint32_t(_groundLayers), Triggers::Count);
        if (hit) point = transform().PointToLocal(hit->point + Vec3::Up() * _heightOffFloor);
    }
}

// ---- nodes ----

static void Tell(const std::string& text) { Log::Info("TovakZimoInterface - " + text); }

int PathSpline::CalculateTotalNodesToMake() {
    constexpr int Steps = 100;
    Tell("Calculating Current Length of Spline with step size of: " + ToText(1.f / Steps));
    float length = 0;
    // The sum of straight pieces is never longer than the curve, so the count errs towards fewer
    // nodes.
    for (int i = 0; i < Steps; ++i) length += Distance(GetPoint(float(i) / Steps), GetPoint(float(i + 1) / Steps));
    Tell("Spline estimated to be: " + ToText(length));
    Tell("Node Spacing Set to be: " + ToText(_nodeSpacing));
    if (_nodeSpacing <= 0) return Tell("Node spacing is either 0 or negative, can not create nodes."), 0;
    if (_nodeSpacing > length) return Tell("Spline is shorter than node spacing, no nodes will be made."), 0;
    const int count = int(length / _nodeSpacing);
    Tell(Format("Spacing and Lenth will allow for {0} nodes. ({1})", count, length / _nodeSpacing));
    return count;
}

void PathSpline::DeleteNodes() {
    Tell("Deleting Old Nodes");
    if (_nodeGroup) Destroy(_nodeGroup->Object());
    _nodeGroup = nullptr;
}

void PathSpline::PlotNodes() {
    Tell("Request To Plot New Nodes");
    // Comes before the count, so the old nodes are gone even when no new ones can be made.
    DeleteNodes();
    const int count = _points.empty() ? 0 : CalculateTotalNodesToMake();
    if (count == 0) return;
    Tell(std::string("Nodes will have 2 way links: ") + (_twoWay ? "True" : "False"));
    SceneObject& object = SceneObject::Create("PathNodeGroup_" + Object().Name, Object().Parent());
    object.transform().SetPosition(transform().Position());
    _nodeGroup = object.Add<PathNodeGroup>();
    const auto link = [this](int from, int to) {
        for (const auto& [a, b] : {std::pair(from, to), std::pair(to, from)}) {
            if (a == to && !_twoWay) continue;
            NodeLink& made = _nodeGroup->MakeLink(a, b);
            if (_traverseNodeBehaveDefault != 0) made._traverseLinkBehaviour = _traverseNodeBehaveDefault;
        }
    };
    for (int i = 0; i < count; ++i) {
        // Even steps of t, not of metres, and t stays below 1: 5 nodes lie at 0, 0.2, 0.4, 0.6 and
        // 0.8. On a loop the end is the first node again.
        const float t = float(i) / float(count);
        _nodeGroup->MakeNode(GetPoint(t), GetDirection(t));
        if (i > 0) link(i - 1, i);
    }
    // With a single node this would link it to itself.
    if (_loop && count > 1) link(count - 1, 0);
    Tell("Node creation complete.");
}
