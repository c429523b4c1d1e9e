/*
 * Shows how far a reward brings the player towards the next arena or the next level of a ship or
 * crew member. SetReward works out the way as begin, now and end, and switches the object on only
 * if there is one. That activation starts Fill, which runs the bar from the value before the
 * reward to the one after it. For shards that are enough, the price then appears, and an arrow if
 * NextUpgrade picks the same object.
 */
#include "ui/frontend/RewardGoal.h"

#include "engine/core/Easing.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "presentation/screens/ScreenBaseProject.h"
#include "progression/Arena.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/ControllerTrophyRoad.h"
#include "progression/GameData.h"
#include "runtime/animation/Tween.h"
#include "runtime/core/Time.h"
#include "ui/frontend/NextUpgrade.h"

DESCRIBE(RewardGoal, Component, _bar, _txtAmount, _txtAim, _imgSea, _goUpgrade, _price)

void RewardGoal::SetReward(const Reward& reward, int toCome) {
    _reward = reward;
    Object().SetActive(false);  // it fills when it comes
    _imgSea->Object().SetActive(false);
    _goUpgrade->SetActive(false);
    _price->Object().SetActive(false);
    // Has to come before the object is switched on again, as Fill reads _way and _reward. FindWay
    // may also switch _imgSea back on.
    _way = FindWay();
    // With 40 shards in the profile and 10 still to come, the bar ends at 50.
    _way.now += toCome;
    // An empty way has begin and end at 0, so the object stays off and Fill does not start.
    Object().SetActive(_way.end > _way.begin);
}

RewardGoal::Way RewardGoal::FindWay() {
    const ControllerPlayerProfile& profile = *ControllerPlayerProfile::_pInstance();
    if (_reward._type == eRewardType::TROPHY) {
        const ControllerTrophyRoad& road = *ControllerTrophyRoad::_pInstance();
        const auto& levels = road._pTrophyLevels();
        const int level = road.GetLevelDataIndexForNumTrophies(ControllerPlayerProfile::_pTrophyCount());
        // Below the first level or on the last one there is no next arena to aim at.
        if (level < 0 || level + 1 >= int(levels.size())) return {};
        const auto& next = levels[size_t(level) + 1];
        _imgSea->SetSprite(next._pArena()->_pLogo());
        if (_txtAim) _txtAim->SetText(next._pArena()->_pNameLocalised());
        _imgSea->Object().SetActive(true);
        return {levels[size_t(level)]._pStartRange, ControllerPlayerProfile::_pTrophyCount(), next._pStartRange};
    }
    const bool isShard = _reward._type == eRewardType::SHIP_SHARD || _reward._type == eRewardType::CREW_SHARD;
    const std::string& id = _reward._subIdString;
    if (!isShard || !profile.HasUnlockedLoadoutObj(id)) return {};
    const int level = profile.GetLoadoutObjectLevel(id);
    if (_txtAim)
        _txtAim->SetText(Format(LocalisationFacade::Instance().GetString("SCREEN_REWARD_LIST.LEVEL"), level + 1));
    return {0, profile.GetLoadoutObjectShards(id), GameData::_pInstance()->GetShardsRequiredToUpgradePowerLevel(level)};
}

// From what it was before the reward.
Routine RewardGoal::Fill() {
    constexpr float wait = 0.2f, duration = 0.5f;
    // With 50 now and a reward of 20 it starts at 30. With 105 trophies, a level that begins at
    // 100 and a reward of 10, it starts at 100 and not at 95, which would lie left of the bar.
    const float before = std::max(float(_way.begin), float(_way.now) - _reward._pValueMultiplied());
    ShowAmount(before);
    co_await Seconds(wait);
    for (float time = 0; time < duration; time += Time::Delta()) {
        ShowAmount(Easing::Ease(Easing::EaseType::EaseInOut, time, duration, before, float(_way.now)));
        co_await NextFrame();
    }
    // The loop stops short of the full duration, so the exact end is set here.
    ShowAmount(float(_way.now));
    const ControllerPlayerProfile& profile = *ControllerPlayerProfile::_pInstance();
    const std::string& id = _reward._subIdString;
    // Trophies buy nothing, and with too few shards the bar and its numbers stay as they are.
    if (_reward._type == eRewardType::TROPHY || !profile.HasShardsToUpgrade(id)) co_return;
    _price->Show(id);
    _price->Object().SetActive(true);
    if (NextUpgrade::Find() != id) co_return;
    _goUpgrade->SetActive(true);
    Tweens::Scale(_goUpgrade, 1, 0.3f).From(0.f).Ease(Ease::OutBack);
    ScreenBaseProject<>::PlayGuiSound(ScreenBaseProject<>::eGuiSounds::GUI_ABILITY_READY);
}

void RewardGoal::ShowAmount(float amount) {
    // The bar covers only the present stretch: 150 between 100 and 200 gives 0.5. The length must
    // not be 0, which SetReward ensures before it activates the object.
    _bar->SetValue((amount - float(_way.begin)) / float(_way.end - _way.begin));
    _txtAmount->SetText(
        Format(LocalisationFacade::Instance().GetString("TEXT_NUMBER_ORDERED"), int(std::lround(amount)), _way.end));
}
