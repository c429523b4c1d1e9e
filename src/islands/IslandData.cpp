/*
 * Gathers the arena's islands and shops on activation and, on each physics step, sorts them by
 * their distance from the local player's ship.
 */
#include "islands/IslandData.h"

#include <algorithm>

#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"

DESCRIBE(IslandData, Component)

void IslandData::OnActivation() {
    // Emptied first, so that a second activation lists nothing twice.
    _islandsTreasure.clear();
    _islandsChest.clear();
    _islandsShop.clear();
    for (ControllerIslandHop* island : SceneObject::FindAll<ControllerIslandHop>(true))
        (island->_pIsTreasureIsland() ? _islandsTreasure : _islandsChest).emplace_back(island);
    for (ControllerIslandShop* shop : SceneObject::FindAll<ControllerIslandShop>()) _islandsShop.emplace_back(shop);
}

template <class Island>
static void Measure(std::vector<IslandReference<Island>>& seen, const std::vector<Ref<Island>>& islands, Vec3 from) {
    // Built anew each time, so an island that is gone since activation drops out, and the
    // distances are those of this step.
    seen.clear();
    for (const Ref<Island>& island : islands)
        if (island) seen.emplace_back(island, from);
    std::ranges::sort(seen, {}, &IslandReference<Island>::_distance);
}

void IslandData::EachPhysicsStep() {
    const Ref<ActorLogicBoat> ship = ActorDataBoat::FindLocalPlayerBoat();
    if (!ship) return;
    Measure(_islandDataTreasure, _islandsTreasure, ship->_pPosition());
    Measure(_islandDataChest, _islandsChest, ship->_pPosition());
    Measure(_islandDataShop, _islandsShop, ship->_pPosition());
}
