// As long as one is on, fingers reach the interface: the input module beside it takes them there.
#pragma once

#include "runtime/core/Component.h"

class EventSystem : public Component {
    DESCRIBED(EventSystem)
public:
    static EventSystem* Current();  // the first enabled one, or none

    void OnActivation() override;
    void OnDeactivation() override;
};
