// Soft clouds from above as a picture that can be laid side by side: how much light each place gets.
#pragma once

#include "runtime/picture/Texture.h"

class CloudPattern {
public:
    static const Texture& Picture();
    // From 0 to 1, the same for the same numbers: for all that seems to be chance in a storm.
    static float Chance(int column, int row = 1, int seed = 0);
};
