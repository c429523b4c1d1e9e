// What a player is given, and the chests in which it comes.
#pragma once

#include <string>
#include <vector>

#include "runtime/core/Enum.h"

enum class eRewardType {
    SHIP = 0,
    SHIP_SHARD = 1,
    CREW = 2,
    CREW_SHARD = 3,
    CURRENCY_SOFT_GOLD = 4,
    CURRENCY_HARD_GEM = 5,
    TROPHY = 6
};
DESCRIBE_ENUM(eRewardType, SHIP, SHIP_SHARD, CREW, CREW_SHARD, CURRENCY_SOFT_GOLD, CURRENCY_HARD_GEM, TROPHY)

// In the order of their values, not of their worth.
enum class eChestTiers { COMMON = 0, RARE = 1, LEGENDARY = 2, EPIC = 3, REGULAR = 4 };
DESCRIBE_ENUM(eChestTiers, COMMON, RARE, LEGENDARY, EPIC, REGULAR)

enum class eRewardInstance { ISLAND_RACE_WIN = 0, BATTLE_ROYAL_FINISH = 1, NUM_INSTANCES = 2 };
DESCRIBE_ENUM(eRewardInstance, ISLAND_RACE_WIN, BATTLE_ROYAL_FINISH, NUM_INSTANCES)

struct Reward {
    eRewardType _type;
    int _value;
    float _multiplier = 1;
    int _subIdInt = 0;
    std::string _subIdString = {};  // for cards and shards: of whom

    float _pValueMultiplied() const;  // what is granted: of money fractions, too
    bool CanCombineWith(const Reward& other) const;
    // Adds up what is granted of each, in the order of first appearance; if wanted all shards, whosever they are.
    static std::vector<Reward> CombineRewards(const std::vector<Reward>& rewards, bool combineAllShardTypes);

    bool operator==(const Reward&) const = default;
};

struct RewardChest {
    eChestTiers _tier = eChestTiers::COMMON;
    std::vector<Reward> _rewards;
};
