// Small waves as a picture that can be laid side by side. Red: how far it is to the net that light draws on the ground and
// foam on the sea; green: how much sun each place gets, and strokes of light on crests; blue: the same for clouds, from above.
#pragma once

#include "runtime/picture/Texture.h"

class SeaPattern {
public:
    static const Texture& Picture();
};
