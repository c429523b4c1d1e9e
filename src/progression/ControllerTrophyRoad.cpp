#include "progression/ControllerTrophyRoad.h"

DESCRIBE(ControllerTrophyRoad, TovakAssetSingleton<ControllerTrophyRoad>)
