// Places where one ship can start.
#pragma once

#include "runtime/core/SceneObject.h"

class SeaSpawns : public Component {
    DESCRIBED(SeaSpawns)
public:
    void OnCreation() override;

    void ResetSpawns() { _availableSpawnPoints = _spawnTransforms; }
    // Inside the battle area: the farthest from the middle, or any. Those that it has left behind are gone for good.
    Transform& GetAvailableSpawnPoint(bool isRandom);
    Transform& GetIslandSpawn() { return _islandTransform ? *_islandTransform : GetAvailableSpawnPoint(false); }

private:
    bool _dontAddThisTransformToList = false;      // authored: the own place is none of them
    std::vector<Ref<Transform>> _spawnTransforms;  // authored
    Ref<Transform> _islandTransform;               // authored, may be missing

    std::vector<Ref<Transform>> _availableSpawnPoints;
};
