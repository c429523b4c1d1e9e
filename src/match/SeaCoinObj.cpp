/*
 * Gives a coin to a ship: the flight and sound play once it is collected, while the count goes up
 * only on the machine that runs the ship.
 */
#include "match/SeaCoinObj.h"

#include "actors/MatchDisplay.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorMessagesBoat.h"

DESCRIBE(SeaCoinObj, BoatDrop)

// Ships that come at the same moment all have it.
void SeaCoinObj::PickUp(ActorLogicBoat& ship) {
    if (Collect(TIME_FLIGHT)) {
        FlyTo(ship);
        PlayCollected(true);
    }
    if (!ship._pIsLocalActor()) return;
    ActorMessagesBoat& messages = *ship._pActorMsgsBoat();
    messages._pCoinSync(messages._pCoinSync() + 1);
    if (ship._pIsPlayer()) MatchDisplay::Get()->_pCoinScore(std::to_string(messages._pCoinSync()));
}
