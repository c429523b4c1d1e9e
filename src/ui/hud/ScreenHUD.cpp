#include "ui/hud/ScreenHUD.h"

DESCRIBE(ScreenHUD, ScreenBaseProject<ScreenHUD>)
