/*
 * Fills one row from a player's data and keeps a copy, so that the info button can later open what
 * he sails with; sliding in is a separate call.
 */
#include "ui/hud/PlayerRow.h"

#include "engine/core/Extensions.h"
#include "progression/GameData.h"
#include "runtime/animation/Tween.h"
#include "ui/frontend/ScreenLayerLoadoutView.h"

DESCRIBE(PlayerRow, Component, _transAnimOffset, _transLocalPlayer, _transRemotePlayer, _imgBg, _imgAvatar,
         _txtName_LocalPlayer, _txtName_RemotePlayer, OnBtnInfo)

Colour PlayerRow::InRow(int listIndex, Colour colour) {
    // Indices count from 0, so the first row is a dark one: a channel of 0.8 becomes 0.7 there and
    // stays 0.8 in the second.
    return listIndex % 2 == 0 ? Extensions::SubtractRGB(colour, BACKGROUND_DARKEN_RGB_AMOUNT) : colour;
}

void PlayerRow::Show(int listIndex, const LeaderboardEntryUserData& userData, std::optional<Colour> bgColor) {
    _userData = userData;
    _transLocalPlayer->Object().SetActive(userData._isLocalPlayer);
    _transRemotePlayer->Object().SetActive(!userData._isLocalPlayer);
    // Must be read before the first SetColour below. Read later, it would be a colour already
    // tinted or darkened, and a reused row would grow darker with each show.
    if (!_initBgColor) _initBgColor = _imgBg->GetColour();
    _imgBg->SetColour(InRow(listIndex, bgColor.value_or(*_initBgColor)));
    _imgAvatar->SetSprite(GameData::_pInstance()->GetAvatar(userData._avatarId)._sprite);
    (userData._isLocalPlayer ? _txtName_LocalPlayer : _txtName_RemotePlayer)->SetText(userData._pDisplayName());
}

void PlayerRow::AnimateIn(float delay) {
    const Vec3 place = _transAnimOffset->LocalPosition();
    // Rows rest at a local x of 0, where the tween ends; height and depth are kept.
    _transAnimOffset->SetLocalPosition({-2000, place.y, place.z});
    Tweens::MoveLocalX(_transAnimOffset, 0, 0.3f).Ease(Ease::OutBack).Overshoot(1).Delay(delay);
}

void PlayerRow::OnBtnInfo() { ScreenLayerLoadoutView::ShowFor(_userData._data); }
