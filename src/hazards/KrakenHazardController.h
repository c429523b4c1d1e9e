// Wakes the arena's kraken.
#pragma once

#include "hazards/BaseEnvironmentHazard.h"

class Env_KrakenAttack;

class KrakenHazardController : public BaseEnvironmentHazard {
    DESCRIBED(KrakenHazardController)
public:
    void StartHazard(int indexSpawnPoint) override;

private:
    Ref<Env_KrakenAttack> _krakenAttack;  // authored; its object's parent sleeps until then
};
