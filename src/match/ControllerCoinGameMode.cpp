/*
 * Takes coins from the pool, puts them at authored places or in a ring round a ship, and gives
 * them back. Both ways go through SpawnCoin, which keeps the limit; the list of active coins
 * belongs to SeaCoinObj.
 */
#include "match/ControllerCoinGameMode.h"

#include "match/ControllerCoinTrophySeaPickups.h"
#include "match/SeaCoinObj.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorMessagesBoat.h"
#include "ships/pickups/ControllerPickupsInArea.h"

DESCRIBE(ControllerCoinGameMode, Component, _coinSpawnPoints, _cameraFocusCoin)

void ControllerCoinGameMode::EnableCoinDash() {
    // Fewer places than COINS_TO_SPAWN give fewer coins; places beyond that number stay empty.
    for (size_t i = 0; i < std::min(_coinSpawnPoints.size(), COINS_TO_SPAWN); ++i)
        SpawnCoin(_coinSpawnPoints[i]->Position());
}

// Other machines may tell that a ship sinks all the time, and with any number of coins.
void ControllerCoinGameMode::SpawnCoin(Vec3 position) {
    constexpr size_t MOST_COINS = 360;
    if (SeaCoinObj::_pCoinsActive().size() >= MOST_COINS) return;
    if (PickupBase* const coin = ControllerPickupsInArea::TakeFromPool(ePooledTypeLocal::LOCAL_EVENT_COIN))
        coin->SetUp(position, Quat());
}

void ControllerCoinGameMode::DropShipCoins(ActorLogicBoat& ship) {
    constexpr float RADIUS = 2;  // metres
    const int coins = ship._pActorMsgsBoat()->SpillCoins();
    for (const Vec3 place : ControllerCoinTrophySeaPickups::Ring(ship._pPosition(), RADIUS, coins)) SpawnCoin(place);
}

void ControllerCoinGameMode::ReturnAllCoins() {
    // Goes over a copy, so the loop holds even if a returning coin leaves the active list.
    for (const Ref<PickupBoat>& coin : std::vector(SeaCoinObj::_pCoinsActive())) coin->Return();
}
