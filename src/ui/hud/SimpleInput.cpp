/*
 * Turns the drag of one finger into a direction: StartDrag takes a finger if none is held, Update
 * measures from where it came down, and EndDrag forgets it.
 */
#include "ui/hud/SimpleInput.h"

#include "progression/RunningMatch.h"
#include "ships/BoatController_Human.h"

bool SimpleInput::_pIsLocked() { return !RunningMatch::_pGamePlayActive(); }

void SimpleInput::StartDrag(int finger) {
    if (BoatController_Human::IsHeld(_finger) || !_isEnabled || _pIsLocked()) return;
    const auto touch = BoatController_Human::FindTouch(finger);
    if (!touch) return;
    _finger = finger;
    _mouseDownPosition = touch->start;
}

void SimpleInput::EndDrag() {
    _finger.reset();
    _normMovementInput = {};
}

void SimpleInput::Update() {
    const auto touch = BoatController_Human::FindTouch(_finger);
    if (!touch) return EndDrag();
    const bool counts = _isEnabled && !_pIsLocked();
    // Only the direction counts: 30 right and 40 up gives (0.6, 0.8).
    _normMovementInput = counts ? (touch->position - _mouseDownPosition).Normalised() : Vec2();
}
