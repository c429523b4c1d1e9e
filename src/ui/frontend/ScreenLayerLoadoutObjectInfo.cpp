/*
 * Fills a pop-up with the looks, stats and upgrade price of one loadout object and handles its
 * buttons. SetUpForUse must come first: it looks the object up and keeps it in _loadoutObject,
 * which the other methods read. SetUpUpgradeContent can run again whenever levels, shards or gold
 * have changed, as the skin and upgrade screens ask it to. An upgrade is paid and saved here; then
 * ScreenLayerUpgrade celebrates it and refreshes these numbers as it closes.
 */
#include "ui/frontend/ScreenLayerLoadoutObjectInfo.h"

#include "persistence/SaveSlotFacade.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "presentation/localisation/LocalisationHelper.h"
#include "presentation/screens/ScreenFacade.h"
#include "progression/ControllerInventory.h"
#include "progression/ControllerLoadout.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/GameData.h"
#include "progression/Moments.h"
#include "runtime/animation/Tween.h"
#include "ui/frontend/ScreenLayerAbilityInfo.h"
#include "ui/frontend/ScreenLayerFrontEndCommon.h"
#include "ui/frontend/ScreenLayerShipSkinSelect.h"
#include "ui/frontend/ScreenLayerUpgrade.h"
#include "ui/frontend/ScreenLoadoutSelect.h"

DESCRIBE(ScreenLayerLoadoutObjectInfo, ScreenBaseProject<ScreenLayerLoadoutObjectInfo>, _txtRarity, _txtName, _txtType,
         _txtDescription, _txtStat_Speed, _txtStatAddition_Speed, _txtStat_Damage, _txtStatAddition_Damage,
         _txtStat_Health, _txtStatAddition_Health, _imgAbility, _txtAbility, _txtLvl, _imgLevelBadge, _txtShardProgress,
         _txtUpgradeCost, _imgBackground, _imgMainImage, _imgMainImageMask, _btnUpgrade, _btnUse, _btnSkin,
         _sliderShardsBar, _imgFrame, _goUpgradeShimmer, _imgInsignia, _transUpgradeArrow, _transContent, OnBtnUpgrade,
         OnBtnUse, OnBtnSkin, OnAbilityInfoClicked)

// ---- who it is ----

void ScreenLayerLoadoutObjectInfo::SetUpForUse(const std::string& internalIdToDisplay, bool showUseButton) {
    const Ref<LoadoutObject> object = GameData::_pInstance()->GetLoadoutObjectDataByInternalId(internalIdToDisplay);
    if (!object)
        return Log::Error(DEBUG_LOG_PREFIX + ("cant find data to display from internal Id: " + internalIdToDisplay));
    // Kept only once the lookup has succeeded, so an unknown id is logged and leaves the former
    // object and its display as they were.
    _loadoutObject = object;
    const bool isInUse = ControllerLoadout::IsObjectWithInternalIdInLoadout(internalIdToDisplay);
    _btnUse->Object().SetActive(showUseButton && !isInUse);
    // OnBtnSkin needs a Ship, so the button is shown for ships and hidden for crew.
    _btnSkin->Object().SetActive(object->_pCrewOrShip() == eCrewOrShip::SHIP);
    ShowLooks();
    ShowAbility();
    SetUpUpgradeContent();
}

void ScreenLayerLoadoutObjectInfo::ShowLooks() {
    const auto gameData = GameData::_pInstance();
    const Colour colour = gameData->GetRarityColor(_loadoutObject->_pRarity());
    _txtRarity->SetText(LocalisationHelper::GetLocalisedRarityString(_loadoutObject->_pRarity()));
    _txtName->SetText(LocalisationFacade::Instance().InCapitals(_loadoutObject->_pDisplayNameLocalised()));
    _txtType->SetText(LocalisationFacade::Instance().InCapitals(_loadoutObject->_pTypeLocalised()));
    _txtType->SetColour(colour);
    _txtDescription->SetText(_loadoutObject->_pDescriptionLocalised());
    for (const Ref<Image>& frame : _imgFrame) frame->SetColour(colour);
    _imgLevelBadge->SetSprite(gameData->GetLevelBadge(_loadoutObject->_pRarity()));
    _imgBackground->SetSprite(_loadoutObject->_pSpriteBioBackground());
    _imgMainImage->SetTexture(_loadoutObject->_pTextureFull());
    _imgMainImageMask->SetSprite(_loadoutObject->_pSpriteBioPopupMask());

    // The cast doubles as the test for crew: a ship gives no Crew, so its insignia is hidden and
    // the steps below are skipped.
    const Ref<Crew> sailor = _loadoutObject.As<Crew>();
    _imgInsignia->Object().SetActive(bool(sailor));
    if (!sailor) return;
    _imgInsignia->SetSprite(sailor->_pSpriteInsignia());
    _imgInsignia->SetColour(colour);
}

