// Under a reward: how near it brings the next level of a ship or sailor, or the next sea.
#pragma once

#include "progression/Reward.h"
#include "runtime/core/Routine.h"
#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"
#include "runtime/interface/Slider.h"
#include "ui/frontend/UpgradeBar.h"

class RewardGoal : public Component {
    DESCRIBED(RewardGoal)
public:
    // What the player has been given already, but for so many that are still to come. Hidden when it leads nowhere.
    void SetReward(const Reward& reward, int toCome = 0);

    void OnActivation() override { Start(Fill()); }

private:
    struct Way {
        int begin = 0, now = 0, end = 0;  // shards or trophies; without an end none
    };
    Way FindWay();
    Routine Fill();
    void ShowAmount(float amount);

    // Authored.
    Ref<Slider> _bar;
    Ref<Label> _txtAmount;
    Ref<Label> _txtAim;           // names it, where there is room
    Ref<Image> _imgSea;           // the next one
    Ref<SceneObject> _goUpgrade;  // the next level is the one to buy now
    Ref<UpgradeBar> _price;       // in place of the shards, when they are enough

    Reward _reward{};
    Way _way;
};
