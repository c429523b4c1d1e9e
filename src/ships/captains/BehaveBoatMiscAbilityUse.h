// Uses the ship's abilities when they pay.
#pragma once

#include <optional>

#include "progression/eAbility.h"
#include "ships/captains/BehaveBoat.h"

class Ability;
class AbilityActive;

class BehaveBoatMiscAbilityUse : public BehaveBoat {
public:
    static constexpr int ID = eBehaviourProject::BOAT_MISC_ABILITY_USE;
    int _pBehaviourType() const override { return ID; }

    // Who screams draws breath first, so that those around him can get away. Nothing but his own plight keeps him from it
    // then, and he screams at nobody if all have left.
    std::optional<float> _pUntilScream() const { return _breath; }  // seconds; none: he doesn't mean to
    // An enemy is near enough for it, and the ship in need of it: for who wants to remind a player.
    static bool Helps(const ActorLogicBoat& ship, const Ability& ability);

    void InitialiseData() override;
    void OnUpdate() override;

private:
    static constexpr float RANGE_ATTACK = 25;

    bool HasJustBeenHeld();
    bool WantsTo(const Ability& ability) const;
    void Use(AbilityActive& ability) const;
    void Scream(AbilityActive& ability);
    void Announce(const Ability& ability) const;  // to other captains
    bool Pays(const Ability& ability) const;
    bool IsFair(const Ability& ability) const;
    static bool NeedsIt(const ActorLogicBoat& ship, const Ability& ability);
    static float RangeOf(const Ability& ability);  // negative: nothing that a captain thinks about

    float _timeToThink = 0;  // seconds
    std::optional<float> _breath;
};
