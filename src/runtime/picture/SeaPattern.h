// How foam lies on the sea, as a picture that can be laid side by side. Red: how far it is to the net between the cells;
// green: where there is more of it, and where less.
#pragma once

#include "runtime/picture/Texture.h"

class SeaPattern {
public:
    static const Texture& Picture();
};
