// Spikes that come out of the ground.
#pragma once

#include "islands/traps/ObstacleTimedStrike.h"

class ObstacleSpikes : public ObstacleTimedStrike {
    DESCRIBED(ObstacleSpikes)
public:
    void OnAnimTrigRaise();

protected:
    float _pPeriod() const override { return _timeBetweenSpikes; }

private:
    // Authored.
    float _timeBetweenSpikes = 5;  // seconds
    Effects _pfxOnRaise;
};
