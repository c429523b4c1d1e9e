/*
 * Shows and hides a finger on the steering pad in turns while a battle is watched. EachFrame runs
 * the clock, Show switches finger and pad together, and OnSteered ends it all for good by saving a
 * flag that ReloadData reads back.
 */
#include "tutorial/SpectatorModeTutorialHelper.h"

#include "persistence/SaveSlotFacade.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/Time.h"
#include "ships/BoatController_Human.h"
#include "ships/SeaMatch.h"
#include "ui/frontend/ScreenLayerTutorialFinger.h"
#include "ui/hud/DPadSea.h"

DESCRIBE(SpectatorModeTutorialHelper, Component, _waitTime, _showTime)

using TovakEngine::SaveSlotFacade;

namespace {

bool IsWatching() {
    return SeaMatch::_pGamePlayActive() && DPadSea::_pInstance() &&
           ControllerCamera::_pCurrentModType() == eCameraMods::SPECTATE;
}

}  // namespace

void SpectatorModeTutorialHelper::OnCreation() {
    ControllerDataReloader::_pInstance().RegisterObj(this);
    BoatController_Human::_OnSteered.Add(this, &SpectatorModeTutorialHelper::OnSteered);
    ReloadData();
}

void SpectatorModeTutorialHelper::ReloadData() { _hasShownTut = SaveSlotFacade::GetBool(KEY_SPMD, false); }

void SpectatorModeTutorialHelper::OnSteered(Vec2 direction) {
    // A direction of zero is no steering and doesn't count as having learnt it.
    if (_hasShownTut || SamePoint(direction, {}) || !IsWatching()) return;
    // The finger has to go here, since EachFrame does nothing more once the flag is set.
    Show(false);
    _hasShownTut = true;
    SaveSlotFacade::SetBool(KEY_SPMD, true);
}

void SpectatorModeTutorialHelper::EachFrame() {
    if (_hasShownTut) return;
    // This also holds the clock at 0, so the full wait begins when watching does.
    if (!IsWatching()) return Show(false);
    // With the default times the finger is away for 5 seconds, then there for 10, and so on.
    if ((_timer += Time::Delta()) > (_isShowing ? _showTime : _waitTime)) Show(!_isShowing);
}

void SpectatorModeTutorialHelper::Show(bool on) {
    _timer = 0;
    if (std::exchange(_isShowing, on) == on) return;
    const auto& finger = ScreenLayerTutorialFinger::_pInstance();
    const auto& pad = DPadSea::_pInstance();
    if (on) {
        // Kept only on a real change from hidden to shown, so that hiding can give the pad back
        // the state it had before.
        _defaultDpadState = pad->_pHideDpad();
        ScreenLayerTutorialFinger::ShowFinger(pad->transform());
        finger->PlaySlideAnim();
    } else if (finger && finger->_pIsShowing()) finger->CloseScreen();
    if (pad) pad->_pHideDpad(!on && _defaultDpadState);
}
