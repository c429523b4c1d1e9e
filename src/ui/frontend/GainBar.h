// A value as a bar: what it was, and what comes to it.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/interface/Slider.h"

class GainBar : public Component {
    DESCRIBED(GainBar)
public:
    void Show(float before, float now, float most);  // what fills it

private:
    Ref<Slider> _before, _after;  // authored: the one lies on the other
};
