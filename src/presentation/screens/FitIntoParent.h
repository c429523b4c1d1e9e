// Makes an element smaller as long as it is larger than the one it stands in.
#pragma once

#include "runtime/core/Component.h"

class FitIntoParent : public Component {
    DESCRIBED(FitIntoParent)
public:
    void AfterEachFrame() override;
};