void ScreenLayerLoadoutObjectInfo::ShowAbility() {
    const Ref<Ability> ability = GameData::_pInstance()->GetAbilityDataByInternalId(_loadoutObject->_pAbility());
    // An object may have no ability. Icon and text are then both switched off, and the text keeps
    // its old content unseen.
    _imgAbility->SetSprite(ability ? ability->_pIcon() : nullptr);
    for (SceneObject* part : {&_imgAbility->Object(), &_txtAbility->Object()}) part->SetActive(bool(ability));
    if (ability) _txtAbility->SetText(LocalisationFacade::Instance().InCapitals(ability->_pNameLocalised()));
}

// ---- how far it has grown ----

bool ScreenLayerLoadoutObjectInfo::CanUpgrade() const {
    return ControllerPlayerProfile::_pInstance()->CanUpgrade(_loadoutObject->_pInternalId());
}

void ScreenLayerLoadoutObjectInfo::SetUpUpgradeContent() {
    // Other screens call this from outside, perhaps before SetUpForUse has found an object.
    if (!_loadoutObject) return;
    const auto& texts = LocalisationFacade::Instance();
    const auto gameData = GameData::_pInstance();
    const auto& profile = ControllerPlayerProfile::_pInstance();
    const std::string& id = _loadoutObject->_pInternalId();
    const int level = profile->GetLoadoutObjectLevel(id), shards = profile->GetLoadoutObjectShards(id);
    const int shardsToNextLevel = gameData->GetShardsRequiredToUpgradePowerLevel(level);
    const bool canUpgrade = CanUpgrade();

    if (_txtLvl) _txtLvl->SetText(ToText(level));
    if (_txtShardProgress)
        _txtShardProgress->SetText(Format(texts.GetString("TEXT_NUMBER_ORDERED"), shards, shardsToNextLevel));
    if (_txtUpgradeCost) _txtUpgradeCost->SetText(texts.PrintWhole(gameData->GetCostToUpgradePowerLevel(level)));
    if (_sliderShardsBar) {
        // Spare shards are cut off at a full bar, and a requirement of zero gives a share of 0
        // instead of a division by zero. With 5 of 20 shards the share is 0.25 and the slider gets
        // 0.1 + 0.225 = 0.325; with 30 of 20 it gets 1.
        const float share = shardsToNextLevel > 0 ? Clamp01(float(shards) / float(shardsToNextLevel)) : 0;
        _sliderShardsBar->SetValue(0.1f + 0.9f * share);  // never quite empty
    }
    ShowStat(eStat::SPEED, *_txtStat_Speed, *_txtStatAddition_Speed, canUpgrade);
    ShowStat(eStat::DAMAGE, *_txtStat_Damage, *_txtStatAddition_Damage, canUpgrade);
    ShowStat(eStat::HEALTH, *_txtStat_Health, *_txtStatAddition_Health, canUpgrade);
    InviteToUpgrade(canUpgrade);
}

// Whole points, so that both add up to what the next level shows.
void ScreenLayerLoadoutObjectInfo::ShowStat(eStat stat, Label& value, Label& addition, bool canUpgrade) const {
    // Both values are rounded before they are subtracted. If 10.4 grows to 11.6, this shows 10 and
    // +2, and the next level shows 12; rounding the plain difference of 1.2 would show +1.
    const float current = std::round(_loadoutObject->GetStatCurrent(stat));
    value.SetText(Format("{0:0}", current));
    addition.Object().SetActive(canUpgrade);
    if (!canUpgrade) return;
    addition.SetText(Format("+{0:0}", std::round(_loadoutObject->GetStatAfterNextUpgrade(stat)) - current));
}

void ScreenLayerLoadoutObjectInfo::InviteToUpgrade(bool canUpgrade) {
    _btnUpgrade->SetInteractable(canUpgrade);
    // This runs again after upgrades and purchases. The old tweens are stopped and scale and
    // position put back first, or new tweens would start from a half-moved state and compete with
    // the old ones.
    Tweens::Stop(&_btnUpgrade->transform());
    _btnUpgrade->transform().SetLocalScale(Vec3::One());
    Tweens::Stop(_transUpgradeArrow.Get());
    _transUpgradeArrow->SetLocalPosition({});
    _transUpgradeArrow->Object().SetActive(canUpgrade);
    _goUpgradeShimmer->SetActive(canUpgrade);
    if (!canUpgrade) return;
    Tweens::Scale(_btnUpgrade->transform(), 1.1f, 1).Ease(Ease::InOutQuad).Loops(0);
    Tweens::MoveLocalY(_transUpgradeArrow, 20, 0.2f).Ease(Ease::OutCubic).Loops(0, LoopMode::BackAndForth);
}

