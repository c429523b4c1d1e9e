// Marks how high a springboard throws; the throw itself is that of its surface, which bounces.
#pragma once

#include "runtime/core/Component.h"

class Spring : public Component {
    DESCRIBED(Spring)
private:
    float _height = 0;  // authored: metres
};
