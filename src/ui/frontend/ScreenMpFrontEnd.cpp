#include "ui/frontend/ScreenMpFrontEnd.h"

DESCRIBE(ScreenMpFrontEnd, ScreenBaseProject<ScreenMpFrontEnd>)
