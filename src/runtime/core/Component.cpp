/*
 * Switches components on and off and hands their routines to Routines.
 */
#include "runtime/core/Component.h"

#include "runtime/core/SceneObject.h"

DESCRIBE(Component, void)

void Component::SetEnabled(bool enabled) {
    if (_isEnabled == enabled) return;
    _isEnabled = enabled;
    // Without an object or outside a scene only the flag changes, and World is not told.
    if (!_object || !_object->IsInScene()) return;
    if (enabled) World::StartRunning(*this);
    else World::StopRunning(*this);
}

RoutineHandle Component::Start(Routine routine) { return Routines::Start(*this, std::move(routine)); }
void Component::Stop(const RoutineHandle& routine) { Routines::Stop(routine); }
