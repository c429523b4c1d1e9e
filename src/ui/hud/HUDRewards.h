// What the player has just gained, in a row that stays in the middle.
#pragma once

#include "progression/Reward.h"
#include "ui/frontend/RewardUI.h"

class HUDRewards : public Component {
    DESCRIBED(HUDRewards)
public:
    static constexpr float APPEAR_STAGGER_TIME = 0.075f;  // seconds from one to the next
    static constexpr float SPACING = 15;                  // units

    void ShowRewards(const std::vector<Reward>& rewards, float delay);
    void ShowReward(const Reward& reward, float delay);
    void ClearRewards();

    void OnCreation() override;
    void EachFrame() override;

private:
    float GetRewardUITargetX(int index) const;
    void PlaceAt(RewardUI& tile, float x) const;

    float _showRewardDuration = 0;        // authored: seconds; 0: until they are cleared
    Ref<RewardUI> _rewardUITemplate;      // authored
    std::vector<Ref<RewardUI>> _rewards;  // from the left
    float _rewardUIWidth = 0;
};
