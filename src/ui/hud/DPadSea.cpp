/*
 * Keeps the stick for the ship at its authored place and feeds it from the drag and steering
 * events of BoatController_Human.
 */
#include "ui/hud/DPadSea.h"

#include "progression/GameData.h"
#include "ships/BoatController_Human.h"

DESCRIBE(DPadSea, BasicDpad, _hideDpad)

void DPadSea::OnCreation() {
    BasicDpad::OnCreation();
    _instance = this;
    if (_rectTransform) {
        // Place and anchors are recorded before OnJoystickSettingsChanged runs below, since it
        // writes both back. Called first, it would put the stick at a zero position.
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

void DPadSea::OnJoystickSettingsChanged() {
    _isAnchored = GameData::_pInstance()->_pAnchoredJoystick();
    if (!_rectTransform) return;
    _rectTransform->SetAnchors(_anchors);  // until the next press
    _rectTransform->SetAnchoredPosition(_startPos);
}
