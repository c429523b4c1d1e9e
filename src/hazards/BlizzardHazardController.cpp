/*
 * Moves the authored blizzard before starting it, so that it begins at the chosen place; without
 * one, nothing happens.
 */
#include "hazards/BlizzardHazardController.h"

#include "hazards/Env_BlizzardAOE.h"

DESCRIBE(BlizzardHazardController, BaseEnvironmentHazard, _blizzardAOE)

void BlizzardHazardController::StartHazard(int indexSpawnPoint) {
    if (!_blizzardAOE) return;
    _blizzardAOE->SetPosition(PlaceOf(indexSpawnPoint));
    _blizzardAOE->StartHazard();
}
