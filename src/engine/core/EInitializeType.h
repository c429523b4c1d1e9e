// When a component that can initialise itself does so.
#pragma once

#include "runtime/core/Enum.h"

enum class EInitializeType {
    AT_CREATION = 0,
    BEFORE_FIRST_FRAME = 1,
    MANUAL = 2,       // only when told
    INIT_FACADE = 3,  // when its start-up job starts
};
DESCRIBE_ENUM(EInitializeType, AT_CREATION, BEFORE_FIRST_FRAME, MANUAL, INIT_FACADE)
