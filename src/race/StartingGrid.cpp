/*
 * Looks up starting places; an index outside the authored list gives none.
 */
#include "race/StartingGrid.h"

DESCRIBE(StartingGrid, Component, _spawnLocations)

Ref<Transform> StartingGrid::GetSpawnPointFromPlayerIndex(int index) const {
    return index >= 0 && size_t(index) < _spawnLocations.size() ? _spawnLocations[size_t(index)] : nullptr;
}
