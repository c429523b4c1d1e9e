#include "ui/frontend/ScreenLootCollected.h"

DESCRIBE(ScreenLootCollected, ScreenBaseProject<ScreenLootCollected>)
