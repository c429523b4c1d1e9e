// What the events of a pirate's animation reach.
#pragma once

#include "runtime/core/Component.h"

class ActorVisualIslandHopper;
class MovementSystemHopper;

// On the animated model. So far no clip calls anything.
class AnimTrigsIslandHopper : public Component {
    DESCRIBED(AnimTrigsIslandHopper)
public:
    ActorVisualIslandHopper* _pActorVisHopper() const { return _actorVisHopper.Get(); }
    MovementSystemHopper* _pMoveSysHopper() const { return _moveSysHopper.Get(); }

    void OnCreation() override;

private:
    Ref<ActorVisualIslandHopper> _actorVisHopper;
    Ref<MovementSystemHopper> _moveSysHopper;
};
