/*
 * Gives a point to a ship that brings an opponent's flag to its own team's zone while that team's
 * flag is at its base. A machine scores just for its own ships and counts in their synced
 * _pFlagSync, so others who see the same capture do not add to it. ShowCapture is effect and sound
 * alone and changes no score.
 */
#include "match/SeaCTFScoreZone.h"

#include "match/SeaCtfFlagObj.h"
#include "match/TeamColours.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/picture/ParticleSystem.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorMessagesBoat.h"
#include "ships/SeaMatch.h"

DESCRIBE(SeaCTFScoreZone, Component, _teamOwner, _teamFlag, _pfxScored, _collisionRadius)

void SeaCTFScoreZone::OnCreation() { WearTeamColour(Object(), _teamOwner); }

// Who waits here for the own flag scores when another ship comes or goes.
void SeaCTFScoreZone::EachFrame() {
    if (!SeaMatch::_pGamePlayActive()) return;
    const auto ships = ActorDataBoat::GetBoatsTouching(transform().Position(), _collisionRadius);
    // The new number is stored even when nobody scores: from 1 ship to 2 all are checked, from 2
    // to 2 none.
    if (std::exchange(_previousCollisionNum, ships.size()) == ships.size()) return;
    for (const Ref<ActorLogicBoat>& ship : ships) {
        if (!Scores(*ship)) continue;
        ship->_pOpponentFlag()->ReturnFlag(*ship);
        ship->_pActorMsgsBoat()->_pFlagSync(ship->_pActorMsgsBoat()->_pFlagSync() + 1);
    }
}

// EachFrame dereferences _pOpponentFlag as soon as this says yes, so the check for it must stay
// here.
bool SeaCTFScoreZone::Scores(const ActorLogicBoat& ship) const {
    return ship._pIsAlive() && ship._pIsLocalActor() && ship._pOpponentFlag() &&
           ship._pActorDataBoat()->_pTeamId() == _teamOwner && _teamFlag && _teamFlag->_pIsAtBase();
}

void SeaCTFScoreZone::ShowCapture() const {
    if (_pfxScored) _pfxScored->Play();
    if (ControllerCamera::IsInView(transform().Position()))
        SoundFacade::PlayOneShotSFX("GAME_FLAG_COLLECT", transform().Position());
}
