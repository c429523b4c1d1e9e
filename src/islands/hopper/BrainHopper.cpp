/*
 * Builds the mind of a pirate ashore and what it knows. A radar sense gathers the other pirates in
 * sight once a second, the knowledge system admits nobody but pirates on foot, and the brain
 * scores them by whether they carry a chest. The behaviours listed at the end act on the target
 * that results. Brain and knowledge system are registered by name, so that they can be created
 * from it.
 */
#include "islands/hopper/BrainHopper.h"

#include "ai/BehaveMoveToDestination.h"
#include "ai/SenseBase.h"
#include "islands/hopper/ActorDataIslandHopper.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "islands/hopper/BehaveHopperMove.h"
#include "islands/hopper/BehaveHopperRoot.h"
#include "runtime/core/Factories.h"
#include "runtime/core/Game.h"
#include "ships/ActorVisualBoat.h"

// Runs at program start, before anybody can ask the factories for these names. A changed name has
// to be changed wherever it is asked for.
RUN_ON_LOAD([] {
    Factories<BrainActorBase(ActorLogicBase&, const DataBlueprints::DataBlueprint*)>::Add<BrainHopper>("BrainHopper");
    Factories<KnowledgeSystemBase()>::Add<KnowledgeSystemHopper>("KnowledgeSystemHopper");
})

// ---- what he knows ----

namespace {

class SenseRadarHopper : public SenseBase {
public:
    static constexpr float TIME_BETWEEN_UPDATE = 1;  // seconds

    SenseRadarHopper(ActorLogicBase& owner, KnowledgeSystemBase& knowledge, float range)
        : SenseBase(owner, knowledge, range, TIME_BETWEEN_UPDATE) {}

protected:
    void UpdateSense() override {
        if (!_actorLogicOwner) return;
        // His own id is left out, or he would sense himself as the nearest of all.
        for (const auto& hopper : ActorDataIslandHopper::GetAllIslandHoppersWithinRange(
                 _actorLogicOwner->_pPosition(), _pRange(), true, {_actorLogicOwner->_pIdActor()}))
            _sensedActors.push_back(hopper);
    }
};

}  // namespace

bool KnowledgeSystemHopper::ValidateActorThreatProject(const ActorLogicBase& actor) const {
    // A ship or anything else that is not on foot fails the cast and is turned away.
    return dynamic_cast<const ActorLogicIslandHopper*>(&actor) != nullptr;
}
std::unique_ptr<SenseBase> KnowledgeSystemHopper::InstantiateRadarSense() {
    // Sight range serves as radar range, because there is no vision sense here.
    return std::make_unique<SenseRadarHopper>(*_actorOwner, *this, _brainOwner->_pSightRange());
}

// ---- the brain ----

BrainHopper::BrainHopper(ActorLogicBase& owner, const DataBlueprint* blueprint)
    : BrainProject(owner, blueprint), _actorLogicHopper(OwnerAs<ActorLogicIslandHopper>("BrainHopper")) {}

void BrainHopper::Initialise() {
    BrainProject::Initialise();
    KnowledgeAs<KnowledgeSystemHopper>("BrainHopper");
}

bool BrainHopper::_pIsControlledByLocalBot() const {
    const ActorVisualBoat* const ship =
        _actorLogicHopper && _actorLogicHopper->_pIsInUse() ? _actorLogicHopper->_pActorBoatOwner() : nullptr;
    // False without a ship, for the player's own pirate, and for those whose ships are moved by
    // other machines. The brain's updates hang on this answer.
    return ship && ship->_pIsLocalActor() && !ship->_pIsPlayer();
}

float BrainHopper::ScoreKnowledgeBrainSpecific(Knowledge& knowledge) {
    const auto* const hopper = ActorDataIslandHopper::FindActorLogicIslandHopper(knowledge._idActorTarget);
    // A target who can't be found any more scores 0, like one with empty hands.
    return hopper && hopper->_pHasChest() ? THREAT_VALUE_CHEST : 0;
}

std::span<const BrainProject::Behaviour> BrainHopper::Behaviours() const {
    // Static because the span returned only points at the array; a plain local one would be gone
    // on return.
    static constexpr Behaviour all[] = {
        Kind<BehaveHopperRoot>("HOPPER_ROOT"),
        Kind<BehaveHopperAttack>("HOPPER_ATTACK"),
        Kind<BehaveHopperMoveGatherChest>("HOPPER_MOVE_GATHER_CHEST"),
        Kind<BehaveHopperMoveReturnToShip>("HOPPER_MOVE_RETURN_TO_SHIP"),
        Kind<BehaveMoveToDestination>("HOPPER_MOVE_TO_DEST"),
    };
    return all;
}
