// Shows the player whom his broadsides would hit if he fired now: a ring on the water round each of them.
#pragma once

#include <array>
#include <vector>

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class ActorLogicBoat;
class CanvasGroup;
class Cannon;

class GunSights : public Component {
    DESCRIBED(GunSights)
public:
    // Answers for port and starboard whether there is anybody.
    std::array<bool, 2> Aim(const ActorLogicBoat& ship, float loaded);
    int GunsOn(const ActorLogicBoat& ship, const ActorLogicBoat& target) const;  // that would hit it now

private:
    bool WouldHit(const ActorLogicBoat& ship, const Cannon& gun, const ActorLogicBoat& target) const;

    // Authored.
    std::vector<Ref<CanvasGroup>> _rings;  // as many as it can show
    float _speed = 30, _range = 28;        // of a ball: metres a second, metres
    float _hullRadius = 2;                 // metres
    float _turn = 40;                      // degrees a second, of the rings
    Colour _colour, _colourOfIcy;          // round whoever freezes those that hit him
};
