/*
 * Fills a card with the looks, level and upgrade arrow of one loadout object, and keeps the last
 * two current. It listens from creation to destruction, not just while active, so a hidden card
 * stays up to date too. A new level rewrites the number, while new shards or gold only make the
 * arrow ask the profile again. A click opens the info popup for the same object.
 */
#include "ui/frontend/HomeScreenCard.h"

#include "presentation/screens/ScreenFacade.h"
#include "progression/ControllerInventory.h"
#include "progression/ControllerPlayerProfile.h"
#include "progression/GameData.h"
#include "runtime/animation/Tween.h"
#include "ui/frontend/ScreenLayerLoadoutObjectInfo.h"

DESCRIBE(HomeScreenCard, Component, _portraits, _txtLevelValue, _imgFrame, _imgColoredRect, _imgLevelBadge,
         _pfxSandSplash, _goUpgradeArrow, OnClick)

void HomeScreenCard::OnCreation() {
    ControllerPlayerProfile::_OnLevelValueChanged.Add(this, &HomeScreenCard::OnLevelChanged);
    ControllerPlayerProfile::_OnShardValueChanged.Add(this, &HomeScreenCard::OnShardsChanged);
    ControllerInventory::_OnCurrentyChangeSoft.Add(this, &HomeScreenCard::OnGoldChanged);
}
void HomeScreenCard::OnDestruction() {
    ControllerPlayerProfile::_OnLevelValueChanged.Remove(this, &HomeScreenCard::OnLevelChanged);
    ControllerPlayerProfile::_OnShardValueChanged.Remove(this, &HomeScreenCard::OnShardsChanged);
    ControllerInventory::_OnCurrentyChangeSoft.Remove(this, &HomeScreenCard::OnGoldChanged);
}

void HomeScreenCard::SetLoadoutObject(const Ref<LoadoutObject>& object) {
    _loadoutObject = object;
    // An empty object leaves the old picture standing, but the handlers and the click then do
    // nothing, as they test _loadoutObject.
    if (!object) return;
    const Ref<GameData> data = GameData::_pInstance();
    const eLoadoutObjectRarity rarity = object->_pRarity();
    const std::string& id = object->_pInternalId();
    if (_portraits) _portraits->SetLoadoutObject(object);
    // Goes through the event handler, so the first level is written the same way as later ones.
    // _loadoutObject has to be set before, or the id would not match.
    OnLevelChanged(id, ControllerPlayerProfile::_pInstance()->GetLoadoutObjectLevel(id));
    UpdateUpgradeArrow();
    if (_imgFrame) _imgFrame->SetSprite(data->GetCardFrame(rarity));
    if (_imgLevelBadge) _imgLevelBadge->SetSprite(data->GetLevelBadge(rarity));
    if (_imgColoredRect) {
        Colour colour = data->GetRarityColorDark(rarity);
        // Only the tint follows the rarity; the transparency stays as it was authored.
        colour.a = _imgColoredRect->GetColour().a;
        _imgColoredRect->SetColour(colour);
    }
}

void HomeScreenCard::OnLevelChanged(std::string id, int level) {
    if (_txtLevelValue && _loadoutObject && _loadoutObject->_pInternalId() == id)
        _txtLevelValue->SetText(std::to_string(level));
}
void HomeScreenCard::UpdateUpgradeArrow() const {
    if (_goUpgradeArrow && _loadoutObject)
        _goUpgradeArrow->SetActive(ControllerPlayerProfile::_pInstance()->CanUpgrade(_loadoutObject->_pInternalId()));
}

void HomeScreenCard::DropIn(float delay) {
    // A drop that is still running would pull at the same height as the new one.
    Tweens::Stop(&transform());
    const Vec3 place = transform().LocalPosition();
    transform().SetLocalPosition({place.x, DROP_IN_HEIGHT, place.z});
    // The card waits at DROP_IN_HEIGHT through the delay, then falls to local height 0. The splash
    // is captured by itself, so the end of the fall needs nothing from the card.
    Tweens::MoveLocalY(transform(), 0, 0.2f).Delay(delay).OnEnd([splash = _pfxSandSplash] {
        if (splash) splash->Play();
    });
}

void HomeScreenCard::OnClick() {
    const auto& info = ScreenLayerLoadoutObjectInfo::_pInstance();
    if (!_loadoutObject || !info) return;
    info->SetUpForUse(_loadoutObject->_pInternalId(), false);
    Facades<ScreenFacade>::Instance()->ShowPopupOverlay(info);
}
