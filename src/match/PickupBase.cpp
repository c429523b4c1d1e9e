/*
 * Describes the pickup components, with _type as their only authored field.
 */
#include "match/PickupBase.h"

DESCRIBE(PickupBase, Component, _type)
DESCRIBE(PickupBoatChest, PickupBase)
