/*
 * Moves the end of the lost piece of a health bar, and picks its colour by how the health changed
 * since the last frame. Forget must come before Follow turns to another ship, or the difference
 * between the two would pass for a blow or for healing.
 */
#include "ui/hud/HUDLostHealth.h"

#include "runtime/core/Time.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorVisualBoat.h"

DESCRIBE(HUDLostHealth, Component, _piece, _picture, _storm, _ofBlow, _ofStorm, _ofHealing, _shine)

void HUDLostHealth::Forget(float health) {
    _lost = _health = health;
    _stands = 0;
    _storm->SetAlpha(0);
    _shine->SetAlpha(0);
    _piece->SetAnchors({0, 0, health, 1});
}

void HUDLostHealth::Follow(const ActorVisualBoat& ship, float healthShown) {
    const float health = ship._pHealthNormalised();
    const bool isInStorm = ship._pActorDataBoat()->CheckFlagBoat(eBoatFlags::OUT_OF_BOUNDS);
    _stands = std::max(_stands - Time::Delta(), 0.f);
    _shine->SetAlpha(MoveTowards(_shine->Alpha(), 0, 2 * Time::Delta()));
    if (health > _health + BLOW) {
        _stands = TIME_STANDS;
        _lost = health;
        _picture->SetColour(_ofHealing);
        _shine->SetAlpha(1);
    } else if (health < _health - BLOW) {
        _stands = TIME_STANDS;
        _picture->SetColour(_ofBlow);
    } else if (health < _health && isInStorm && _stands == 0) {
        // Only when no blow stands any more, so that the storm doesn't recolour a fresh blow.
        _picture->SetColour(_ofStorm);
        if (ship._pIsPlayer()) _storm->SetAlpha(1);
    }
    if (!isInStorm) _storm->SetAlpha(MoveTowards(_storm->Alpha(), 0, 3 * Time::Delta()));
    _health = health;
    const float shrinks = _stands > 0 ? 0 : isInStorm ? SHRINKS_IN_STORM : SHRINKS;
    // The same at each frame rate: at 8 a second, 0.1 seconds close about 55 percent of the
    // distance. While a blow stands the rate is 0. The piece can't end before the bar does.
    _lost = std::max(Lerp(_lost, healthShown, 1 - std::exp(-shrinks * Time::Delta())), healthShown);
    _piece->SetAnchors({0, 0, _lost, 1});
}
