// Scales an element so that it fits into the one that it stands in.
#pragma once

#include "runtime/core/Component.h"

class FitIntoParent : public Component {
    DESCRIBED(FitIntoParent)
public:
    void AfterEachFrame() override;

private:
    float _largest = 1;  // authored: the scale where there is room enough
};
