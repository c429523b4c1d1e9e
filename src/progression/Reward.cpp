#include "progression/Reward.h"

bool Reward::CanCombineWith(const Reward& other) const {
    if (_type != other._type) return false;
    const bool isAlike = _type == eRewardType::CURRENCY_SOFT_GOLD || _type == eRewardType::CURRENCY_HARD_GEM ||
                         _type == eRewardType::TROPHY;
    return isAlike || _subIdString == other._subIdString;
}

std::vector<Reward> Reward::CombineRewards(const std::vector<Reward>& rewards, bool combineAllShardTypes) {
    std::vector<Reward> combined;
    for (Reward reward : rewards) {
        const bool isShard = reward._type == eRewardType::SHIP_SHARD || reward._type == eRewardType::CREW_SHARD;
        if (combineAllShardTypes && isShard) {
            reward._type = eRewardType::CREW_SHARD;
            reward._subIdString.clear();
        }
        const auto same = std::ranges::find_if(combined, [&](const Reward& r) { return r.CanCombineWith(reward); });
        if (same == combined.end()) combined.push_back(reward);
        else same->_value += reward._value;
    }
    return combined;
}
