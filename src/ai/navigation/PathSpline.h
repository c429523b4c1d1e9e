// Lays nodes for actors along a curve that is drawn in the scene.
#pragma once

#include <vector>

#include "ai/PathNodeGroup.h"
#include "runtime/core/Enum.h"

namespace PathSplineTools {

// Curves of three parts, with two handles, and of two parts, with one; t from 0 to 1.
Vec3 GetPoint(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, float t);
Vec3 GetFirstDerivative(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, float t);
Vec3 GetPoint(Vec3 p0, Vec3 p1, Vec3 p2, float t);
Vec3 GetFirstDerivative(Vec3 p0, Vec3 p1, Vec3 p2, float t);

}  // namespace PathSplineTools

// For tools: in the game only the nodes count. Every third point is the end of a curve, the two between are handles.
class PathSpline : public Component {
    DESCRIBED(PathSpline)
public:
    // What the two handles at an end have in common: nothing, their line, or their length, too.
    enum class ePointControlMode { FREE = 0, ALIGNED = 1, MIRRORED = 2 };

    void Reset();
    int _pControlPointCount() const { return int(_points.size()); }
    int _pCurveCount() const { return _points.empty() ? 0 : (_pControlPointCount() - 1) / 3; }
    Vec3 GetControlPoint(int index) const;        // in own space; zero for none
    void SetControlPoint(int index, Vec3 point);  // an end takes its handles along
    ePointControlMode GetControlPointMode(int index) const { return _modes.at(ModeOf(index)); }
    void SetControlPointMode(int index, ePointControlMode mode);
    void AddCurve();
    bool _pLoop() const { return _loop; }  // the last end is the first one
    void _pLoop(bool loop);
    void _pTwoWay(bool twoWay) { _twoWay = twoWay; }
    void _pNodeSpacing(float metres) { _nodeSpacing = metres; }

    // In the world, t from 0 to 1 over all curves.
    Vec3 GetPoint(float t) const;
    Vec3 GetVelocity(float t) const;
    Vec3 GetDirection(float t) const { return GetVelocity(t).Normalised(); }

    void WrapToFloor();               // drops all points onto the ground
    int CalculateTotalNodesToMake();  // 0, after a line in the log, when the spacing doesn't fit
    void PlotNodes();                 // in place of the last ones
    void DeleteNodes();
    const Ref<PathNodeGroup>& _pNodeGroup() const { return _nodeGroup; }

    void BeforeFirstFrame() override;
    bool RunsInTools() const override { return true; }

private:
    static size_t ModeOf(int index) { return size_t((index + 1) / 3); }
    void EnforceMode(int index);
    std::pair<int, float> CurveAt(float t) const;  // its first point, and how far along it

    // Authored.
    std::vector<Vec3> _points;
    std::vector<ePointControlMode> _modes;
    int _traverseNodeBehaveDefault = 0;  // of all links; 0: what links have anyway
    bool _loop = false, _twoWay = false;
    float _nodeSpacing = 1, _heightOffFloor = 0;  // metres
    int _groundLayers = 1;                        // mask
    Ref<PathNodeGroup> _nodeGroup;
};
DESCRIBE_ENUM(PathSpline::ePointControlMode, FREE, ALIGNED, MIRRORED)
