// Somebody on foot who falls into the sea.
#pragma once

#include "runtime/core/Maths.h"

class Splash {
public:
    // Each frame; it is seen and heard as he goes under.
    void Update(Vec3 feet, bool isInView);

private:
    bool _isInWater = false;
};
