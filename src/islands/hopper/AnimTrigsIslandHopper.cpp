/*
 * On creation looks up the tree for the pirate's visual and takes his movement system from it;
 * without a visual both stay empty.
 */
#include "islands/hopper/AnimTrigsIslandHopper.h"

#include "islands/hopper/ActorVisualIslandHopper.h"
#include "islands/hopper/MovementSystemHopper.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(AnimTrigsIslandHopper, Component)

void AnimTrigsIslandHopper::OnCreation() {
    _actorVisHopper = Object().GetAbove<ActorVisualIslandHopper>();
    if (_actorVisHopper) _moveSysHopper = _actorVisHopper->_pMoveSysHopper();
}
