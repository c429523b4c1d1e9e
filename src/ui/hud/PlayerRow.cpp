#include "ui/hud/PlayerRow.h"

#include "engine/core/Extensions.h"
#include "progression/GameData.h"
#include "runtime/interface/Canvas.h"
#include "ui/frontend/ScreenLayerLoadoutView.h"

DESCRIBE(PlayerRow, Component, _transAnimOffset, _transLocalPlayer, _transRemotePlayer, _imgBg, _imgAvatar,
         _txtName_LocalPlayer, _txtName_RemotePlayer, OnBtnInfo)

Colour PlayerRow::InRow(int listIndex, Colour colour) {
    return listIndex % 2 == 0 ? Extensions::SubtractRGB(colour, BACKGROUND_DARKEN_RGB_AMOUNT) : colour;
}

void PlayerRow::Show(int listIndex, const LeaderboardEntryUserData& userData, std::optional<Colour> bgColor) {
    _userData = userData;
    _transLocalPlayer->Object().SetActive(userData._isLocalPlayer);
    _transRemotePlayer->Object().SetActive(!userData._isLocalPlayer);
    if (!_initBgColor) _initBgColor = _imgBg->GetColour();
    _imgBg->SetColour(InRow(listIndex, bgColor.value_or(*_initBgColor)));
    _imgAvatar->SetSprite(GameData::_pInstance()->GetAvatar(userData._avatarId)._sprite);
    (userData._isLocalPlayer ? _txtName_LocalPlayer : _txtName_RemotePlayer)->SetText(userData._pDisplayName());
}

void PlayerRow::AnimateIn(float delay) {
    const Vec3 place = _transAnimOffset->LocalPosition();
    // From its own side, and so that it doesn't swing across the other column.
    const bool isOnTheRight = Canvas::Of(*this)->Root().transform().PointToLocal(transform().Position()).x > 1;
    _transAnimOffset->SetLocalPosition({isOnTheRight ? 1000.f : -2000.f, place.y, place.z});
    const Ease ease = isOnTheRight ? Ease::OutQuart : Ease::OutBack;
    _arrival = Sequence();
    _arrival.Insert(delay, Tweens::MoveLocalX(_transAnimOffset, 0, 0.3f).Ease(ease).Overshoot(1));
}

void PlayerRow::OnBtnInfo() { ScreenLayerLoadoutView::ShowFor(_userData._data); }
