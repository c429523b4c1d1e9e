// What weak devices do without.
#pragma once

#include "runtime/core/Component.h"

// Switches components off, or the whole object when none are given; once, when it is created.
class DeactivateOnLowFidelity : public Component {
    DESCRIBED(DeactivateOnLowFidelity)
public:
    void OnCreation() override;
    void DoDeactivate();

private:
    std::vector<Ref<Component>> _components;  // authored
};
