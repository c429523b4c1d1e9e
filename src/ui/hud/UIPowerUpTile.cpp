/*
 * Shows one power-up as an icon with lit pips for its level, where the id must be set before
 * ShowTile looks up the icon, and where ShowTile and newly lit pips share the effect in Celebrate.
 */
#include "ui/hud/UIPowerUpTile.h"

#include "engine/core/ViewExtensions.h"
#include "progression/PowerUp.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(UIPowerupPip, Component, _imgPip, _sprtOn, _sprtOff)
DESCRIBE(UIPowerUpTile, Component, _levelPips, _imgIcon, _pfx)

void UIPowerupPip::SetState(bool isOn) {
    _isOn = isOn;
    if (_imgPip) Extensions::SetSpriteIfChanged(*_imgPip, isOn ? _sprtOn : _sprtOff);
}

void UIPowerUpTile::OnCreation() { _anim = Object().Get<ClipPlayer>(); }

void UIPowerUpTile::ShowTile() {
    if (_imgIcon) Extensions::SetSpriteIfChanged(*_imgIcon, PowerUpCatalogue::Of(_powerUpId)._icon);
    Object().SetActive(true);
    Celebrate();
}

void UIPowerUpTile::SetLevel(int level) {
    for (int i = 0; i < int(_levelPips.size()); ++i) {
        const Ref<UIPowerupPip>& pip = _levelPips[size_t(i)];
        if (!pip) continue;
        // Asked before SetState overwrites the pip's state. With three pips, going from level 1 to
        // 3 celebrates twice; going back down celebrates nothing.
        const bool isNew = i < level && !pip->_pIsOn();
        pip->SetState(i < level);
        if (isNew) Celebrate();
    }
}

void UIPowerUpTile::HideTile() { Object().SetActive(false); }

void UIPowerUpTile::ResetAndHideTile() {
    SetLevel(1);
    HideTile();
}

void UIPowerUpTile::Celebrate() const {
    if (_anim) {
        _anim->Stop();
        _anim->Play();
    }
    if (_pfx) _pfx->Play();
}
