/*
 * Describes the ship and crew lists as data assets.
 */
#include "progression/LoadoutCatalogue.h"

DESCRIBE(ShipData, DataAsset, _ships)
DESCRIBE(CrewData, DataAsset, _crews)
