#include "ships/BoatController_Human.h"

#include "match/ControllerNetworkGame.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/picture/Input.h"
#include "ui/hud/DPadSea.h"

bool BoatController_Human::_pIsLocked() const {
    const bool watches = ControllerCamera::_pCurrentModType() == eCameraMods::SPECTATE;
    return !ControllerNetworkGame::_pGamePlayActive() || (!watches && BoatController::_pIsLocked());
}

void BoatController_Human::StartDrag() {
    if (_pIsLocked() || !_pIsEnabled() || _isDragging) return;
    _isDragging = true;
    if (Input::TouchCount() == 0) return;
    _mouseDownPosition = Input::GetTouch(0).position;
    if (const auto display = DPadSea::_pInstance()) display->_pStartScreenpos(_mouseDownPosition);
}
void BoatController_Human::EndDrag() {
    _isDragging = false;
    _normMovementInput = {};
}

void BoatController_Human::Tick() {
    _normMovementInput = {};
    if (_pIsLocked() || !_pIsEnabled()) return;
    _isDragging &= Input::TouchCount() > 0;
    if (_isDragging) _normMovementInput = (Input::GetTouch(0).position - _mouseDownPosition).Normalised();
    if (const auto display = DPadSea::_pInstance()) display->_inputVec(_normMovementInput);
}
