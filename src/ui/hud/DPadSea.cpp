#include "ui/hud/DPadSea.h"

#include "presentation/camera/ControllerCamera.h"
#include "progression/GameData.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/BoatController_Human.h"
#include "ships/SeaMatch.h"

DESCRIBE(DPadSea, BasicDpad, _hideDpad)

void DPadSea::OnCreation() {
    BasicDpad::OnCreation();
    _instance = this;
    if (_rectTransform) {
        _startPos = _rectTransform->AnchoredPosition();
        _anchors = _rectTransform->Anchors();
    }
    GameData::_pInstance()->_OnInputSettingsChanged.Add(this, &DPadSea::OnJoystickSettingsChanged);
    OnJoystickSettingsChanged();
    BoatController_Human::_OnDragStarted.Add(this, &DPadSea::_pStartScreenpos);
    BoatController_Human::_OnSteered.Add(this, &DPadSea::_pInputVec);
}

void DPadSea::OnDestruction() {
    GameData::_pInstance()->_OnInputSettingsChanged.Remove(this, &DPadSea::OnJoystickSettingsChanged);
}

// Who watches steers the view.
static bool CanSteer() {
    if (ControllerCamera::_pCurrentModType() == eCameraMods::SPECTATE) return true;
    const ActorLogicBoat* const ship = ActorDataBoat::FindLocalPlayerBoat();
    return SeaMatch::_pGamePlayActive() && ship && ship->_pIsAlive();
}

float DPadSea::AlphaAtRest() const { return !_hideDpad ? 1 : CanSteer() ? 0.2f : 0; }

void DPadSea::OnJoystickSettingsChanged() {
    _isAnchored = GameData::_pInstance()->_pAnchoredJoystick();
    if (!_rectTransform) return;
    _rectTransform->SetAnchors(_anchors);  // until the next press
    _rectTransform->SetAnchoredPosition(_startPos);
}
