// Takes fingers to the elements under them.
#pragma once

#include "runtime/core/Component.h"

class EventSystem : public Component {
    DESCRIBED(EventSystem)
public:
    static EventSystem* Current();  // the first enabled one, or none

    void OnActivation() override;
    void OnDeactivation() override;
};
