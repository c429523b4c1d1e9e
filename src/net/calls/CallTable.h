// The game's remote calls, for the game and for the room server.
#pragma once

#include "runtime/rooms/CallRules.h"

const CallRules& CallTable();
