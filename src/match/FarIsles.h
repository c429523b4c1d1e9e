// Islands beyond an arena, for the eye only: nobody looks at a bare horizon.
#pragma once

#include <string>
#include <vector>

#include "runtime/core/Component.h"

class FarIsles : public Component {
    DESCRIBED(FarIsles)
public:
    void SetModels(std::vector<std::string> models) { _models = std::move(models); }
    void BeforeFirstFrame() override;

private:
    // Authored.
    std::vector<std::string> _models;
    int _count = 22;
    float _from = 225, _to = 330;  // metres from the middle
    float _free = 215;             // the same: no land nearer than that, where the camera may stand
};
