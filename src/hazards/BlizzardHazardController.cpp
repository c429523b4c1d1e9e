#include "hazards/BlizzardHazardController.h"

#include "hazards/Env_BlizzardAOE.h"
#include "hazards/HazardTools.h"

DESCRIBE(BlizzardHazardController, BaseEnvironmentHazard, _blizzardAOE)

void BlizzardHazardController::StartHazard(int indexSpawnPoint) {
    if (!_blizzardAOE) return;
    _blizzardAOE->SetPosition(PlaceOf(indexSpawnPoint));
    _blizzardAOE->StartHazard();
    constexpr float GoodFor = 8;  // seconds: half of the time it lasts
    Hazards::Announce("BLIZZARD", GoodFor);
}
