// Rows of the game's tables.
#pragma once

#include <string>
#include <vector>

#include "progression/eArena.h"
#include "runtime/core/Describe.h"
#include "runtime/core/Maths.h"

class Achievement;
class Sprite;

// What one place at the end of a match is worth. Look-ups hand out copies, which may be multiplied.
struct RewardBaseValues {
    DESCRIBED(RewardBaseValues)

    int _pShards = 0, _pCoins = 0, _pTrophies = 0;

    void ApplyMultiplier(int multiplier) {
        for (int* value : {&_pShards, &_pCoins, &_pTrophies}) *value *= multiplier;
    }
    friend RewardBaseValues operator+(RewardBaseValues a, const RewardBaseValues& b) {
        return {a._pShards + b._pShards, a._pCoins + b._pCoins, a._pTrophies + b._pTrophies};
    }
    bool operator==(const RewardBaseValues&) const = default;
};

struct LoadoutRewardChance {
    DESCRIBED(LoadoutRewardChance)
    std::string _pInternalId;  // of a ship or a member of the crew
    int _pPercentageChance = 0;
};

struct ArenaLoadoutRewardData {
    DESCRIBED(ArenaLoadoutRewardData)
    eArena _pArena = eArena::TROPICAL_SANDS;
    std::vector<LoadoutRewardChance> _rewardChances;  // the first one that is missing is won first
};

struct Avatar {
    DESCRIBED(Avatar)
    Ref<Sprite> _sprite;
    Ref<Achievement> _unlockedByAchievement;  // none: everybody's

    bool _pIsUnlocked() const;
};

struct TeamData {
    DESCRIBED(TeamData)
    Colour _color{0, 0, 0, 0};
    std::string _nameLocKey;

    std::string _pNameLocalised() const;
};

struct RarityData {
    DESCRIBED(RarityData)
    Ref<Sprite> _cardFrame, _levelBadge;
    Colour _color{0, 0, 0, 0}, _colorDark{0, 0, 0, 0};
};

struct SimplifiedCardData {
    DESCRIBED(SimplifiedCardData)
    std::string _id;
    Ref<Sprite> _sprtCard;
};
