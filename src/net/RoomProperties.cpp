/*
 * Lists the fields of RoomProperties that DESCRIBE makes known.
 */
#include "net/RoomProperties.h"

DESCRIBE(RoomProperties, DataAsset, _maxSize, _skillLevelMin, _visible, _cleanCacheOnPlayerLeave, _name)
