// What a storm is about: it roams as ships do, and leaves that for a target.
#pragma once

#include "hazards/BehaveStormMoveEngage.h"
#include "ships/captains/BehaveBoatMoveRoam.h"

using BehaveStormMoveRoam = BehaveOfKind<BehaveBoatMoveRoam, eBehaviourProject::STORM_MOVE_ROAM>;

class BehaveStormRoot : public BehaveProject {
public:
    static constexpr int ID = eBehaviourProject::STORM_ROOT;
    int _pBehaviourType() const override { return ID; }

    void OnFixedUpdate() override;
};
