// Not built yet: all about one ship or member of the crew, and its upgrade.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"

class ScreenLayerLoadoutObjectInfo : public ScreenBaseProject<ScreenLayerLoadoutObjectInfo> {
    DESCRIBED(ScreenLayerLoadoutObjectInfo)
public:
    void SetUpForUse(const std::string& /*internalIdToDisplay*/, bool /*showUseButton*/) {}
};
