/*
 * Shows one skin of a ship and keeps its locked and equipped marks up to date. SetShipAndSkin()
 * prepares the texture, asks the manager for a picture and reads both marks; after that, two
 * events refresh them while the button is active. Selection is set from outside through
 * _pIsSelected().
 */
#include "ui/frontend/ShipSkinButton.h"

#include "progression/ControllerInventory.h"
#include "progression/ControllerLoadout.h"
#include "ui/frontend/ShipRenderTextureManager.h"

DESCRIBE(ShipSkinButton, Component, _imageSkin, _imageBackground, _goLocked, _goSelected, _goEquipped, _button)

// Each button draws into a picture of its own.
void ShipSkinButton::Init() {
    // The flag is set before the texture is checked, so a wrong texture is reported once and not
    // tried again.
    if (std::exchange(_hasInited, true)) return;
    // Buttons that shared the authored texture would all show whichever skin was drawn last.
    if (const auto texture = _imageSkin->GetTexture().As<RenderTexture>()) _imageSkin->SetTexture(texture->Copy());
    else
        Log::Error(
            Format("{0} - the texture set on {1} must be a render texture", "ShipSkinButton", ToText(*_imageSkin)));
}

void ShipSkinButton::SetShipAndSkin(const Ref<Ship>& ship, int skinIdx) {
    Init();
    if (!ship) return Log::Error("ShipSkinButton.SetShipAndSkin() - ship is null");
    _index = skinIdx;
    _ship = ship;
    // The two nulls leave the crew to the present loadout, while the skin is fixed, so a skin that
    // isn't equipped can be seen too.
    if (const auto& pictures = ShipRenderTextureManager::_pInstance())
        pictures->UpdateRenderTexture(_imageSkin->GetTexture().As<RenderTexture>(), ship->_pInternalId(), nullptr,
                                      nullptr, skinIdx);
    _imageBackground->SetTexture(ship->_pTextureCardBackground());
    _pIsLocked(!ControllerInventory::GetShipSkinOwned(*ship, skinIdx));
    _pIsEquipped(ControllerLoadout::GetShipSkinIdx(*ship) == skinIdx);
}

void ShipSkinButton::_pIsSelected(bool isSelected) {
    _goSelected->SetActive(isSelected);
    // A selected button can't be pressed again until its selection is taken away.
    _button->SetInteractable(!isSelected);
}

void ShipSkinButton::OnActivation() {
    ControllerInventory::_OnShipSkinOwnedChanged.Add(this, &ShipSkinButton::OnShipSkinOwnedChanged);
    ControllerLoadout::_OnShipSkinIdxChanged.Add(this, &ShipSkinButton::OnShipSkinIdxChanged);
}
void ShipSkinButton::OnDeactivation() {
    ControllerInventory::_OnShipSkinOwnedChanged.Remove(this, &ShipSkinButton::OnShipSkinOwnedChanged);
    ControllerLoadout::_OnShipSkinIdxChanged.Remove(this, &ShipSkinButton::OnShipSkinIdxChanged);
}

void ShipSkinButton::OnShipSkinOwnedChanged(const std::string&, int skinIdx, bool) {
    // The ship's id in the event is not compared. Ownership is asked again for the button's own
    // ship, so news of another ship with the same index merely repeats the present mark.
    if (_ship && skinIdx == _index) _pIsLocked(!ControllerInventory::GetShipSkinOwned(*_ship, _index));
}
void ShipSkinButton::OnShipSkinIdxChanged(const std::string&) {
    // Compared afresh on each change, because the skin that was taken off must lose its mark as
    // the new one gains it.
    if (_ship) _pIsEquipped(ControllerLoadout::GetShipSkinIdx(*_ship) == _index);
}
