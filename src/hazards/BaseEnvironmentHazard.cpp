/*
 * Picks a spawn point by chance and turns its index back into a place, so the choice can be handed
 * on as a mere number.
 */
#include "hazards/BaseEnvironmentHazard.h"

#include "runtime/core/Random.h"

DESCRIBE(BaseEnvironmentHazard, Component, _spawnPoints)

int BaseEnvironmentHazard::GetSpawnPoint() const {
    // The -1 can be passed on as it is: SpawnPoint finds nothing for it and PlaceOf gives the zero
    // vector.
    return _spawnPoints.empty() ? -1 : Random::Int(0, int(_spawnPoints.size()));
}

Ref<Transform> BaseEnvironmentHazard::SpawnPoint(int index) const {
    return index >= 0 && index < int(_spawnPoints.size()) ? _spawnPoints[size_t(index)] : nullptr;
}

Vec3 BaseEnvironmentHazard::PlaceOf(int index) const {
    const Ref<Transform> place = SpawnPoint(index);
    return place ? place->Position() : Vec3();
}
