// Not built yet: one reward, as a tile.
#pragma once

#include "progression/Reward.h"
#include "runtime/core/Component.h"

class RewardUI : public Component {
public:
    void SetRewardData(const Reward& /*reward*/) {}
    void AnimateIn(float /*delay*/) {}
    void AnimateOut(float /*delay*/, Callback<void()> /*onComplete*/) {}
};
