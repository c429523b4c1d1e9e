// A tile with something that the player has won.
#pragma once

#include "progression/Reward.h"
#include "runtime/interface/Canvas.h"
#include "runtime/interface/CanvasGroup.h"
#include "runtime/interface/Label.h"
#include "runtime/picture/ParticleSystem.h"
#include "ui/frontend/LootReward_CharacterCard.h"

class RewardUI : public Component {
    DESCRIBED(RewardUI)
public:
    const Reward& _pRewardData() const { return _rewardData; }
    void _pRewardData(const Reward& reward) { _rewardData = reward; }
    void SetRewardData(const Reward& reward);
    bool IsNewUnlock() const;  // a whole ship, or somebody for the crew

    void PrepareToAnimateIn();  // hides it
    void AnimateIn(float delay);
    void AnimateOut(float delay, Callback<void()> onComplete);
    // Large, above everything, at a place of the screen in pixels; from there it goes home. Size 1: where it fits.
    void AnimateIn_NewItemUnlocked(Vec2 screenSpaceStartPos, float size);
    void MoveToNormalPosAndScale(float duration);
    void _pRenderOnTop(bool on);

    void OnActivation() override;

private:
    void Land();
    void Celebrate();
    Routine CountUp();
    void ShowWhetherLost(bool isLost);
    void ShowAmount(float amount);
    void ArrangeAmount();

    // Authored.
    Ref<SceneObject> _goAnimRoot;  // all that is seen of the tile
    Ref<SceneObject> _goTrophy, _goCoins, _goShard, _goShardSmall;
    Ref<UIPortraits> _portraits;
    Ref<CanvasGroup> _cgFlash;
    Ref<Image> _imgFlash;
    Ref<Label> _txtAmount;
    Ref<SceneObject> _goCharacterCard;
    Ref<LootReward_CharacterCard> _characterCard;
    Ref<ParticleSystem> _pfxExplosion, _pfxCardPulse;
    Ref<SceneObject> _goLightAnim;  // rays behind a card
    Ref<Image> _imgTile;
    Ref<Sprite> _spriteWon, _spriteLost;
    Ref<ParticleSystem> _pfxConfetti;  // for rare cards

    Ref<Canvas> _renderOnTopCanvas;  // while it lies above everything
    bool _playPulse = false;
    Reward _rewardData{};
};
