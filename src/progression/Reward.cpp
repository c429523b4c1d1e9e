/*
 * Works out what rewards are really worth and merges those of a kind. CombineRewards uses
 * CanCombineWith to find a partner and _pValueMultiplied for the amount to add.
 */
#include "progression/Reward.h"

#include <cmath>

// Only gold and gems keep fractions; the rest is cut towards zero, so 5 at 1.5 gives 7.
float Reward::_pValueMultiplied() const {
    const float amount = _multiplier * float(_value);
    const bool isMoney = _type == eRewardType::CURRENCY_SOFT_GOLD || _type == eRewardType::CURRENCY_HARD_GEM;
    return isMoney ? amount : std::trunc(amount);
}

bool Reward::CanCombineWith(const Reward& other) const {
    if (_type != other._type) return false;
    const bool isAlike = _type == eRewardType::CURRENCY_SOFT_GOLD || _type == eRewardType::CURRENCY_HARD_GEM ||
                         _type == eRewardType::TROPHY;
    return isAlike || _subIdString == other._subIdString;
}

std::vector<Reward> Reward::CombineRewards(const std::vector<Reward>& rewards, bool combineAllShardTypes) {
    std::vector<Reward> combined;
    // Runs parallel to combined, index by index. The sums stay floats because _value is an int and
    // would lose the fractions of money between additions.
    std::vector<float> amounts;
    for (Reward reward : rewards) {
        const bool isShard = reward._type == eRewardType::SHIP_SHARD || reward._type == eRewardType::CREW_SHARD;
        if (combineAllShardTypes && isShard) {
            // With one type and no owner, ship and crew shards all match each other in
            // CanCombineWith.
            reward._type = eRewardType::CREW_SHARD;
            reward._subIdString.clear();
        }
        const auto same = std::ranges::find_if(combined, [&](const Reward& r) { return r.CanCombineWith(reward); });
        if (same != combined.end()) amounts[size_t(same - combined.begin())] += reward._pValueMultiplied();
        else {
            combined.push_back(reward);
            amounts.push_back(reward._pValueMultiplied());
        }
    }
    for (size_t i = 0; i < combined.size(); ++i) {
        // Rounding waits until the end: gold of 3 at 1.5, twice, makes 9, while trophies, cut one
        // by one, make 8.
        combined[i]._value = int(std::lround(amounts[i]));
        // The multiplier is already in the value and would otherwise count twice.
        combined[i]._multiplier = 1;
    }
    return combined;
}
