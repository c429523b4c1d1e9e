// Not built yet: what the player has won.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"
#include "progression/Reward.h"

class ScreenLootCollected : public ScreenBaseProject<ScreenLootCollected> {
    DESCRIBED(ScreenLootCollected)
public:
    void SetUp(const std::vector<Reward>& /*rewards*/, Callback<void()> /*onContinue*/) {}
};
