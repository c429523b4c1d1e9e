// Closes a way for a while, and opens it again.
#pragma once

#include "runtime/core/Component.h"

class Renderer;

class PeriodicNavMeshBlocker : public Component {
    DESCRIBED(PeriodicNavMeshBlocker)
public:
    void BeforeFirstFrame() override;

private:
    Routine OpenAndClose();

    // Authored.
    float _delay = 0, _timeOn = 5, _timeOff = 5;  // seconds
    Ref<SceneObject> _blocker;                    // what stands in the way
    Ref<Renderer> _renderer;                      // shows the place in tools only
};
