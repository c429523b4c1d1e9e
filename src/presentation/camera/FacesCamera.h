// Turns its object to the match's camera, so that a flat picture or text in the world is seen in full.
#pragma once

#include "runtime/core/Component.h"

class FacesCamera : public Component {
    DESCRIBED(FacesCamera)
public:
    void OnActivation() override { AfterEachFrame(); }
    void AfterEachFrame() override;
    bool IsForTheEye() const override { return true; }
};
