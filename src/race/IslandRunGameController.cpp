/*
 * Lists the fields of the course by name and has no behaviour itself.
 */
#include "race/IslandRunGameController.h"

#include "islands/SpawnCanonController.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(IslandRunGameController, Component, _skipIntro, _introCamSpeed, _transCanonCameraStart, _spawnCanonController,
         _characterPrefab)
