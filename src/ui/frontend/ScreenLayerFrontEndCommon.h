// The top bar that all front-end screens share.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"

class ScreenLayerFrontEndCommon : public ScreenBaseProject<ScreenLayerFrontEndCommon> {
    DESCRIBED(ScreenLayerFrontEndCommon)
protected:
    bool _pDoConfigureScreenLayerFrontEndCommon() const override { return false; }
};
