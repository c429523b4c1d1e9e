// Lets a storm loose. The host takes it from the network pool; the other machines see it from there.
#pragma once

#include "hazards/BaseEnvironmentHazard.h"

class TornadoHazardController : public BaseEnvironmentHazard {
    DESCRIBED(TornadoHazardController)
public:
    void StartHazard(int indexSpawnPoint) override;
};
