// What the hazards of the seas have in common: how much they hurt, and how one hears them.
#pragma once

#include "runtime/core/Maths.h"

namespace Hazards {

float DamageInThisMode(float damage, float shareInBattleRoyale);
void PlaySound(const char* soundGroup, Vec3 place);
void PlaySoundIfInView(const char* soundGroup, Vec3 place);

}  // namespace Hazards
