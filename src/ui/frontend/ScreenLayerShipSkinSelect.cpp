/*
 * Lets the player look through the skins of a ship, buy them and equip them. SetShip comes first
 * and deals the skins out to the buttons; on showing, the equipped skin is selected. From then on
 * _selectedSkinIdx is what the Equip and Buy buttons act on, while ControllerLoadout and
 * ControllerInventory hold what is equipped and owned.
 */
#include "ui/frontend/ScreenLayerShipSkinSelect.h"

#include "persistence/SaveSlotFacade.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "progression/ControllerInventory.h"
#include "progression/ControllerLoadout.h"
#include "ui/frontend/ScreenLayerFrontEndCommon.h"
#include "ui/frontend/ScreenLayerLoadoutObjectInfo.h"
#include "ui/frontend/ShipRenderTextureManager.h"

DESCRIBE(ScreenLayerShipSkinSelect, ScreenBaseProject<ScreenLayerShipSkinSelect>, _imgMainImage, _transContent,
         _imgBackgroundDim, _txtShipName, _txtSkinName, _txtSkinDescription, _txtCost, _skinButtonTemplate, _goEquipped,
         _btnEquip, _btnBuy, _goMainImagePadlock, OnBtnShipSkin, OnBtnEquip, OnBtnBuy)

void ScreenLayerShipSkinSelect::OnRegisterScreen() {
    ScreenBaseProject::OnRegisterScreen();
    // The template itself serves as button 0, and 10 hidden clones beside it make up the 11. They
    // are reused from ship to ship, so SetShip only fills them and switches them on or off.
    _skinButtons = {_skinButtonTemplate};
    while (_skinButtons.size() < size_t(MAX_SKINS)) {
        ShipSkinButton& button = *Clone(_skinButtonTemplate, _skinButtonTemplate->Object().Parent());
        button.Object().SetActive(false);
        _skinButtons.push_back(button);
    }
}

void ScreenLayerShipSkinSelect::SetShip(const Ref<Ship>& ship) {
    if (!ship) return Log::Error("ScreenLayerShipSkinSelect.SetShip() - ship is null");
    _ship = ship;
    _txtShipName->SetText(LocalisationFacade::Instance().InCapitals(ship->_pDisplayNameLocalised()));
    for (int i = 0; i < MAX_SKINS; ++i) {
        const Ref<ShipSkinButton>& button = _skinButtons[size_t(i)];
        // A ship with 4 skins uses buttons 0 to 3 and hides the rest; skins beyond MAX_SKINS get
        // no button.
        button->Object().SetActive(i < ship->_pNumSkins());
        if (i < ship->_pNumSkins()) button->SetShipAndSkin(ship, i);
    }
}

void ScreenLayerShipSkinSelect::OnShowScreen() {
    ScreenBaseProject::OnShowScreen();
    if (_ship) SetSelectedSkin(ControllerLoadout::GetShipSkinIdx(*_ship));
}

bool ScreenLayerShipSkinSelect::CanPay(const Ship::Skin& skin) const {
    return ControllerInventory::_pCurrencySoft() >= skin._pCost();
}

void ScreenLayerShipSkinSelect::SetSelectedSkin(int skinIdx) {
    _selectedSkinIdx = skinIdx;
    // If the index has no skin, texts and picture stay, but the marks below still follow the
    // index.
    if (const Ref<Ship::Skin> skin = _ship->GetSkin(skinIdx)) {
        _txtSkinName->SetText(LocalisationFacade::Instance().InCapitals(skin->_pDisplayNameLocalised()));
        _txtSkinDescription->SetText(skin->_pDescriptionLocalised());
        _txtCost->SetText(LocalisationFacade::Instance().PrintWhole(skin->_pCost()));
        _btnBuy->SetInteractable(CanPay(*skin));
        if (const auto& pictures = ShipRenderTextureManager::_pInstance())
            pictures->UpdateRenderTexture(_imgMainImage->GetTexture().As<RenderTexture>(), _ship->_pInternalId(),
                                          nullptr, nullptr, skinIdx);
    }
    UpdateState();
    for (size_t i = 0; i < _skinButtons.size(); ++i) _skinButtons[i]->_pIsSelected(int(i) == skinIdx);
}

void ScreenLayerShipSkinSelect::UpdateState() {
    const bool isEquipped = ControllerLoadout::GetShipSkinIdx(*_ship) == _selectedSkinIdx;
    const bool isOwned = ControllerInventory::GetShipSkinOwned(*_ship, _selectedSkinIdx);
    // Equipped and owned shows the mark alone; owned but not equipped offers Equip; not owned
    // offers Buy, with a padlock and the picture at half brightness.
    _goEquipped->SetActive(isEquipped);
    _btnEquip->Object().SetActive(!isEquipped && isOwned);
    _btnBuy->Object().SetActive(!isOwned);
    _goMainImagePadlock->SetActive(!isOwned);
    _imgMainImage->SetColour(isOwned ? Colour{1, 1, 1} : Colour{0.5f, 0.5f, 0.5f});
}

void ScreenLayerShipSkinSelect::OnBtnEquip() {
    ControllerLoadout::SetShipSkinIdx(*_ship, _selectedSkinIdx, true, true);
    UpdateState();
}

void ScreenLayerShipSkinSelect::OnBtnBuy() {
    const Ref<Ship::Skin> skin = _pIsTweening() || !_ship ? nullptr : _ship->GetSkin(_selectedSkinIdx);
    // Owning is checked here too, so a second press does not pay twice. CanPay asks for at least
    // the price, so the balance stays at zero or above: 100 with a price of 100 leaves 0.
    if (!skin || !CanPay(*skin) || ControllerInventory::GetShipSkinOwned(*_ship, _selectedSkinIdx)) return;
    ControllerInventory::_pCurrencySoft(ControllerInventory::_pCurrencySoft() - skin->_pCost());
    ControllerInventory::SetShipSkinOwned(*_ship, _selectedSkinIdx, true);
    // Ownership is recorded first because UpdateState, called in here, reads it to take Buy and
    // the padlock away. The save follows, so it holds payment, ownership and choice.
    OnBtnEquip();
    TovakEngine::SaveSlotFacade::SaveCurrentSlot();
    // An upgrade may be too dear now.
    if (const auto& info = ScreenLayerLoadoutObjectInfo::_pInstance()) info->SetUpUpgradeContent();
}

void ScreenLayerShipSkinSelect::ConfigureLayerFrontEndCommon() {
    if (const auto& bar = ScreenLayerFrontEndCommon::_pInstance())
        bar->Configure(true, true, false, false, {this, &ScreenLayerShipSkinSelect::GoBack}, false);
}
