// Strews the coins of the coin dash. Every machine has its own, at the same places.
#pragma once

#include <vector>

#include "engine/core/ControllerBase.h"
#include "runtime/core/Maths.h"

class ActorLogicBoat;

class ControllerCoinGameMode : public ControllerBase<ControllerCoinGameMode> {
    DESCRIBED(ControllerCoinGameMode)
public:
    static constexpr size_t COINS_TO_SPAWN = 36;

    const Ref<Transform>& _pCameraFocusCoin() const { return _cameraFocusCoin; }

    void EnableCoinDash();
    void DropShipCoins(ActorLogicBoat& ship);  // where it is; one at least
    void ReturnAllCoins();

    void OnDestruction() override { ReturnAllCoins(); }

private:
    static void SpawnCoin(Vec3 position);

    // Authored.
    std::vector<Ref<Transform>> _coinSpawnPoints;
    Ref<Transform> _cameraFocusCoin;
};
