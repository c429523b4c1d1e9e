// Uses the ship's abilities when they pay.
#pragma once

#include "progression/eAbility.h"
#include "ships/captains/BehaveBoat.h"

class Ability;

class BehaveBoatMiscAbilityUse : public BehaveBoat {
public:
    static constexpr int ID = eBehaviourProject::BOAT_MISC_ABILITY_USE;
    int _pBehaviourType() const override { return ID; }

    // Seconds until a computer's captain uses it at the soonest, as both ships sail now: for who wants to warn others.
    static float TimeUntil(const ActorLogicBoat& ship, eAbility type);
    // An enemy is near enough for it: for who wants to remind a player.
    static bool HasFoeInReach(const ActorLogicBoat& ship, const Ability& ability);

    void OnUpdate() override;

private:
    static constexpr float RANGE_ATTACK = 25;

    bool HasJustBeenHeld();
    bool Pays(const Ability& ability) const;
    bool IsFair(const Ability& ability) const;
    static float RangeOf(const Ability& ability);  // negative: nothing that a captain thinks about

    float _timeToThink = 0;  // seconds
};
