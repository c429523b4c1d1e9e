#include "ui/hud/ScreenIslandHop.h"

DESCRIBE(ScreenIslandHop, ScreenBaseProject<ScreenIslandHop>)
