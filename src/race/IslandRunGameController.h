// Values of a course that shoots its runners onto the track, for whoever lays it out; nobody does yet. The race itself
// is run by ControllerNetworkGameIsland.
#pragma once

#include "runtime/core/Component.h"

class SceneObject;
class SpawnCanonController;

class IslandRunGameController : public Component {
    DESCRIBED(IslandRunGameController)
public:
    static constexpr float UPDATE_CHARACTER_POSITIONS_INTERVAL = 0.25f;  // seconds

    static inline Ref<IslandRunGameController> _pInstance;  // none until somebody sets it

private:
    bool _skipIntro = false;
    float _introCamSpeed = 20;  // metres a second
    Ref<Transform> _transCanonCameraStart;
    Ref<SpawnCanonController> _spawnCanonController;
    Ref<SceneObject> _characterPrefab;
};
