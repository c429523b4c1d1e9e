// What the hazards of the seas have in common: how much they hurt, and how one hears them.
#pragma once

#include "runtime/core/Maths.h"

class ActorLogicBoat;

namespace Hazards {

float DamageInThisMode(float damage, float shareInBattleRoyale);
// Every machine has its own copy of a hazard. Only that of the ship takes health away, the others show the blow.
void Strike(ActorLogicBoat& ship, float damage, Vec3 place);
void PlaySound(const char* soundGroup, Vec3 place);
void PlaySoundIfInView(const char* soundGroup, Vec3 place);

}  // namespace Hazards
