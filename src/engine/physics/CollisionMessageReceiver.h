// Tells others what enters this object's trigger volumes, and what touches it.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Event.h"
#include "runtime/physics/Contact.h"

class CollisionMessageReceiver : public Component {
    DESCRIBED(CollisionMessageReceiver)
public:
    Event<Collider&> OnVolumeEntered;
    Event<const Contact&> OnContactStarted;

    void OnTriggerEntered(Collider& other) override { OnVolumeEntered(other); }
    void OnCollisionStarted(const Contact& contact) override { OnContactStarted(contact); }
};
