// Lies there like a log, and snaps.
#pragma once

#include "islands/traps/ObstacleTimedStrike.h"

class ObstacleCroc : public ObstacleTimedStrike {
    DESCRIBED(ObstacleCroc)
public:
    void OnAnimTrigSnap() { Strike("GAME_OBST_CROC", _pfxOnSnap); }

protected:
    void BeginStrike() override;
    float _pPeriod() const override { return _timeBetweenSnap; }

private:
    // Authored.
    float _timeBetweenSnap = 5;  // seconds
    Effects _pfxOnSnap;
};

// On the animated object below it, whose clip calls it.
class AnimEventsCroc : public Component {
    DESCRIBED(AnimEventsCroc)
public:
    void OnAnimEventSnap();
};
