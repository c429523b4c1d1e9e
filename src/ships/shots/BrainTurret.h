// The mind of a turret that a ship has left behind: it turns towards whoever comes near, and fires.
#pragma once

#include "ai/BrainProject.h"

class ActorLogicTurret;

// Every machine has its own copy of a turret, and each of them thinks.
class BrainTurret : public BrainProject {
public:
    BrainTurret(ActorLogicBase& owner, const DataBlueprint* blueprint);

    ActorLogicTurret* _pActorTurretOwner() const { return _actorTurretOwner.Get(); }
    using BrainProject::_pAllegiance;
    int _pAllegiance() const override;  // that of its ship

protected:
    std::span<const Behaviour> Behaviours() const override;
    void UpdateDefaultLookDirection() override {}

private:
    Ref<ActorLogicTurret> _actorTurretOwner;
};
