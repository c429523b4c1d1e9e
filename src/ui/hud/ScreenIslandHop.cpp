/*
 * Turns touches on the island screen into orders for the stick, the camera and the local hopper,
 * and shows banners and rewards. Jump, attack and return work on _actorLocal, and do nothing until
 * _pActorLocal has set it. Stick drags go to CharacterController_Human, while camera drags add up
 * in the shared _deltaX, which Tick lets run down again. A celebrating hopper takes no new drag,
 * jump, attack or return, but letting go still counts.
 */
#include "ui/hud/ScreenIslandHop.h"

#include "engine/core/Extensions.h"
#include "engine/core/ViewExtensions.h"
#include "islands/ControllerIslandHop.h"
#include "islands/cameras/CamModIslandHop.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "islands/hopper/ActorVisualIslandHopper.h"
#include "islands/hopper/CharacterController_Human.h"
#include "match/ControllerNetworkGame.h"
#include "presentation/camera/ControllerCamera.h"
#include "presentation/screens/ScreenFacade.h"
#include "presentation/screens/ScreenHelper.h"
#include "runtime/core/Time.h"
#include "runtime/interface/PointerData.h"
#include "runtime/picture/Screen.h"
#include "ships/ActorMessagesBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ui/frontend/ScreenLayerFrontEndCommon.h"
#include "ui/hud/DPad.h"
#include "ui/hud/HUDRewards.h"

DESCRIBE(ScreenIslandHop, ScreenBaseProject<ScreenIslandHop>, _dpad, _goDevButton, _goShipButton, _hudRewards,
         _cnvsGroup, _txtBannerMessageTitle, _txtBannerMessageSubtitle, _animBannerMessage, _transReturnToShipBtn,
         OnDragStart, Operation(OnDragEnd), OnCameraDrag, OnCameraTap, OnBtnJumpPressed, OnBtnJumpReleased,
         OnBtnAttackPressed, OnBtnReturnToShip, OnBtnLeaveGame, OnBtnCancel, OnBtnDev)

using Extensions::Show;

void ScreenIslandHop::_pActorLocal(const Ref<ActorLogicIslandHopper>& hopper) { _actorLocal = hopper; }
bool ScreenIslandHop::IsCelebrating() const { return _actorLocal && _actorLocal->_pIsCelebrating(); }

void ScreenIslandHop::_pShowShipButton(bool on) {
    _showsShipButton = on;
    Show(_goShipButton, on);
}

// ---- coming and going ----

void ScreenIslandHop::OnShowScreen() {
    ScreenBaseProject::OnShowScreen();
    if (_dpad) _dpad->OnShowScreen();
    Show(_goDevButton, false);
    Show(_animBannerMessage, false);
}

void ScreenIslandHop::OnExitScreen() {
    ScreenBaseProject::OnExitScreen();
    // The screen may go while a finger is still down, and its release might then not arrive here.
    // Ending the drag and the jump now keeps the hopper from running or jumping on by himself.
    OnDragEnd();
    OnBtnJumpReleased();
    if (_dpad) _dpad->OnExitScreen();
    if (_hudRewards) _hudRewards->ClearRewards();
}

void ScreenIslandHop::ConfigureLayerFrontEndCommon() {
    if (const auto& bar = ScreenLayerFrontEndCommon::_pInstance())
        bar->Configure(false, false, true, true, nullptr, false);
}

void ScreenIslandHop::OnDeviceBackButtonPressed(bool& isHandled) {
    // Marks the press as handled in any case, and goes on only if nobody had handled it before, so
    // one press doesn't also open the settings.
    if (std::exchange(isHandled, true)) return;
    const Ref<ScreenBase> settings = Facades<ScreenFacade>::Instance()->FindScreen("ScreenSettings");
    if (settings && !settings->_pIsShowing()) Facades<ScreenFacade>::Instance()->ShowPopupOverlay(settings);
}

