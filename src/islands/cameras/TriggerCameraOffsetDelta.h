// A place on an island where the camera stays farther away from the player's pirate, or higher.
#pragma once

#include "runtime/core/Component.h"

// With a trigger collider.
class TriggerCameraOffsetDelta : public Component {
    DESCRIBED(TriggerCameraOffsetDelta)
public:
    void OnCreation() override;
    void OnTriggerEntered(Collider& other) override;
    void OnTriggerStayed(Collider& other) override { OnTriggerEntered(other); }
    void OnTriggerLeft(Collider& other) override;

private:
    float _offsetDeltaY = 0, _offsetDeltaXZ = 0;  // authored, metres
};
