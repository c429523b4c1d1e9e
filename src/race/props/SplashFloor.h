// The sea around the race track: what falls into it splashes.
#pragma once

#include "runtime/core/Component.h"

// On a wide trigger below the surface.
class SplashFloor : public Component {
    DESCRIBED(SplashFloor)
public:
    void OnTriggerEntered(Collider& other) override;
};
