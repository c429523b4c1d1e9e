// Sails to the dock of an island with a chest, and sends the pirate ashore.
#pragma once

#include "ships/captains/BehaveBoatErrand.h"

class ControllerIslandHop;

class BehaveBoatMoveToChestIsland : public BehaveBoatErrand {
public:
    static constexpr int ID = eBehaviourProject::BOAT_MOVE_TO_CHESTISLAND;
    int _pBehaviourType() const override { return ID; }

    void GoTo(Vec3 dock, const Ref<ControllerIslandHop>& island);  // after the push

    void InitialiseData() override;
    void OnUpdate() override;

private:
    Ref<ControllerIslandHop> _islandtarget;
};
