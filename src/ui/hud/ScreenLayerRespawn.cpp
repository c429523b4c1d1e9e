#include "ui/hud/ScreenLayerRespawn.h"

DESCRIBE(ScreenLayerRespawn, ScreenBaseProject<ScreenLayerRespawn>)
