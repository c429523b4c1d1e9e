/*
 * Registers a component without authored fields, to be found by its type.
 */
#include "ui/hud/HUDTargetMarker.h"

DESCRIBE(HUDTargetMarker, Component)
