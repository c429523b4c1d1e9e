// What a tentacle does to the ships it falls on.
#pragma once

#include <vector>

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class KrakenAttackDamage : public Component {
    DESCRIBED(KrakenAttackDamage)
public:
    void CheckForCollisions();  // by the tentacle's clip, when it strikes

private:
    // Authored.
    float _collisionRadius = 6;  // about each of these points
    std::vector<Ref<Transform>> _collisionPoints;
    float _damageAmount = 25;     // once for each ship
    float _brDamageScale = 0.5f;  // share in battle royale
};
