// One player in a list: face, name, and another look for the one who sits at this machine.
#pragma once

#include "match/LeaderboardEntryUserData.h"
#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"

class PlayerRow : public Component {
    DESCRIBED(PlayerRow)
public:
    static constexpr float BACKGROUND_DARKEN_RGB_AMOUNT = 0.1f;  // of every second row

    virtual void AnimateIn(float delay);
    void Clean() { _userData._data = nullptr; }
    void OnBtnInfo();  // shows what that player sails with

protected:
    // Without a colour it keeps its authored one.
    void Show(int listIndex, const LeaderboardEntryUserData& userData, std::optional<Colour> bgColor);
    static Colour InRow(int listIndex, Colour colour);

    Ref<Transform> _transAnimOffset;                         // authored: slides in
    Ref<Transform> _transLocalPlayer, _transRemotePlayer;    // authored: one of them shows
    Ref<Image> _imgBg, _imgAvatar;                           // authored
    Ref<Label> _txtName_LocalPlayer, _txtName_RemotePlayer;  // authored

    std::optional<Colour> _initBgColor;  // none before the first show
    LeaderboardEntryUserData _userData;
};
