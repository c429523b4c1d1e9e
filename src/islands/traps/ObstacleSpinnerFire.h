// A bar that burns.
#pragma once

#include "islands/traps/ObstacleSpinner.h"

class ParticleSystem;

// Adds a fire effect to the bar and names stone and fire sounds; without an effect it still turns.
class ObstacleSpinnerFire : public ObstacleSpinner {
    DESCRIBED(ObstacleSpinnerFire)
public:
    void EachFrame() override;

protected:
    // Both names must outlive the call, as Sounds holds bare pointers; literals do.
    Sounds _pSounds() const override { return {"GAME_OBST_TURN_STONE", "GAME_IMPACT_FIRE"}; }

private:
    Ref<ParticleSystem> _pfxFire;  // authored
};
