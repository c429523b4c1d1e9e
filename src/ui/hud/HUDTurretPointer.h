// Whose turret reaches the player: its owner's name stands under it, and an arrow points to it while it is out of sight.
#pragma once

#include "runtime/interface/Label.h"
#include "ui/hud/HUDPointer.h"

class ActorLogicTurret;

class HUDTurretPointer : public HUDPointer {
    DESCRIBED(HUDTurretPointer)
public:
    static Ref<ActorLogicTurret> FindThreat();  // the nearest to the player's ship, or none

    void AfterEachFrame() override;

private:
    Ref<Label> _owner;  // authored
};
