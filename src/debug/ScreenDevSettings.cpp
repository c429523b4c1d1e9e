/*
 * Registers the screen's type, which adds no behaviour of its own.
 */
#include "debug/ScreenDevSettings.h"

DESCRIBE(ScreenDevSettings, ScreenBaseProject<ScreenDevSettings>)
