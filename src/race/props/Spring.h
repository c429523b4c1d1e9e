// Marks a place that may once throw runners up, and how high. So far it throws nobody.
#pragma once

#include "runtime/core/Component.h"

class Spring : public Component {
    DESCRIBED(Spring)
public:
    float _pHeight() const { return _height; }

private:
    float _height = 0;  // authored: metres
};
