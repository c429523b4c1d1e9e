#include "match/SeaCoinObj.h"

#include "actors/MatchDisplay.h"
#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorMessagesBoat.h"

DESCRIBE(SeaCoinObj, BoatDrop)

void SeaCoinObj::Spawn() {
    BoatDrop::Spawn();
    _lies = 0;
}

void SeaCoinObj::EachFrame() {
    constexpr float Lies = 0.8f;  // seconds: one sees what a ship has lost
    if ((_lies += Time::Delta()) > Lies && _pCanBeTaken()) Drift();
    BoatDrop::EachFrame();
}

// To whoever is near by: a ship can't turn tightly enough to reach all that lies beside it.
void SeaCoinObj::Drift() {
    constexpr float Reach = 14, Slow = 7, Fast = 20;  // metres; metres a second, there and at the ship
    const Vec3 place = transform().Position();
    const auto nearest = ActorDataBoat::GetNearestBoatToPos(place);
    if (!nearest) return;
    const Vec3 ship = nearest->_actorLogicBoat->_pPosition(), way = Vec3{ship.x, place.y, ship.z} - place;
    const float distance = way.Length();
    if (distance > Reach) return;
    const float step = Lerp(Fast, Slow, distance / Reach) * Time::Delta();
    transform().SetPosition(place + way.Normalised() * std::min(distance, step));
}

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
