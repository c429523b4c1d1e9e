// An island that pirates can go ashore on: where they begin, what they are after, and their two ways home.
#pragma once

#include <vector>

#include "runtime/core/SceneObject.h"

class ActorLogicIslandHopper;
class ControllerIslandHopPrize;
class ControllerPickupsInArea;
class LandingArea;
class WpMaps;

// Prize and pickups are found below it, the ways over the island below its parent; each may be missing.
class ControllerIslandHop : public Component {
    DESCRIBED(ControllerIslandHop)
public:
    bool _pIsLocked() const { return _locked; }  // nobody may land
    void _pIsLocked(bool locked) { _locked = locked; }
    bool _pIsTreasureIsland() const { return _isTreasureIsland; }
    const Ref<ControllerPickupsInArea>& _pPickupController() const { return _controllerPickups; }
    const Ref<WpMaps>& _pWpMaps() const { return _wpMaps; }
    bool _pHasTreasureChest() const;
    Vec3 _pPosDock() const;

    // None while it is locked; else the island itself where there is no such start point.
    Ref<Transform> GetStartTransByIndex(int index) const;
    // None where that start point has no landing area.
    Ref<LandingArea> GetStartAreaByIndex(int index) const;
    Vec3 GetClosetsDockToPos(Vec3 pos) const;  // of the start points

    void ResetIslandForRepeatUse();
    void OnHopLocalPlayerToIsland();

    static void OnPrizeReached(int userId);
    // Aboard again; alive: with the chest.
    static void ReturnLocalHopperToBoat(bool alive, const Ref<ActorLogicIslandHopper>& hopper);
    // Who is lost on a risen treasure island may try again; from others he goes back aboard.
    static void ReturnLocalHopperToSpawn(bool alive, const Ref<ActorLogicIslandHopper>& hopper);

    void OnCreation() override;

private:
    void FindDocks();
    const Ref<Transform>* StartRun(int index) const;

    // Authored.
    bool _isTreasureIsland = false;
    std::vector<Ref<Transform>> _transMarkersDock;  // the first one counts
    std::vector<Ref<Transform>> _transStartRuns;    // by the index of the dock; none: as the docks below bring them
    bool _locked = false;

    Ref<ControllerIslandHopPrize> _controllerPrize;
    Ref<ControllerPickupsInArea> _controllerPickups;
    Ref<WpMaps> _wpMaps;
};
