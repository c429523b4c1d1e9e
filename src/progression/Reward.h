// What a player is given, and the chests in which it comes.
#pragma once

#include <string>
#include <vector>

#include "progression/GameDefines.h"

struct Reward {
    eRewardType _type;
    int _value;
    float _multiplier = 1;
    int _subIdInt = 0;
    std::string _subIdString = {};  // for cards and shards: of whom

    float _pValueMultiplied() const { return _multiplier * float(_value); }  // what is granted
    bool CanCombineWith(const Reward& other) const;
    // Adds up what can be combined, in the order of first appearance; if wanted all shards, whosever they are.
    static std::vector<Reward> CombineRewards(const std::vector<Reward>& rewards, bool combineAllShardTypes);

    bool operator==(const Reward&) const = default;
};

struct RewardChest {
    eChestTiers _tier = eChestTiers::COMMON;
    std::vector<Reward> _rewards;
};
