/*
 * Narrows a vessel's knowledge to a ship's needs: an entry holds only while its actor can be found
 * and is an opponent, and enemy flag carriers score higher.
 */
#include "ships/captains/KnowledgeSystemBoat.h"

#include "runtime/core/Factories.h"
#include "runtime/core/Game.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/captains/SenseVisionBoat.h"

RUN_ON_LOAD([] { Factories<KnowledgeSystemBase()>::Add<KnowledgeSystemBoat>("KnowledgeSystemBoat"); })

const std::vector<ActorProjectInRange>& KnowledgeSystemBoat::_pAllActorsVisibleFromBow() const {
    // Static, because a reference is returned and must stay valid after the call.
    static const std::vector<ActorProjectInRange> none;
    return _visionBoat ? _visionBoat->_pAllVisibleBowActors() : none;
}

// Somebody may have changed sides.
bool KnowledgeSystemBoat::ValidateKnowledgeProject(Knowledge& knowledge) {
    const ActorLogicBase* const actor = ActorDataBase::FindActor(knowledge._idActorTarget);
    return KnowledgeSystemVessel::ValidateKnowledgeProject(knowledge) && actor && IsOpponent(*actor);
}

void KnowledgeSystemBoat::ScoreKnowledge(Knowledge& knowledge) {
    KnowledgeSystemVessel::ScoreKnowledge(knowledge);
    const ActorLogicBoat* const ship = ActorDataBoat::FindActorLogicBoat(knowledge._idActorTarget);
    // Added to the base's score, which therefore has to be worked out first.
    if (ship && ship->_pHasFlag() && ship->_pAllegiance() != _actorOwner->_pAllegiance())
        knowledge._threatValue += SCORE_FLAG_CARRIER;
}
