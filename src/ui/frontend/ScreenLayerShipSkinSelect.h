// The wardrobe of a ship.
#pragma once

#include "presentation/screens/ScreenBaseProject.h"
#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"
#include "ui/frontend/ShipSkinButton.h"

class ScreenLayerShipSkinSelect : public ScreenBaseProject<ScreenLayerShipSkinSelect> {
    DESCRIBED(ScreenLayerShipSkinSelect)
public:
    static constexpr int MAX_SKINS = 11;  // of a ship can be shown

    // Call it before the screen is shown, as OnShowScreen selects a skin only if there is a ship.
    // Null is logged and the former ship stays.
    void SetShip(const Ref<Ship>& ship);
    // Needs a ship from SetShip. Selecting only previews a skin; OnBtnEquip puts it on the ship.
    void SetSelectedSkin(int skinIdx);
    void UpdateState();  // marks and buttons for the selected skin

    void OnBtnShipSkin(const Ref<ShipSkinButton>& button) { SetSelectedSkin(button->_pIndex()); }
    void OnBtnEquip();
    void OnBtnBuy();

protected:
    void OnRegisterScreen() override;
    void OnShowScreen() override;
    bool _pShowLayerFrontEndCommon() const override { return true; }
    void ConfigureLayerFrontEndCommon() override;

private:
    bool CanPay(const Ship::Skin& skin) const;

    // Authored.
    Ref<RawImage> _imgMainImage;  // on a render texture
    Ref<Transform> _transContent;
    Ref<Image> _imgBackgroundDim;
    Ref<Label> _txtShipName, _txtSkinName, _txtSkinDescription, _txtCost;
    Ref<ShipSkinButton> _skinButtonTemplate;
    Ref<SceneObject> _goEquipped;
    Ref<Button> _btnEquip, _btnBuy;
    Ref<SceneObject> _goMainImagePadlock;

    // Holds MAX_SKINS buttons once the screen is registered, the template first; the position of a
    // button is its skin index.
    std::vector<Ref<ShipSkinButton>> _skinButtons;
    Ref<Ship> _ship;
    // The skin being looked at, which may be neither owned nor equipped.
    int _selectedSkinIdx = 0;
};
