/*
 * Fits the knowledge system to boats: it makes their vision and radar, admits only opponents, and
 * notes on which side of the boat each one is seen. That side is written whenever an entry is
 * validated, and read when the target is chosen. Carrying a flag raises an enemy's score.
 */
#include "ai/KnowledgeSystemBoat.h"

#include "ai/BrainBoat.h"
#include "ai/SenseRadarBoat.h"
#include "ai/SenseVisionBoat.h"
#include "match/ControllerNetworkGame.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/Factories.h"
#include "runtime/core/Game.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

RUN_ON_LOAD([] { Factories<KnowledgeSystemBase()>::Add<KnowledgeSystemBoat>("KnowledgeSystemBoat"); })

void KnowledgeSystemBoat::Initialise(ActorLogicBase& actorOwner, BrainActorBase& brainOwner) {
    // Both must be set before the base's Initialise, which makes the senses; without them the boat
    // would get neither.
    _actorOwnerBoat = dynamic_cast<ActorLogicBoat*>(&actorOwner);
    _brainOwnerBoat = dynamic_cast<BrainBoat*>(&brainOwner);
    KnowledgeSystemProject::Initialise(actorOwner, brainOwner);
}

std::unique_ptr<SenseBase> KnowledgeSystemBoat::InstantiateVisionSense() {
    if (!_brainOwnerBoat || !_actorOwnerBoat) return nullptr;
    auto vision = std::make_unique<SenseVisionBoat>(*_actorOwnerBoat, *this, _brainOwnerBoat->_pSightRange(),
                                                    _brainOwnerBoat->_pFireConeAngleFront(),
                                                    _brainOwnerBoat->_pFireConeAngleSide());
    // The base will own the sense; this reference is kept for the questions that only a boat's
    // vision answers.
    _visionBoat = *vision;
    return vision;
}

std::unique_ptr<SenseBase> KnowledgeSystemBoat::InstantiateRadarSense() {
    if (!_brainOwnerBoat || !_actorOwnerBoat) return nullptr;
    return std::make_unique<SenseRadarBoat>(*_actorOwnerBoat, *this, GlobalDefines::RADAR_DISTANCE);
}

const std::vector<ActorProjectInRange>& KnowledgeSystemBoat::_pAllActorsVisibleFromBow() const {
    // Static, so that the returned reference stays valid when there is no vision.
    static const std::vector<ActorProjectInRange> none;
    return _visionBoat ? _visionBoat->_pAllVisibleBowActors() : none;
}

bool KnowledgeSystemBoat::IsOpponent(const ActorLogicBase& actor) const {
    // Outside team games everyone is an opponent, whatever the allegiance. Callers check
    // _actorOwnerBoat first.
    return !ControllerNetworkGame::_pIsTeamGame() || actor._pAllegiance() != _actorOwnerBoat->_pAllegiance();
}

bool KnowledgeSystemBoat::ValidateActorThreatProject(const ActorLogicBase& actor) const {
    return _actorOwnerBoat && !_actorOwnerBoat->_pIsLockedInPlace() && IsOpponent(actor);
}

bool KnowledgeSystemBoat::ValidateKnowledgeProject(Knowledge& knowledge) {
    // While the boat is locked in place every entry fails here, so the list empties and the target
    // becomes -1.
    if (!_actorOwnerBoat || _actorOwnerBoat->_pIsLockedInPlace()) return false;
    const bool isSeen = knowledge._senseType == eSense::VISION;
    // Only the vision sense marks an entry as VISION, so _visionBoat exists then. Entries from
    // radar get NUM_SIDES, meaning no known side.
    knowledge._projectData1 =
        int(isSeen ? _visionBoat->WhatSideIsBoatOn(knowledge._idActorTarget) : eBoatSides::NUM_SIDES);
    const ActorLogicBase* const actor = ActorDataBase::FindActor(knowledge._idActorTarget);
    return actor && IsOpponent(*actor);
}

void KnowledgeSystemBoat::ScoreKnowledge(Knowledge& knowledge) {
    // First, because the base assigns the score and would overwrite the bonus.
    KnowledgeSystemProject::ScoreKnowledge(knowledge);
    const ActorLogicBoat* const ship = ActorDataBoat::FindActorLogicBoat(knowledge._idActorTarget);
    // Allegiance is compared again, since IsOpponent lets everyone through outside team games.
    if (ship && ship->_pHasFlag() && ship->_pAllegiance() != _actorOwnerBoat->_pAllegiance())
        knowledge._threatValue += SCORE_FLAG_CARRIER;
}

void KnowledgeSystemBoat::IssueBestThreat() {
    // The list is sorted, so the first entry not at the bow is the greatest such threat: with 220
    // at the bow and 190 on radar, the second is chosen. If all are at the bow there is no target.
    // Squads aren't asked here.
    const auto best = std::find_if(_pKnowledgeList().begin(), _pKnowledgeList().end(),
                                   [](const Knowledge& known) { return known._projectData1 != int(eBoatSides::BOW); });
    _brainOwner->_pIdActorBestTarget(best == _pKnowledgeList().end() ? -1 : best->_idActorTarget);
}
