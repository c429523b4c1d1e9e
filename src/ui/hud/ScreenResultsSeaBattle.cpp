#include "ui/hud/ScreenResultsSeaBattle.h"

DESCRIBE(ScreenResultsSeaBattle, ScreenBaseProject<ScreenResultsSeaBattle>)
