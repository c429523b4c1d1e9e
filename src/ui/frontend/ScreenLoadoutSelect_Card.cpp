/*
 * Fills a loadout card from a LoadoutObject and moves it in and out of view. SetLoadoutObject
 * stores the object and then runs the update steps, which read it back together with the player's
 * profile and the game data. Movement acts on an inner offsetter and not on the card's own
 * transform, and _isLeaving keeps a shake from interrupting a card on its way out.
 */
#include "ui/frontend/ScreenLoadoutSelect_Card.h"

#include "engine/core/ViewExtensions.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "presentation/localisation/LocalisationHelper.h"
#include "progression/Ability.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/GameData.h"
#include "runtime/animation/Tween.h"

DESCRIBE(ScreenLoadoutSelect_Card, Component, _txtRarity, _txtName, _txtType, _imgFrame, _imgLevelBadge, _imgAbility,
         _imgBottomPanelBg, _imgTopPanelBg, _portraits, _txtLevel, _goSelecedFrame, _goUpgrade, _goLocked,
         _goComingSoon, _txtTrophyCount, _goShards, _sliderShardsBar, _txtShardProgress, _animationOffsetter,
         _raritySkulls, _spriteCommonSkull, _spriteUnCommonSkull, _spriteRareSkull, _spriteEpicSkull,
         _spriteLengendarySkull)

void ScreenLoadoutSelect_Card::OnCreation() {
    // Measured only while it is still 0. The cast is unchecked, so the card must sit on a
    // RectangleTransform.
    if (_width == 0) _width = static_cast<RectangleTransform&>(transform()).GetRect().width;
}

// ---- what it shows ----

void ScreenLoadoutSelect_Card::SetLoadoutObject(const Ref<LoadoutObject>& obj) {
    // Stored before anything else, because the update steps below take no argument and read this
    // field. The object must not be null.
    _loadoutObject = obj;
    const GameData& gameData = *GameData::_pInstance();
    const eLoadoutObjectRarity rarity = obj->_pRarity();
    // Goes 45% of the way to white: a channel of 0.2 becomes 0.2 + 0.8 * 0.45 = 0.56.
    const Colour colour = Lerp(gameData.GetRarityColor(rarity), {1, 1, 1, 1}, 0.45f);  // it has to be read on dark
    _txtRarity->SetText(LocalisationHelper::GetLocalisedRarityString(rarity));
    _txtRarity->SetColour(colour);
    _txtName->SetText(LocalisationFacade::Instance().InCapitals(obj->_pDisplayNameLocalised()));
    _txtType->SetText(LocalisationFacade::Instance().InCapitals(obj->_pTypeLocalised()));
    _txtType->SetColour(colour);
    _imgFrame->SetSprite(gameData.GetCardFrame(rarity));
    UpdateAvailability();
    UpdateSkulls();
    Colour dark = gameData.GetRarityColorDark(rarity);
    // Replaces whatever alpha the rarity colour came with, so both panels are equally see-through.
    dark.a = ALPHA;
    _imgTopPanelBg->SetColour(dark);
    _imgBottomPanelBg->SetColour(dark);
    UpdateLevelAndShards();
    UpdateAbility();
    UpdatePortrait();
}

void ScreenLoadoutSelect_Card::UpdateAvailability() {
    const bool isThere = _loadoutObject->_pIsContentAvailable();
    // Content that is not there yet shows as coming soon and never as locked, so the two signs
    // exclude each other.
    const bool isLocked = isThere && !_loadoutObject->GetIsObjectAvailable();
    _goComingSoon->SetActive(!isThere);
    _goLocked->SetActive(isLocked);
    // The trophy text is left as it was on other cards, where the locked sign is hidden.
    if (!isLocked) return;
    const int trophies = GameData::_pInstance()->GetTrophyUnlockForLoadoutObj(_loadoutObject->_pInternalId());
    _txtTrophyCount->SetText(
        Format(LocalisationFacade::Instance().GetString("SCREEN_LOADOUT.TROPHY_AMOUNT"), trophies));
}

void ScreenLoadoutSelect_Card::DisableSkulls() {
    for (const Ref<Image>& skull : _raritySkulls) skull->Object().SetActive(false);
}

// One more for each rarity.
void ScreenLoadoutSelect_Card::UpdateSkulls() {
    // A card can be given another object, and the one before may have shown more skulls.
    DisableSkulls();
    const Ref<Sprite> sprites[] = {_spriteCommonSkull, _spriteUnCommonSkull, _spriteRareSkull, _spriteEpicSkull,
                                   _spriteLengendarySkull};
    // Used as an index into the five sprites above, so a further rarity needs a sprite there, in
    // the order of the enum.
    const size_t rarity = size_t(_loadoutObject->_pRarity());
    // Rarity 2 lights skulls 0, 1 and 2, all with the sprite of rarity 2. The second test holds
    // when fewer skulls are authored.
    for (size_t i = 0; i <= rarity && i < _raritySkulls.size(); ++i) {
        Extensions::SetSpriteIfChanged(*_raritySkulls[i], sprites[rarity]);
        _raritySkulls[i]->Object().SetActive(true);
    }
}

