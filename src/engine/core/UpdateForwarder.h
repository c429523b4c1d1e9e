// Gives a plain object a call in each frame, until its owner destroys the scene object.
#pragma once

#include "runtime/core/Callback.h"
#include "runtime/core/Component.h"

class UpdateForwarder : public Component {
    DESCRIBED(UpdateForwarder)
public:
    Callback<void()> OnUpdateFunction;

    void OnCreation() override;
    void EachFrame() override { OnUpdateFunction(); }
};
