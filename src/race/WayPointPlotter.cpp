/*
 * Clones the template as a child of the plotter, placed by the child that was last before, so that
 * repeated calls build a row.
 */
#include "race/WayPointPlotter.h"

#include "race/WayPointPlot.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(WayPointPlotter, Component, _renderDebugInfo, _wayPointPlotTemplate, CreateWayPointPlot)

SceneObject* WayPointPlotter::CreateWayPointPlot() {
    constexpr float AHEAD = 5;  // metres
    if (!_wayPointPlotTemplate) return nullptr;
    const Transform* const last =
        transform().ChildCount() > 0 ? &transform().Child(transform().ChildCount() - 1) : nullptr;
    // The first marker stands at the plotter itself, each later one 5 metres ahead of the last and
    // facing the same way.
    const Vec3 place = last ? last->Position() + last->Forward() * AHEAD : transform().Position();
    SceneObject* const made =
        Clone(_wayPointPlotTemplate, place, last ? last->Rotation() : transform().Rotation(), &Object());
    auto* const plot = made ? made->Get<WayPointPlot>() : nullptr;
    const auto* const before = last ? last->Object().Get<WayPointPlot>() : nullptr;
    if (plot && before && before->_pWidth() > 0) plot->_pWidth(before->_pWidth());
    return made;
}
