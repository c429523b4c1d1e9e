// The celebration of a new level.
#pragma once

#include <array>
#include <optional>

#include "presentation/screens/ScreenBaseProject.h"
#include "progression/LoadoutObject.h"
#include "runtime/animation/Tween.h"
#include "runtime/interface/CanvasGroup.h"
#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"
#include "runtime/interface/RawImage.h"
#include "runtime/interface/Slider.h"
#include "runtime/picture/ParticleSystem.h"

// Numbers count up while shards fly into the picture; then a tap closes it.
class ScreenLayerUpgrade : public ScreenBaseProject<ScreenLayerUpgrade> {
    DESCRIBED(ScreenLayerUpgrade)
public:
    static constexpr float CARD_PARTICLES_PER_SEC = 20;

    // The shards are those from before the upgrade.
    void Configure(const Ref<LoadoutObject>& object, int levelFrom, int levelTo, int shardsCurrent);
    void Close();  // once for each show

protected:
    void OnRegisterScreen() override;
    void OnShowScreen() override;
    void OnDeviceBackButtonPressed(bool& isHandled) override {
        isHandled = true;
    }  // any key closes it, when it is over

private:
    struct Stat {
        Ref<Label> value, addition;
        float from, to;
    };
    std::array<Stat, 3> Stats() const;

    Routine Celebrate();
    void ShowBefore();
    void ShowGains();
    void ShowCount(float time);
    void ShowNewLevel();
    void ShowBanner();
    void SetStatValue(Label& txtActual, float valueActual, Label& txtAddition, float valueAddition) const;
    void SetShardsBar(float current, float total);
    void SpawnCardParticle();
    void OnCardArrived(Ref<SceneObject> card);
    int ShardsToPay() const;

    // Authored.
    Ref<Label> _txtName;
    Ref<RawImage> _imgMainImage;
    Ref<CanvasGroup> _imgMainImageFlash;
    Ref<Transform> _transArrow;
    Ref<Label> _txtStat_Speed, _txtStatAddition_Speed, _txtStat_Damage, _txtStatAddition_Damage, _txtStat_Health,
        _txtStatAddition_Health;
    Ref<Slider> _sliderShardsBar;
    Ref<Label> _txtLevel, _txtLevelAddition, _txtShards, _txtUpgraded;
    Ref<Transform> _transLevel;
    Ref<SceneObject> _goShardCard;  // cloned for each one that flies
    Ref<Transform> _transLevelBadgeGlint, _transStats;
    Ref<CanvasGroup> _bg, _txtUpgradedCanvas;
    Ref<Image> _imgGeneralGlow, _imgLightRays, _imgLevelBadge;
    Ref<ParticleSystem> _pfxConfettiBlast;
    Ref<SceneObject> _goContinueBtn;

    Ref<LoadoutObject> _loadoutObject;
    int _levelFrom = 1, _levelTo = 2, _shardsCurrent = 0;
    std::optional<Sequence> _pulseMainImage, _leave;
    bool _isClosing = false;
};