void ScreenLoadoutSelect_Card::UpdateLevelAndShards() {
    constexpr float LeastShown = 0.15f;  // the level badge covers that much of the bar
    const GameData& gameData = *GameData::_pInstance();
    const ControllerPlayerProfile& profile = *ControllerPlayerProfile::_pInstance();
    const std::string& id = _loadoutObject->_pInternalId();
    const int level = profile.GetLoadoutObjectLevel(id), shards = profile.GetLoadoutObjectShards(id);
    const int required = gameData.GetShardsRequiredToUpgradePowerLevel(level);
    _imgLevelBadge->SetSprite(gameData.GetLevelBadge(_loadoutObject->_pRarity()));
    _txtLevel->SetText(ToText(level));
    _txtShardProgress->SetText(
        Format(LocalisationFacade::Instance().GetString("TEXT_NUMBER_ORDERED"), shards, required));
    // With nothing required the share is 0, which avoids dividing by zero. More shards than needed
    // count as a full bar, though the text shows the true number.
    const float share = required > 0 ? Clamp01(float(shards) / float(required)) : 0;
    // Squeezes the share into what the badge leaves free: 5 of 20 gives 0.15 + 0.85 * 0.25 =
    // 0.3625, and no shards at all gives 0.15.
    _sliderShardsBar->SetValue(Lerp(LeastShown, 1, share));
    const bool canUpgrade = profile.CanUpgrade(id);
    // The upgrade sign and the shards take turns; one of them is active at a time.
    _goUpgrade->SetActive(canUpgrade);
    _goShards->SetActive(!canUpgrade);
}

void ScreenLoadoutSelect_Card::UpdateAbility() {
    const Ref<Ability> ability = GameData::_pInstance()->GetAbilityDataByInternalId(_loadoutObject->_pAbility());
    _imgAbility->SetSprite(ability ? ability->_pIcon() : nullptr);
    // Without an ability the icon is hidden, so none is left from the object before.
    _imgAbility->Object().SetActive(bool(ability));
}

void ScreenLoadoutSelect_Card::UpdatePortrait() { _portraits->SetLoadoutObject(_loadoutObject); }

// The frame's own active flag is the only record of the selection; hiding the frame elsewhere
// would deselect the card.
bool ScreenLoadoutSelect_Card::_pIsSelected() const { return _goSelecedFrame->IsActiveSelf(); }
void ScreenLoadoutSelect_Card::_pIsSelected(bool isSelected) { _goSelecedFrame->SetActive(isSelected); }

// ---- how it moves ----

void ScreenLoadoutSelect_Card::SetShowing(bool showing, bool doAnimate, float delay, const Action& onComplete) {
    _isLeaving = !showing;
    SceneObject& moved = _animationOffsetter->Object();
    // Otherwise an earlier move would compete with this one for the same position.
    Tweens::Stop(&moved);
    // Only x is reset. Keeping y lets a card that is turned round halfway go on from where it is.
    _animationOffsetter->SetLocalPosition({0, _animationOffsetter->LocalPosition().y, 0});  // it may have been shaken
    const float y = showing ? 0 : Y_OFFSET_HIDDEN;
    if (doAnimate) {
        // Coming in takes 0.3 s and going out half of that, both after the delay.
        Tweens::MoveLocalY(moved, y, showing ? 0.3f : 0.15f)
            .Ease(showing ? Ease::OutQuart : Ease::Linear)
            .Delay(delay)
            .OnEnd(onComplete);
        return;
    }
    Extensions::SetLocalY(*_animationOffsetter, y);
    // Without animation the follow-up runs before this method returns, so callers must be ready
    // for it at once. The delay is not used.
    onComplete();
}

void ScreenLoadoutSelect_Card::DoDeclineAnim() {
    SoundFacade::PlayOneShotSFX("GUI_DECLINE");
    // The sound is still heard, but stopping the move out would hold up whatever waits for its
    // end.
    if (_isLeaving) return;  // the next cards wait until it has gone
    SceneObject& moved = _animationOffsetter->Object();
    Tweens::Stop(&moved);
    // A card in view rests at zero, so one that is shaken again, or while still coming in, is
    // first put there and does not drift.
    _animationOffsetter->SetLocalPosition({});
    Tweens::PunchPosition(moved, {30, 0, 0}, 0.3f, 15, 1);
}
