/*
 * Plays the blast of the cannon: at the start with its particles, at a checkpoint as a sound from
 * a given place.
 */
#include "race/IslandRunPlayerSpawnHelper.h"

#include "presentation/audio/SoundFacade.h"
#include "runtime/core/Transform.h"
#include "runtime/picture/ParticleSystem.h"

DESCRIBE(IslandRunPlayerSpawnHelper, Component, _fxCanonFire, _cameraStartPosition, SpawnPlayerStart,
         SpawnPlayerCheckpoint)

void IslandRunPlayerSpawnHelper::SpawnPlayerStart() {
    SoundFacade::PlayOneShotSFX("GAME_EXPLODE_LARGE");
    if (_fxCanonFire) _fxCanonFire->Play();
}
void IslandRunPlayerSpawnHelper::SpawnPlayerCheckpoint() {
    // Without that place the checkpoint shot is silent, unlike the one at the start.
    if (_cameraStartPosition) SoundFacade::PlayOneShotSFX("GAME_EXPLODE_LARGE", _cameraStartPosition->Position());
}
