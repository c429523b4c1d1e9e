// Not built yet: a gate that pirates come back to after a fall.
#pragma once

#include "runtime/core/Component.h"

class Checkpoint : public Component {
    DESCRIBED(Checkpoint)
};
