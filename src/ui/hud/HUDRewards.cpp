/*
 * Clones a tile from the template for each reward and keeps the row centred. Targets follow from
 * the number of tiles, so adding or erasing one moves the goal of all others, and EachFrame glides
 * them there. Tiles leave by their own timed animation or through ClearRewards.
 */
#include "ui/hud/HUDRewards.h"

#include "engine/data/MathHelper.h"
#include "presentation/audio/SoundFacade.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/interface/RectangleTransform.h"

DESCRIBE(HUDRewards, Component, _showRewardDuration, _rewardUITemplate)

void HUDRewards::OnCreation() {
    if (!_rewardUITemplate) return;
    _rewardUIWidth = _rewardUITemplate->Object().Get<RectangleTransform>()->GetRect().width;
    _rewardUITemplate->Object().SetActive(false);
}

float HUDRewards::GetRewardUITargetX(int index) const {
    // With a width of 85 and three tiles the places are -100, 0 and 100; with two, -50 and 50. The
    // size becomes an int first, as 1 minus an unsigned 3 would wrap round.
    return (_rewardUIWidth + SPACING) * (float(1 - int(_rewards.size())) / 2 + float(index));
}

void HUDRewards::PlaceAt(RewardUI& tile, float x) const { tile.transform().SetLocalPosition({x, 0, 0}); }

void HUDRewards::ShowRewards(const std::vector<Reward>& rewards, float delay) {
    const std::vector<Reward> combined = Reward::CombineRewards(rewards, true);
    for (size_t i = 0; i < combined.size(); ++i) ShowReward(combined[i], delay + float(i) * APPEAR_STAGGER_TIME);
    if (_rewards.size() >= rewards.size())
        for (size_t i = _rewards.size() - rewards.size(); i < _rewards.size(); ++i)
            if (_rewards[i]) PlaceAt(*_rewards[i], GetRewardUITargetX(int(i)));
    SoundFacade::PlayOneShotSFX("GAME_EMOTIONS_GROUP_APPLAUSE");
}

void HUDRewards::ShowReward(const Reward& reward, float delay) {
    if (!_rewardUITemplate) return;
    const Ref<RewardUI> tile = Clone(_rewardUITemplate, &Object());
    if (!tile) return;
    tile->Object().SetActive(true);
    _rewards.push_back(tile);
    PlaceAt(*tile, GetRewardUITargetX(int(_rewards.size()) - 1));
    tile->SetRewardData(reward);
    tile->AnimateIn(delay);
    // Without a usable duration no exit is planned, and the tile stays until ClearRewards.
    if (_showRewardDuration <= 0 || !std::isfinite(_showRewardDuration)) return;
    tile->AnimateOut(_showRewardDuration + delay, [self = Ref<HUDRewards>(this), tile] {
        // Tile and row may be gone by the time this runs, hence both checks. Erasing makes the
        // rest close the gap.
        if (self) std::erase(self->_rewards, tile);
        if (tile) Destroy(tile->Object());
    });
}

void HUDRewards::EachFrame() {
    for (size_t i = 0; i < _rewards.size(); ++i) {
        if (!_rewards[i]) continue;
        const float x = _rewards[i]->transform().LocalPosition().x;
        // Unscaled time lets the row move even while the game is slowed or paused.
        PlaceAt(*_rewards[i], MathHelper::LambdaApproach(x, GetRewardUITargetX(int(i)), 0.05f, Time::UnscaledDelta()));
    }
}

void HUDRewards::ClearRewards() {
    for (const Ref<RewardUI>& tile : _rewards)
        if (tile) Destroy(tile->Object());
    _rewards.clear();
}
