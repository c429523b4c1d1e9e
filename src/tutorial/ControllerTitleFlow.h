// Not built yet: what leads on from the title.
#pragma once

#include "runtime/core/Component.h"

// Stands on the title screen. There is nowhere to go yet: the player comes back to the title.
class ControllerTitleFlow : public Component {
    DESCRIBED(ControllerTitleFlow)
public:
    void ContinueFlow();

    void OnCreation() override;
    void OnDestruction() override;

private:
    void OnLoadingScreenShown();
};
