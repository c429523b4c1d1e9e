/*
 * Lists the address, port and game version as the settings' described fields.
 */
#include "runtime/rooms/RoomSettings.h"

DESCRIBE(RoomSettings, DataAsset, _address, _port, _gameVersion)
