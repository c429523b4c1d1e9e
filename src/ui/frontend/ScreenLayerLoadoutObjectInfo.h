// One ship or one of the crew in depth: what it can do, how far it has grown, and the way to let it grow.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"
#include "progression/LoadoutObject.h"
#include "runtime/interface/Button.h"
#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"
#include "runtime/interface/RawImage.h"
#include "runtime/interface/Slider.h"

enum class eStat;

class ScreenLayerLoadoutObjectInfo : public ScreenBaseProject<ScreenLayerLoadoutObjectInfo> {
    DESCRIBED(ScreenLayerLoadoutObjectInfo)
public:
    static constexpr const char* DEBUG_LOG_PREFIX = "ScreenLayerLoadoutObjectInfo - ";

    Event<> _pOnUpgradeClicked;    // a paid upgrade begins
    Event<> _pOnInfoAnimComplete;  // the pop-up has arrived

    void SetUpForUse(const std::string& internalIdToDisplay, bool showUseButton);
    void SetUpUpgradeContent();  // levels, shards and gold as they are now

    void OnBtnUpgrade();
    void OnBtnUse();
    void OnBtnSkin();
    void OnAbilityInfoClicked();

    const Ref<LoadoutObject>& _pLoadoutObject() const { return _loadoutObject; }  // that it shows
    const Ref<Transform>& _pTransContent() const { return _transContent; }
    Ref<Transform> _pTransUpgrageButton() const { return _btnUpgrade->transform(); }

protected:
    void OnScreenShowComplete() override;
    bool _pShowLayerFrontEndCommon() const override { return true; }
    void ConfigureLayerFrontEndCommon() override;

private:
    void ShowLooks();
    void ShowAbility();
    void ShowStat(eStat stat, Label& value, Label& addition, bool canUpgrade) const;
    void InviteToUpgrade(bool canUpgrade);
    bool CanUpgrade() const;

    // Authored.
    Ref<Label> _txtRarity, _txtName, _txtType, _txtDescription;
    Ref<Label> _txtStat_Speed, _txtStatAddition_Speed, _txtStat_Damage, _txtStatAddition_Damage, _txtStat_Health,
        _txtStatAddition_Health;
    Ref<Image> _imgAbility;
    Ref<Label> _txtAbility;
    Ref<Label> _txtLvl;
    Ref<Image> _imgLevelBadge;
    Ref<Label> _txtShardProgress, _txtUpgradeCost;
    Ref<Image> _imgBackground;
    Ref<RawImage> _imgMainImage;
    Ref<Image> _imgMainImageMask;
    Ref<Button> _btnUpgrade, _btnUse, _btnSkin;
    Ref<Slider> _sliderShardsBar;
    std::vector<Ref<Image>> _imgFrame;  // they take the colour of the rarity
    Ref<SceneObject> _goUpgradeShimmer;
    Ref<Image> _imgInsignia;
    Ref<Transform> _transUpgradeArrow, _transContent;

    Ref<LoadoutObject> _loadoutObject;
};
