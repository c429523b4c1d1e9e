// One of the pictures that a player can choose for himself.
#pragma once

#include "progression/GameData.h"
#include "runtime/interface/Image.h"

// Keeps only the avatar's index. Selection, lock and pip have no fields of their own: the getters
// read whether the matching scene object is active, so state and picture can't drift apart.
class ScreenPlayerProfile_AvatarTile : public Component {
    DESCRIBED(ScreenPlayerProfile_AvatarTile)
public:
    // Hands over the tile itself, so one handler can serve all tiles.
    Event<ScreenPlayerProfile_AvatarTile&> _OnClicked;
    void OnClicked() { _OnClicked(*this); }

    int _pAvatarIndex() const { return _avatarIndex; }
    void _pAvatarIndex(int index);
    // Looked up at each call, so the lock is never one remembered here.
    GameData::Avatar _pAvatar() const { return GameData::_pInstance()->GetAvatar(_avatarIndex); }

    bool _pIsSelected() const { return _goSelected->IsActiveSelf(); }
    void _pIsSelected(bool on) { _goSelected->SetActive(on); }
    bool _pIsLocked() const { return _goLocked->IsActiveSelf(); }
    void _pIsLocked(bool on) { _goLocked->SetActive(on); }
    bool _pShowNotificationPip() const { return _goNotificationPip->IsActiveSelf(); }
    void _pShowNotificationPip(bool on) { _goNotificationPip->SetActive(on); }

private:
    Ref<Image> _imgSprite;                                        // authored
    Ref<SceneObject> _goSelected, _goLocked, _goNotificationPip;  // authored
    int _avatarIndex = 0;
};
