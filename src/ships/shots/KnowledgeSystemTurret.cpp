/*
 * Decides whom a turret may regard as a threat. Initialise keeps the owner as a turret, the radar
 * is built around it, and both checks measure others against the ship that the turret belongs to.
 */
#include "ships/shots/KnowledgeSystemTurret.h"

#include "actors/ActorDataBase.h"
#include "runtime/core/Factories.h"
#include "runtime/core/Game.h"
#include "runtime/core/Log.h"
#include "ships/ActorLogicBoat.h"
#include "ships/SeaMatch.h"
#include "ships/captains/SenseRadarBoat.h"
#include "ships/shots/ActorLogicTurret.h"
#include "ships/shots/BrainTurret.h"

RUN_ON_LOAD([] { Factories<KnowledgeSystemBase()>::Add<KnowledgeSystemTurret>("KnowledgeSystemTurret"); })

void KnowledgeSystemTurret::Initialise(ActorLogicBase& actorOwner, BrainActorBase& brainOwner) {
    _actorLogicTurret = dynamic_cast<ActorLogicTurret*>(&actorOwner);
    // Any other actor ends the set-up here, before the base class is initialised. The pointer then
    // stays null, and the threat check below refuses everybody.
    if (!_actorLogicTurret)
        return Log::Error(
            "KnowledgeSystemTurret - Init - trying to initialise with an incompatable typeclass actor!! Class:" +
            std::string(actorOwner.DescribedClass().Name()));
    KnowledgeSystemProject::Initialise(actorOwner, brainOwner);
}

std::unique_ptr<SenseBase> KnowledgeSystemTurret::InstantiateRadarSense() {
    // Needs the turret from Initialise, since the pointer is dereferenced without a test.
    return std::make_unique<SenseRadarBoat>(*_actorLogicTurret, *this, _brainOwner->_pSightRange(), TIME_BETWEEN_PINGS);
}

bool KnowledgeSystemTurret::ValidateActorThreatProject(const ActorLogicBase& actor) const {
    const ActorLogicBoat* const ship = _actorLogicTurret ? _actorLogicTurret->_pActorBoatOwner() : nullptr;
    if (!ship || &actor == ship) return false;
    // Without teams everybody but the own ship is a threat; with teams only other allegiances are.
    return !SeaMatch::_pIsTeamGame() || actor._pAllegiance() != _actorLogicTurret->_pAllegiance();
}

bool KnowledgeSystemTurret::ValidateKnowledgeProject(Knowledge& knowledge) {
    // Looked up afresh by its id, so knowledge of an actor that can no longer be found does not
    // hold.
    const ActorLogicBase* const actor = ActorDataBase::FindActor(knowledge._idActorTarget);
    return actor && ValidateActorThreatProject(*actor);
}
