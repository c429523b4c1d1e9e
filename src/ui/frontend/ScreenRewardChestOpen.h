// Not built yet: the screen on which chests are opened.
#pragma once

#include "progression/Reward.h"
#include "runtime/core/Referable.h"

class ScreenRewardChestOpen : public Referable {
public:
    static const Ref<ScreenRewardChestOpen>& _pInstance() { return _instance; }

    virtual void ShowOpenPrompt(bool isShown) = 0;
    virtual void ShowRewards(const RewardChest& chest) = 0;

protected:
    static inline Ref<ScreenRewardChestOpen> _instance;
};
