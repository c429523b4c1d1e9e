#include "ui/hud/UIPowerUpTile.h"

#include "engine/core/ViewExtensions.h"
#include "progression/PowerUp.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/interface/RectangleTransform.h"

DESCRIBE(UIPowerupPip, Component, _imgPip, _sprtOn, _sprtOff)
DESCRIBE(UIPowerUpTile, Component, _levelPips, _imgIcon, _look, _pfx)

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
        const bool isNew = i < level && !pip->_pIsOn();
        pip->SetState(i < level);
        if (isNew) Celebrate();
    }
}

void UIPowerUpTile::Fade(bool isKnown) {
    constexpr float Known = 0.75f, Speed = 1, Growth = 0.35f;  // alpha, a second, shares
    if (!_look) return;
    const float wanted = isKnown ? Known : 1;
    _look->SetAlpha(wanted == 1 ? 1 : MoveTowards(_look->Alpha(), wanted, Speed * Time::Delta()));
    _look->transform().SetLocalScale(Vec3::One() * (1 + Growth * (_look->Alpha() - Known) / (1 - Known)));
}

void UIPowerUpTile::TakeRoom(bool takes) {
    auto& place = static_cast<RectangleTransform&>(transform());
    if (_width == 0) _width = place.Size().x;
    place.SetSize({takes ? _width : 0, place.Size().y});
    if (_look) _look->Object().SetActive(takes);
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
