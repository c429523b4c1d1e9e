/*
 * Switches the blocker on and off in turn for as long as it exists.
 */
#include "race/props/PeriodicNavMeshBlocker.h"

#include "runtime/core/SceneObject.h"
#include "runtime/picture/Renderer.h"

DESCRIBE(PeriodicNavMeshBlocker, Component, _delay, _timeOn, _timeOff, _blocker, _renderer)

void PeriodicNavMeshBlocker::BeforeFirstFrame() {
    if (_renderer) _renderer->SetEnabled(false);
    if (_blocker) Start(OpenAndClose());
}

Routine PeriodicNavMeshBlocker::OpenAndClose() {
    co_await Seconds(_delay);
    while (_blocker) {
        // Flips first and then waits by the new state, so a blocker that starts inactive closes
        // the way right after _delay.
        _blocker->SetActive(!_blocker->IsActiveSelf());
        co_await Seconds(_blocker->IsActiveSelf() ? _timeOn : _timeOff);
    }
}
