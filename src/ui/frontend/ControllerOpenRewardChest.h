// Opens chests one after another, for show: what is in them is the player's already.
#pragma once

#include <deque>

#include "engine/core/ControllerBase.h"
#include "progression/Reward.h"

// Lives in the scene "OpenRewardChest"; the chests wait for it in a queue that outlives scenes.
class ControllerOpenRewardChest : public ControllerBase<ControllerOpenRewardChest> {
    DESCRIBED(ControllerOpenRewardChest)
public:
    static void RequestChestOpen(const std::vector<RewardChest>& rewardsToOpen);  // and goes there
    static void SetChestsToOpen(const std::vector<RewardChest>& rewardsToOpen);   // behind those that wait
    static bool _pActive() { return _pExists() && _pInstance()->_active; }
    static int _pChestsLeftToOpen() { return int(_rewardsToOpen.size()); }
    static bool MoreChestsToOpen() { return !_rewardsToOpen.empty(); }

    const std::vector<Reward>& _pOpenedRewards() const { return _openedRewards; }  // of all chests so far

    void ShowNextChest();
    void OnCamIntroComplete() { MakeReadyToOpen(); }
    // For the scene's animation.
    void SetupChestToShow(eChestTiers /*tier*/) {}
    void AnimTrigShowChest() {}

    void OnCreation() override;
    void EachFrame() override;

private:
    void StartProcedure();
    bool TakeNextChest();  // false when there is none with anything in it
    void MakeReadyToOpen();
    static void Leave();

    static inline std::deque<RewardChest> _rewardsToOpen;

    Ref<SceneObject> _goEnvironment;  // authored: hidden until the first chest is there

    RewardChest _nextChest;  // the one on show
    std::vector<Reward> _openedRewards;
    bool _startWhenPoss = false, _active = false, _canOpen = false;
};
