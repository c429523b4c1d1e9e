// Islands beyond an arena, for the eye only: nobody looks at a bare horizon.
#pragma once

#include <string>
#include <vector>

#include "runtime/core/Component.h"

class FarIsles : public Component {
    DESCRIBED(FarIsles)
public:
    void BeforeFirstFrame() override;

private:
    // Authored.
    std::vector<std::string> _models;
    int _count = 22;
    float _from = 225, _to = 330;  // metres from the middle
};
