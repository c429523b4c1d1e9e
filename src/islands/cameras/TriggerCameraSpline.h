// A place on an island through which the camera rides along a path, beside the player's pirate.
#pragma once

#include "runtime/core/Component.h"

class TrackPath;

// With a trigger collider.
class TriggerCameraSpline : public Component {
    DESCRIBED(TriggerCameraSpline)
public:
    void OnCreation() override;
    void OnTriggerEntered(Collider& other) override;
    void OnTriggerLeft(Collider& other) override;

private:
    Ref<TrackPath> _pathSpline;  // authored
};
