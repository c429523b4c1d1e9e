// What lies off the home port: the sea that the player has reached on the trophy road.
#pragma once

#include "runtime/core/SceneObject.h"

// Has a child for each sea that this port looks out on, named by its id, of which it shows one.
class HomeSea : public Component {
    DESCRIBED(HomeSea)
public:
    void OnCreation() override;
};
