/*
 * Fills one row of the lobby from a user: background, name, avatar and the ability icons of the
 * three slots. Configure keeps the user, and both buttons work on him later. One opens the view of
 * his loadout, the other turns a panning camera to his ship. The local player has a name label and
 * a background colour of his own.
 */
#include "ui/frontend/LobbyPlayerEntry.h"

#include "actors/ActorLogicProject.h"
#include "engine/core/ViewExtensions.h"
#include "match/cameras/CamModPan.h"
#include "net/ControllerNetworkUsers.h"
#include "presentation/camera/ControllerCamera.h"
#include "presentation/localisation/LocalisationHelper.h"
#include "presentation/screens/ScreenHelper.h"
#include "progression/GameData.h"
#include "ui/frontend/ScreenLayerLoadoutView.h"

DESCRIBE(LobbyPlayerEntry, Component, _nameColorLocalPlayer, _colorBGLocalPlayer, _colorBGPlayer, _txtName,
         _txtLocalName, _imgBg, _imgIconAbilityShip, _imgIconAbilityCrew1, _imgIconAbilityCrew2, _imgAvatarIcon,
         OnBtnInfo, OnBtnLookAt)

void LobbyPlayerEntry::Configure(const Ref<UserData>& userData, int listIndex) {
    // Without a user the row keeps what it showed before, and the buttons keep their former user.
    if (!userData) return;
    _userData = userData;
    const bool isLocal = userData->_pIsUserLocalPlayer();
    Colour background = isLocal ? _colorBGLocalPlayer : _colorBGPlayer;
    // Neighbours differ in transparency only: index 0 gets 0.75, index 1 gets 0.5, index 2 gets
    // 0.75 again.
    background.a = listIndex % 2 == 0 ? BG_ALPHA__EVEN_INDEX : BG_ALPHA__ODD_INDEX;
    _imgBg->SetColour(background);

    // Only the label that will be seen gets the text; the other one is switched off below and may
    // hold an old name.
    const Ref<Label>& used = isLocal ? _txtLocalName : _txtName;
    Extensions::SetTextIfChanged(
        *used, userData->_pNickName() + (userData->_pIsUserBot() ? LocalisationHelper::_pBotSuffix() : ""));
    _txtName->Object().SetActive(!isLocal);
    _txtLocalName->Object().SetActive(isLocal);
    _txtName->SetColour(isLocal ? _nameColorLocalPlayer : Colour{1, 1, 1, 1});
    if (_imgAvatarIcon) _imgAvatarIcon->SetSprite(GameData::_pInstance()->GetAvatar(userData->_pAvatarId())._sprite);

    const std::pair<const Ref<Image>&, eLoadOutObject> icons[] = {{_imgIconAbilityShip, eLoadOutObject::SHIP},
                                                                  {_imgIconAbilityCrew1, eLoadOutObject::CREW_1},
                                                                  {_imgIconAbilityCrew2, eLoadOutObject::CREW_2}};
    for (const auto& [icon, slot] : icons)
        if (icon) ScreenHelper::SetAbilityIconFromLoadoutObjectType(icon, slot, userData);
}

void LobbyPlayerEntry::OnBtnInfo() { ScreenLayerLoadoutView::ShowFor(_userData); }

void LobbyPlayerEntry::OnBtnLookAt() {
    const auto& roster = ControllerNetworkUsers::_pInstance();
    if (!_userData || !ControllerCamera::_pExists() || !roster) return;
    // Looked up at each press and not kept, as the ship assigned to a user may change or be
    // missing.
    const Ref<ActorLogicProject> ship = roster->GetActorAssignedToNetworkUserId(_userData->_pUserId());
    // Works only while the current camera mod is a CamModPan. Under any other mod, or when the
    // ship is not in use, the press has no effect.
    if (const auto pan = ControllerCamera::_pCurrentMod().As<CamModPan>(); pan && ship && ship->_pIsInUse())
        pan->_pTargetOverride(ship);
}
