#include "match/SeaCoinObj.h"

#include "ships/ActorLogicBoat.h"
#include "ships/ActorMessagesBoat.h"
#include "ui/hud/ScreenHUD.h"

DESCRIBE(SeaCoinObj, BoatDrop)

// Ships that come at the same moment all have it.
void SeaCoinObj::PickUp(ActorLogicBoat& ship) {
    if (Collect(0.5f)) PlayCollected(true);
    if (!ship._pIsLocalActor()) return;
    ActorMessagesBoat& messages = *ship._pActorMsgsBoat();
    messages._pCoinSync(messages._pCoinSync() + 1);
    if (const Ref<ScreenHUD>& hud = ScreenHUD::_pInstance(); hud && ship._pIsPlayer())
        hud->_pCoinScore(std::to_string(messages._pCoinSync()));
}
