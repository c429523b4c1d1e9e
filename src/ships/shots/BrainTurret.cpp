/*
 * Gives a turret its mind: it registers the brain under its name, sides with the ship that set the
 * turret out, and offers attack as the one behaviour. BehaveTurretAttack asks this brain for its
 * turret.
 */
#include "ships/shots/BrainTurret.h"

#include "runtime/core/Factories.h"
#include "runtime/core/Game.h"
#include "ships/ActorLogicBoat.h"
#include "ships/shots/ActorLogicTurret.h"
#include "ships/shots/BehaveTurretAttack.h"

RUN_ON_LOAD([] {
    Factories<BrainActorBase(ActorLogicBase&, const DataBlueprints::DataBlueprint*)>::Add<BrainTurret>("BrainTurret");
})

BrainTurret::BrainTurret(ActorLogicBase& owner, const DataBlueprint* blueprint)
    : BrainProject(owner, blueprint), _actorTurretOwner(OwnerAs<ActorLogicTurret>("BrainTurret")) {}

int BrainTurret::_pAllegiance() const {
    // The ship is asked at every call; once it is gone, the base class answers.
    const ActorLogicBoat* const ship = _actorTurretOwner ? _actorTurretOwner->_pActorBoatOwner() : nullptr;
    return ship ? ship->_pAllegiance() : BrainProject::_pAllegiance();
}

std::span<const BrainProject::Behaviour> BrainTurret::Behaviours() const {
    // Static, because the span that is returned only points at the array.
    static constexpr Behaviour all[] = {Kind<BehaveTurretAttack>("TURRET_ATTACK")};
    return all;
}