// ---- buttons ----

void ScreenLayerLoadoutObjectInfo::OnBtnUpgrade() {
    if (!_loadoutObject || _pCurrentTweenType() == ScreenTweenType::TweenOut) return;
    if (CanUpgrade()) {
        const auto gameData = GameData::_pInstance();
        const auto& profile = ControllerPlayerProfile::_pInstance();
        const std::string& id = _loadoutObject->_pInternalId();
        // Level and shards are copied before anything is written, because both prices belong to
        // the old level. Going from level 3 to 4 takes the gold and shards listed for level 3,
        // though the profile already says 4 when the shards are taken.
        const int level = profile->GetLoadoutObjectLevel(id), shards = profile->GetLoadoutObjectShards(id);
        _pOnUpgradeClicked();
        ControllerInventory::_pCurrencySoft(ControllerInventory::_pCurrencySoft() -
                                            gameData->GetCostToUpgradePowerLevel(level));
        profile->SetLoadoutObjectLevel(id, level + 1);
        profile->SetLoadoutObjectShards(id, shards - gameData->GetShardsRequiredToUpgradePowerLevel(level));
        // Saved after all three changes, so that the save holds the payment together with the new
        // level.
        TovakEngine::SaveSlotFacade::SaveCurrentSlot();
        if (const auto& celebration = ScreenLayerUpgrade::_pInstance()) {
            // It gets the shards from before the payment, because it counts them down itself. It
            // must be configured before it is shown, since showing it starts the celebration.
            celebration->Configure(_loadoutObject, level, level + 1, shards);
            if (!celebration->_pIsShowing()) Facades<ScreenFacade>::Instance()->ShowPopupOverlay(celebration);
        }
    }
    // Only the button follows at once. The texts follow when ScreenLayerUpgrade closes and calls
    // SetUpUpgradeContent.
    _btnUpgrade->SetInteractable(CanUpgrade());
}

void ScreenLayerLoadoutObjectInfo::OnBtnUse() {
    if (_pIsTweening() || !_loadoutObject) return;
    const auto& loadoutScreen = ScreenLoadoutSelect::_pInstance();
    if (loadoutScreen && loadoutScreen->_pIsShowing()) {
        // A ship has a single slot, so it is set and saved into the last assigned set right here.
        // Crew have two slots, so StartAssigning on the loadout screen takes over.
        if (_loadoutObject->_pCrewOrShip() == eCrewOrShip::SHIP) {
            Moments::_OnShipSet(_loadoutObject->_pInternalId());
            ControllerLoadout::SetLoadoutObjectInternalId(eLoadOutObject::SHIP, _loadoutObject->_pInternalId());
            ControllerLoadout::SaveCurrentToSlot(ControllerLoadout::_pLastAssignedSetIndex(), true);
        } else loadoutScreen->StartAssigning(_loadoutObject);
    }
    GoBack();
}

void ScreenLayerLoadoutObjectInfo::OnBtnSkin() {
    const auto& skins = ScreenLayerShipSkinSelect::_pInstance();
    if (!skins) return;
    // The ship goes in before the pop-up is shown, because OnShowScreen there selects the skin
    // that this ship has equipped.
    skins->SetShip(_loadoutObject.As<Ship>());
    Facades<ScreenFacade>::Instance()->ShowPopupOverlay(skins);
}

void ScreenLayerLoadoutObjectInfo::OnAbilityInfoClicked() {
    const auto& ability = ScreenLayerAbilityInfo::_pInstance();
    if (!ability || !_loadoutObject) return;
    ability->SetAbility(_loadoutObject->_pAbility());
    Facades<ScreenFacade>::Instance()->ShowPopupOverlay(ability);
}

// ---- the screen ----

void ScreenLayerLoadoutObjectInfo::OnScreenShowComplete() {
    ScreenBaseProject::OnScreenShowComplete();
    _pOnInfoAnimComplete();
}

void ScreenLayerLoadoutObjectInfo::ConfigureLayerFrontEndCommon() {
    if (const auto& bar = ScreenLayerFrontEndCommon::_pInstance())
        bar->Configure(true, true, false, false, {this, &ScreenLayerLoadoutObjectInfo::GoBack}, false);
}
