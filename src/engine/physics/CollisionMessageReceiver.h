// Tells others what enters this object's trigger volumes, and what touches it.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Event.h"
#include "runtime/physics/Touch.h"

class CollisionMessageReceiver : public Component {
    DESCRIBED(CollisionMessageReceiver)
public:
    Event<Collider&> OnVolumeEntered;
    Event<const Touch&> OnContactStarted;

    void OnTriggerEntered(Collider& other) override { OnVolumeEntered(other); }
    void OnTouchStarted(const Touch& touch) override { OnContactStarted(touch); }
};
