#include "ui/frontend/ScreenLayerLoadoutObjectInfo.h"

DESCRIBE(ScreenLayerLoadoutObjectInfo, ScreenBaseProject<ScreenLayerLoadoutObjectInfo>)
