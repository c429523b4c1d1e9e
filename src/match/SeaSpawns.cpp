/*
 * Hands out starting places from a copy of the authored ones, which shrinks with the battle area
 * until ResetSpawns fills it again.
 */
#include "match/SeaSpawns.h"

#include "engine/core/CollectionExtensions.h"
#include "weather/ControllerBattleArea.h"

DESCRIBE(SeaSpawns, Component, _dontAddThisTransformToList, _spawnTransforms, _islandTransform)

void SeaSpawns::OnCreation() {
    if (!_dontAddThisTransformToList) _spawnTransforms.emplace_back(transform());
    ResetSpawns();
}

Transform& SeaSpawns::GetAvailableSpawnPoint(bool isRandom) {
    const auto awaySqrd = [](const Ref<Transform>& point) { return point->Position().LengthSqr(); };
    std::erase_if(_availableSpawnPoints, [&](const Ref<Transform>& point) {
        // Both sides are squares, measured from the world's origin.
        return !point || awaySqrd(point) > ControllerBattleArea::_pRadiusCurrentSqrd();
    });
    // With no place left, the component's own serves, wherever it lies.
    if (_availableSpawnPoints.empty()) return transform();
    if (isRandom) return *CollectionExtensions::GetRandom(_availableSpawnPoints);
    return **std::ranges::max_element(_availableSpawnPoints, {}, awaySqrd);
}
