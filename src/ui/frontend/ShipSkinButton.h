// One skin of a ship, to be looked at and chosen.
#pragma once

#include "progression/Ship.h"
#include "runtime/core/SceneObject.h"
#include "runtime/interface/Button.h"
#include "runtime/interface/RawImage.h"

// Keeps the locked, selected and equipped states in no fields of its own: each setter switches a
// scene object and each getter reads that switch back, so the view and the state can't differ.
// SetShipAndSkin() calls Init() itself, which makes an earlier call to Init() optional.
class ShipSkinButton : public Component {
    DESCRIBED(ShipSkinButton)
public:
    void Init();
    void SetShipAndSkin(const Ref<Ship>& ship, int skinIdx);

    int _pIndex() const { return _index; }  // of its skin
    bool _pIsSelected() const { return _goSelected->IsActiveSelf(); }
    void _pIsSelected(bool isSelected);
    bool _pIsLocked() const { return _goLocked->IsActiveSelf(); }
    void _pIsLocked(bool isLocked) { _goLocked->SetActive(isLocked); }
    bool _pIsEquipped() const { return _goEquipped->IsActiveSelf(); }
    void _pIsEquipped(bool isEquipped) { _goEquipped->SetActive(isEquipped); }

    void OnActivation() override;
    void OnDeactivation() override;

private:
    void OnShipSkinOwnedChanged(const std::string& shipId, int skinIdx, bool isOwned);
    void OnShipSkinIdxChanged(const std::string& shipId);

    // Authored.
    Ref<RawImage> _imageSkin;  // on a render texture
    Ref<RawImage> _imageBackground;
    Ref<SceneObject> _goLocked, _goSelected, _goEquipped;
    Ref<Button> _button;

    // Null until SetShipAndSkin() has been given a ship; the event handlers do nothing before
    // that.
    Ref<Ship> _ship;
    int _index = 0;
    bool _hasInited = false;
};
