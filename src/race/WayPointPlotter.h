// Holds the markers of a track, in their order, and sets further ones.
#pragma once

#include "runtime/core/Component.h"

// For tools.
class WayPointPlotter : public Component {
    DESCRIBED(WayPointPlotter)
public:
    SceneObject* CreateWayPointPlot();  // a little way before the last one; none without a template

    bool RunsInTools() const override { return true; }

    bool _renderDebugInfo = false;  // authored: gizmos show the markers

private:
    Ref<SceneObject> _wayPointPlotTemplate;  // authored
};
