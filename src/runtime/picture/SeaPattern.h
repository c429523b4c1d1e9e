// The foam's net on the sea, which can be laid side by side.
#pragma once

#include "runtime/picture/Texture.h"

class SeaPattern {
public:
    static const Texture& Picture();
};
