// Not built yet: the flags that are stolen, and the skull that is hunted.
#pragma once

#include "runtime/core/Component.h"

class SeaCtfFlagObj : public Component {};