void ScreenIslandHop::Tick() {
    ScreenBaseProject::Tick();
    if (_deltaX == 0) return;
    const auto& stick = CharacterController_Human::_pInstance();
    // While the stick is being dragged the camera turn is dropped at once; otherwise it shrinks
    // evenly towards 0, whichever side it is on.
    _deltaX = stick && stick->_pIsDragging() ? 0 : MoveTowards(_deltaX, 0, DELTA_DECAY_RATE * Time::Delta());
}

// ---- told by the match ----

void ScreenIslandHop::ShowBannerMessage(const std::string& title, const std::string& subtitle) {
    Extensions::Write(_txtBannerMessageTitle, title);
    Extensions::Write(_txtBannerMessageSubtitle, subtitle);
    if (!_animBannerMessage) return;
    // OnShowScreen has hidden the banner, so it must be active before its clip is played. The Stop
    // ahead of Play lets a second message begin the clip anew while the first is still running.
    _animBannerMessage->Object().SetActive(true);
    _animBannerMessage->Stop();
    _animBannerMessage->Play();
}

void ScreenIslandHop::ShowRewards(const std::vector<Reward>& rewards) {
    if (!_hudRewards) return;
    // New rewards replace those on show instead of joining them.
    _hudRewards->ClearRewards();
    _hudRewards->ShowRewards(rewards, 0);
}

// ---- by its controls ----

void ScreenIslandHop::OnDragStart(const PointerData& pointer) {
    const auto& stick = CharacterController_Human::_pInstance();
    if (stick && !IsCelebrating()) stick->StartDrag(pointer.id);
}
// Also while he dances, or the stick would stay where it was.
void ScreenIslandHop::OnDragEnd() {
    if (const auto& stick = CharacterController_Human::_pInstance()) stick->EndDrag();
}
void ScreenIslandHop::OnCameraDrag(const PointerData& pointer) {
    // Measured against the width, so a drag feels alike on all screens: 100 pixels of 1000 add
    // 0.1. However long the finger goes on, the sum stops at half a screen either way.
    _deltaX = Clamp(_deltaX + pointer.delta.x / float(Screen::Width()), -0.5f, 0.5f);
}

void ScreenIslandHop::OnBtnJumpPressed() {
    if (_actorLocal && _actorLocal->_pInput() && !IsCelebrating()) _actorLocal->_pInput()->_pJumpPressed(true);
}
void ScreenIslandHop::OnBtnJumpReleased() {
    // Unlike the press, this doesn't ask whether he is celebrating: a jump begun just before would
    // otherwise stay pressed.
    if (_actorLocal && _actorLocal->_pInput()) _actorLocal->_pInput()->_pJumpPressed(false);
}

void ScreenIslandHop::OnBtnAttackPressed() {
    if (!_actorLocal || IsCelebrating() || !_actorLocal->_pMovementSystem()) return;
    // The blow comes first, and the boat's messages hear of it only if OnMelee returns true and
    // the hopper has a boat.
    if (!_actorLocal->_pActorVisIslandHopper()->OnMelee() || !_actorLocal->_pActorBoatOwner()) return;
    if (auto* const messages = _actorLocal->_pActorBoatOwner()->_pActorMsgsBoat())
        messages->RegisterSyncableDataChange(int(eSyncDataBoat::HOPPER_MELEE), true);
}

void ScreenIslandHop::OnBtnReturnToShip() {
    // Comes before the checks, so the stick is let go even when the return is refused.
    OnDragEnd();
    if (ControllerNetworkGame::_pTreasureIslandRising() || !_actorLocal || IsCelebrating()) return;
    // Only when the camera has come to him.
    if (ControllerCamera::_pCurrentModType() == IslandCameras::Following())
        ControllerIslandHop::ReturnLocalHopperToBoat(true, _actorLocal);
}

void ScreenIslandHop::OnBtnLeaveGame() {
    // During play the way out leads past the rewards; outside it there is only the title to go to.
    if (ControllerNetworkGame::_pGamePlayActive()) ControllerNetworkGame::_pInstance()->ShowRewardsAndQuit();
    else ScreenHelper::DisconnectAndLoadTitle();
}
void ScreenIslandHop::OnBtnCancel() {
    PlayGuiSound(eGuiSounds::GUI_CONFIRM);
    ScreenHelper::DisconnectAndLoadTitle();
}
