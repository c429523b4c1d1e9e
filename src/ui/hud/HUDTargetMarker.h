// Names a marker of a target for those who look for one. It does nothing by itself.
#pragma once

#include "runtime/core/Component.h"

class HUDTargetMarker : public Component {
    DESCRIBED(HUDTargetMarker)
public:
    static constexpr const char* DEBUG_LOG_PREFIX = "HUDTargetMarker - ";
};
