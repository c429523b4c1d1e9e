/*
 * Moves the parent of the kraken's object to the chosen place and only then wakes it, so that it
 * does not rise where it last was.
 */
#include "hazards/KrakenHazardController.h"

#include "hazards/Env_KrakenAttack.h"
#include "hazards/HazardTools.h"

DESCRIBE(KrakenHazardController, BaseEnvironmentHazard, _krakenAttack)

void KrakenHazardController::StartHazard(int indexSpawnPoint) {
    SceneObject* const kraken = _krakenAttack ? _krakenAttack->Object().Parent() : nullptr;
    if (!kraken) return;
    kraken->transform().SetPosition(PlaceOf(indexSpawnPoint));
    kraken->SetActive(true);
    Hazards::PlaySound("GAME_OBST_KRAKEN", kraken->transform().Position());
}
