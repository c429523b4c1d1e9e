/*
 * Gives a tile its avatar's index, then the picture, which is looked up by that index.
 */
#include "ui/frontend/ScreenPlayerProfile_AvatarTile.h"

DESCRIBE(ScreenPlayerProfile_AvatarTile, Component, _imgSprite, _goSelected, _goLocked, _goNotificationPip, OnClicked)

void ScreenPlayerProfile_AvatarTile::_pAvatarIndex(int index) {
    _avatarIndex = index;
    _imgSprite->SetSprite(_pAvatar()._sprite);
}
