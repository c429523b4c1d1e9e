/*
 * Describes RoomComponent to the runtime as a kind of Component.
 */
#include "runtime/rooms/RoomComponent.h"

DESCRIBE(RoomComponent, Component)
