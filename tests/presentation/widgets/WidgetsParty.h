// The screen of InterfaceParty, whose end leaves the player's own settings alone.
#pragma once

#include "TestSaves.h"
#include "runtime/interface/InterfaceParty.h"

struct WidgetsParty : TestSaves, InterfaceParty {};
