// Uses the ship's abilities when they pay.
#pragma once

#include "ships/captains/BehaveBoat.h"

class Ability;

class BehaveBoatMiscAbilityUse : public BehaveBoat {
public:
    static constexpr int ID = eBehaviourProject::BOAT_MISC_ABILITY_USE;
    int _pBehaviourType() const override { return ID; }

    void OnUpdate() override;

private:
    static constexpr float RANGE_ATTACK = 25;

    bool Pays(const Ability& ability) const;
    static float RangeOf(const Ability& ability);  // negative: nothing that a captain thinks about
};
