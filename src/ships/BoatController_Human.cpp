#include "ships/BoatController_Human.h"

#include "match/ControllerNetworkGame.h"
#include "presentation/camera/ControllerCamera.h"
#include "ui/hud/DPadSea.h"

bool BoatController_Human::_pIsLocked() const {
    const bool watches = ControllerCamera::_pCurrentModType() == eCameraMods::SPECTATE;
    return !ControllerNetworkGame::_pGamePlayActive() || (!watches && BoatController::_pIsLocked());
}

std::optional<TouchPoint2D> BoatController_Human::FindTouch(std::optional<int> finger) {
    for (int i = 0; finger && i < Input::TouchCount(); ++i)
        if (const TouchPoint2D touch = Input::GetTouch(i); touch.id == *finger) return touch;
    return std::nullopt;
}

void BoatController_Human::StartDrag(int finger) {
    if (_pIsLocked() || !_pIsEnabled() || _finger) return;
    const std::optional<TouchPoint2D> touch = FindTouch(finger);
    if (!touch) return;
    _finger = finger;
    _mouseDownPosition = touch->start;
    if (const auto display = DPadSea::_pInstance()) display->_pStartScreenpos(_mouseDownPosition);
}
void BoatController_Human::EndDrag() {
    _finger.reset();
    _normMovementInput = {};
}

void BoatController_Human::Tick() {
    _normMovementInput = {};
    if (_pIsLocked() || !_pIsEnabled()) return;
    const std::optional<TouchPoint2D> touch = FindTouch(_finger);
    if (touch) _normMovementInput = (touch->position - _mouseDownPosition).Normalised();
    else _finger.reset();
    if (const auto display = DPadSea::_pInstance()) display->_pInputVec(_normMovementInput);
}
