// A name over a pirate's head, turned to the camera.
#pragma once

#include <string>

#include "runtime/core/Component.h"

class Label;

class HopperOverHeadMarker : public Component {
    DESCRIBED(HopperOverHeadMarker)
public:
    std::string _pName() const;
    void _pName(const std::string& name);

    void AfterEachFrame() override;

private:
    Ref<Label> _txtName;  // authored
};
