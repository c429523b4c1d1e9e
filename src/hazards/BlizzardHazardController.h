// Brings the arena's blizzard to a place.
#pragma once

#include "hazards/BaseEnvironmentHazard.h"

class Env_BlizzardAOE;

class BlizzardHazardController : public BaseEnvironmentHazard {
    DESCRIBED(BlizzardHazardController)
public:
    void StartHazard(int indexSpawnPoint) override;

private:
    Ref<Env_BlizzardAOE> _blizzardAOE;  // authored
};
