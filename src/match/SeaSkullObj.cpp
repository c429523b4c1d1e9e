/*
 * Registers the skull, whose whole conduct comes from SeaCtfFlagObj.
 */
#include "match/SeaSkullObj.h"

DESCRIBE(SeaSkullObj, SeaCtfFlagObj)
