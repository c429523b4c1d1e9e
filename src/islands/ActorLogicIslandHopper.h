// Not built yet: the pirate who goes ashore from a ship. No ship has one so far.
#pragma once

#include "actors/ActorLogicProject.h"
#include "islands/ControllerIslandHop.h"
#include "ships/pickups/PickupBase.h"

class ActorVisualBoat;

class ActorLogicIslandHopper : public ActorLogicProject {
    DESCRIBED(ActorLogicIslandHopper)
public:
    void _pBoatOwner(ActorVisualBoat& /*ship*/) {}
    void _pCurrentIsland(const Ref<ControllerIslandHop>& /*island*/) {}

    void DeployHopper(const Ref<Transform>& /*from*/, Vec3 /*to*/) {}
    void RecallToShip(bool /*alive*/) {}
    bool _pHasChest() const { return false; }
    Ref<PickupBase> _pPickedUpChest() const { return nullptr; }
    // Under which name islands have maps for it.
    std::string _pWpMapNameId() const { return ""; }

    // ---- what travels with its ship's state ----

    int32_t _pFlagsHopper() const { return 0; }
    void _pFlagsHopper(int32_t /*flags*/) {}
    int32_t _pFlagsBase() const { return 0; }
    void _pFlagsBase(int32_t /*flags*/) {}
    void AddPositionHistoryDelta(Vec3 /*delta*/) {}
    void OnJumped() {}
    void OnMelee() {}
    static bool IsHopperMove(uint32_t /*hashId*/) { return false; }
    void PlayMove(uint32_t /*hashId*/, bool /*abortCurrentIfPoss*/, bool /*queueOtherwise*/) {}
};
