/*
 * Picks at random which doors of a group open, and reacts when a runner enters a door's trigger: a
 * real one throws off its top, a false one switches on its navigation obstacle.
 */
#include "race/props/Doors.h"

#include "engine/core/Extensions.h"
#include "engine/physics/CollisionMessageReceiver.h"
#include "race/runner/ActorLogicCharacter.h"
#include "runtime/core/Random.h"
#include "runtime/core/SceneObject.h"
#include "runtime/physics/Body.h"
#include "runtime/physics/Collider.h"
#include "runtime/physics/NavObstacle.h"

DESCRIBE(Door, Component, _navMeshObstacle, _trigger, _top)
DESCRIBE(DoorGroup, Component, _numReal)

void Door::OnCreation() {
    if (_trigger) _trigger->OnVolumeEntered.Add(this, &Door::OnVolumeEntered);
    _pNavMeshObstacleEnabled(false);
}

bool Door::_pNavMeshObstacleEnabled() const { return bool(_navMeshObstacle); }
void Door::_pNavMeshObstacleEnabled(bool enabled) {
    if (_navMeshObstacle) _navMeshObstacle->SetEnabled(enabled);
}

void Door::_pIsReal(bool real) {
    _isReal = real;
    for (Body* const part : Object().GetAllBelow<Body>(true)) {
        part->SetKinematic(!real);
        // Free parts could start to fall at once; asleep, they stand until something disturbs
        // them.
        part->Sleep();
    }
}

void Door::OnVolumeEntered(Collider& other) {
    if (!other.Object().Get<ActorLogicCharacter>()) return;
    if (!_isReal) return _pNavMeshObstacleEnabled(true);
    if (!_top) return;
    constexpr float SPIN = 10;  // radians a second
    // Raised first, or the body's own limit could cut the spin.
    _top->SetMaxAngularSpeed(SPIN);
    _top->AddTorque(Random::OnSphere() * SPIN, ForceMode::VelocityChange);
    // Only the first runner sets it spinning.
    _top = nullptr;
}

void DoorGroup::OnCreation() {
    std::vector<Door*> doors = Object().GetAllBelow<Door>(true);
    Extensions::Shuffle(doors);
    // With 5 doors and a number of 2, the first two after shuffling open.
    for (size_t i = 0; i < doors.size(); ++i) doors[i]->_pIsReal(int(i) < _numReal);
}
