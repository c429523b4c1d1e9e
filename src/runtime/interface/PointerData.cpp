/*
 * Lists the fields of a pointer event for the description system.
 */
#include "runtime/interface/PointerData.h"

DESCRIBE(PointerData, void, id, position, delta, pressPoint, point)
