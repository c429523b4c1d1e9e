/*
 * Builds the vision and radar senses of a vessel and decides which actors count as threats.
 * Validation notes in each entry the side on which its actor was seen, and IssueBestThreat reads
 * that note to pass over whoever is at the bow.
 */
#include "ships/captains/KnowledgeSystemVessel.h"

#include "progression/GlobalDefines.h"
#include "ships/ActorLogicVessel.h"
#include "ships/SeaMatch.h"
#include "ships/captains/BrainVessel.h"
#include "ships/captains/SenseRadarBoat.h"
#include "ships/captains/SenseVisionBoat.h"

namespace {

constexpr float RADAR_DISTANCE = 100;

}  // namespace

void KnowledgeSystemVessel::Initialise(ActorLogicBase& actorOwner, BrainActorBase& brainOwner) {
    // Both are set before the base runs, because the methods that build the senses return nothing
    // without them.
    _actorOwnerVessel = dynamic_cast<ActorLogicVessel*>(&actorOwner);
    _brainOwnerVessel = dynamic_cast<BrainVessel*>(&brainOwner);
    KnowledgeSystemProject::Initialise(actorOwner, brainOwner);
}

std::unique_ptr<SenseBase> KnowledgeSystemVessel::InstantiateVisionSense() {
    if (!_brainOwnerVessel || !_actorOwnerVessel) return nullptr;
    auto vision = std::make_unique<SenseVisionBoat>(*_actorOwnerVessel, *this, _brainOwnerVessel->_pSightRange(),
                                                    _brainOwnerVessel->_pFireConeAngleFront(),
                                                    _brainOwnerVessel->_pFireConeAngleSide());
    // The caller gets ownership of the sense; this reference is kept for asking about sides later.
    _visionBoat = *vision;
    return vision;
}

std::unique_ptr<SenseBase> KnowledgeSystemVessel::InstantiateRadarSense() {
    if (!_brainOwnerVessel || !_actorOwnerVessel) return nullptr;
    return std::make_unique<SenseRadarBoat>(*_actorOwnerVessel, *this, RADAR_DISTANCE);
}

bool KnowledgeSystemVessel::IsOpponent(const ActorLogicBase& actor) const {
    return !SeaMatch::_pIsTeamGame() || actor._pAllegiance() != _actorOwnerVessel->_pAllegiance();
}

bool KnowledgeSystemVessel::ValidateActorThreatProject(const ActorLogicBase& actor) const {
    return _actorOwnerVessel && !_actorOwnerVessel->_pIsLockedInPlace() && IsOpponent(actor);
}

bool KnowledgeSystemVessel::ValidateKnowledgeProject(Knowledge& knowledge) {
    if (!_actorOwnerVessel || _actorOwnerVessel->_pIsLockedInPlace()) return false;
    const bool isSeen = knowledge._senseType == eSense::VISION;
    // What didn't come from vision gets NUM_SIDES, which isn't BOW, so it can still become the
    // target.
    knowledge._projectData1 =
        int(isSeen ? _visionBoat->WhatSideIsBoatOn(knowledge._idActorTarget) : eBoatSides::NUM_SIDES);
    return true;
}

void KnowledgeSystemVessel::IssueBestThreat() {
    // The first entry in list order that isn't at the bow wins, with no comparing of scores here:
    // from bow, port, starboard it takes port. An id of -1 means no target.
    const auto best = std::find_if(_pKnowledgeList().begin(), _pKnowledgeList().end(),
                                   [](const Knowledge& known) { return known._projectData1 != int(eBoatSides::BOW); });
    _brainOwner->_pIdActorBestTarget(best == _pKnowledgeList().end() ? -1 : best->_idActorTarget);
}
