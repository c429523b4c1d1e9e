// The ghost ship's captain: roams, turns back at the edge of the battle area, and sails up to whom it finds.
#pragma once

#include "ships/captains/BehaveBoatAttackAllFire.h"
#include "ships/captains/BehaveBoatMoveEngage.h"
#include "ships/captains/BehaveBoatMoveEnterArena.h"
#include "ships/captains/BehaveBoatMoveRoam.h"

// It fires and sails as ships do.
using BehaveGhostAttack = BehaveOfKind<BehaveBoatAttackAllFire, eBehaviourProject::GHOST_ATTACK>;
using BehaveGhostMoveRoam = BehaveOfKind<BehaveBoatMoveRoam, eBehaviourProject::GHOST_MOVE_ROAM>;
using BehaveGhostMoveEngage = BehaveOfKind<BehaveBoatMoveEngage, eBehaviourProject::GHOST_MOVE_ENGAGE>;
using BehaveGhostMoveEnterArena = BehaveOfKind<BehaveBoatMoveEnterArena, eBehaviourProject::GHOST_MOVE_ENTER_ARENA>;

class BehaveGhostRoot : public BehaveProject {
public:
    static constexpr int ID = eBehaviourProject::GHOST_ROOT;
    int _pBehaviourType() const override { return ID; }

    void OnFixedUpdate() override;

private:
    static constexpr float NORM_DIST_MAX = 0.9f;  // of the battle area's radius: beyond, it turns back
};
