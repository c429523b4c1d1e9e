#include "ui/frontend/ScreenLayerFrontEndCommon.h"

DESCRIBE(ScreenLayerFrontEndCommon, ScreenBaseProject<ScreenLayerFrontEndCommon>)
