#include "ui/hud/ScreenLayerDeathAtSea.h"

DESCRIBE(ScreenLayerDeathAtSea, ScreenBaseProject<ScreenLayerDeathAtSea>)
