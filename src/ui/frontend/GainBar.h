// A value as a bar: what it was, and what comes to it.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/interface/Slider.h"

class GainBar : public Component {
    DESCRIBED(GainBar)
public:
    // The share of the gain that has come, 0 to 1. It is shown larger than it is, or nobody would see it.
    void Show(float before, float share);

private:
    Ref<Slider> _before, _after;  // authored: the one lies on the other
};
