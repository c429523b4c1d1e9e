// The only door to the developers' tools: this file is part of no other program.
#include "debug/Tools.h"
#include "runtime/core/Describe.h"
#include "runtime/core/Game.h"

RUN_ON_LOAD(&Tools::Open)
