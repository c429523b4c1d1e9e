#include "ships/captains/KnowledgeSystemBoat.h"

#include "runtime/core/Factories.h"
#include "runtime/core/Game.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/captains/SenseVisionBoat.h"

RUN_ON_LOAD([] { Factories<KnowledgeSystemBase()>::Add<KnowledgeSystemBoat>("KnowledgeSystemBoat"); })

const std::vector<ActorProjectInRange>& KnowledgeSystemBoat::_pAllActorsVisibleFromBow() const {
    static const std::vector<ActorProjectInRange> none;
    return _visionBoat ? _visionBoat->_pAllVisibleBowActors() : none;
}

// Somebody may have changed sides.
bool KnowledgeSystemBoat::ValidateKnowledgeProject(Knowledge& knowledge) {
    const ActorLogicBase* const actor = ActorDataBase::FindActor(knowledge._idActorTarget);
    return KnowledgeSystemVessel::ValidateKnowledgeProject(knowledge) && actor && IsOpponent(*actor);
}

// All others have found somebody, and he sails about alone: the nearest one turns to him.
bool KnowledgeSystemBoat::IsNextToLonelyPlayer(const ActorLogicBoat& ship) const {
    constexpr float Reach = 28;  // metres: somebody is there already
    if (ship._pAssignedToBotUser()) return false;
    const float own = Distance(ship._pPosition(), _actorOwner->_pPosition());
    return own > Reach && std::ranges::none_of(ActorDataBoat::_pListBoats(), [&](const Ref<ActorLogicBoat>& other) {
               return other != _actorOwner && other.Get() != &ship && other->_pIsInUse() && other->_pIsAlive() &&
                      !other->_pIsLockedInPlace() && Distance(ship._pPosition(), other->_pPosition()) < own;
           });
}

void KnowledgeSystemBoat::ScoreKnowledge(Knowledge& knowledge) {
    KnowledgeSystemVessel::ScoreKnowledge(knowledge);
    const ActorLogicBoat* const ship = ActorDataBoat::FindActorLogicBoat(knowledge._idActorTarget);
    if (ship && ship->_pHasFlag() && ship->_pAllegiance() != _actorOwner->_pAllegiance())
        knowledge._threatValue += SCORE_FLAG_CARRIER;
    if (ship && IsNextToLonelyPlayer(*ship)) knowledge._threatValue += SCORE_LONELY_PLAYER;
}
