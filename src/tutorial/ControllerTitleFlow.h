// What leads on from the title: the home port of the player's sea.
#pragma once

#include "runtime/core/Component.h"

// Stands on the title screen.
class ControllerTitleFlow : public Component {
    DESCRIBED(ControllerTitleFlow)
public:
    void ContinueFlow();

    void OnCreation() override;
    void OnDestruction() override;
};
