// The cannon that shoots runners onto the track; its animations call it.
#pragma once

#include "runtime/core/Component.h"

class ParticleSystem;

class IslandRunPlayerSpawnHelper : public Component {
    DESCRIBED(IslandRunPlayerSpawnHelper)
public:
    void SpawnPlayerStart();
    void SpawnPlayerCheckpoint();

private:
    Ref<ParticleSystem> _fxCanonFire;     // authored
    Ref<Transform> _cameraStartPosition;  // authored: where the shot at a checkpoint is heard
};
