// Soft clouds from above as a picture that can be laid side by side: how much light each place gets.
#pragma once

#include "runtime/picture/Texture.h"

class CloudPattern {
public:
    static const Texture& Picture();
};
