// A row of the lobby: who comes along, and with which tricks.
#pragma once

#include "net/UserData.h"
#include "runtime/interface/Image.h"
#include "runtime/interface/Label.h"

class LobbyPlayerEntry : public Component {
    DESCRIBED(LobbyPlayerEntry)
public:
    static constexpr float BG_ALPHA__EVEN_INDEX = 0.75f, BG_ALPHA__ODD_INDEX = 0.5f;

    void Configure(const Ref<UserData>& userData, int listIndex);
    int _pRepresentedNetworkActorNumber() const { return _userData ? _userData->_pUserId() : -1; }

    void OnBtnInfo();    // shows what he sails with
    void OnBtnLookAt();  // turns the camera to his ship

private:
    // Authored.
    Colour _nameColorLocalPlayer, _colorBGLocalPlayer, _colorBGPlayer;
    Ref<Label> _txtName, _txtLocalName;
    Ref<Image> _imgBg, _imgIconAbilityShip, _imgIconAbilityCrew1, _imgIconAbilityCrew2, _imgAvatarIcon;

    Ref<UserData> _userData;
};
