/*
 * Turns the drag of one finger into a direction. StartDrag remembers the finger and where it came
 * down, Tick compares that with where it is now and tells the listeners, and EndDrag forgets it
 * and sends zero.
 */
#include "ships/BoatController_Human.h"

#include "presentation/camera/ControllerCamera.h"
#include "ships/SeaMatch.h"

bool BoatController_Human::_pIsLocked() const {
    const bool watches = ControllerCamera::_pCurrentModType() == eCameraMods::SPECTATE;
    // While watching, the ship isn't asked, so the finger works even without one.
    return !SeaMatch::_pGamePlayActive() || (!watches && BoatController::_pIsLocked());
}

std::optional<TouchPoint2D> BoatController_Human::FindTouch(std::optional<int> finger) {
    for (int i = 0; finger && i < Input::TouchCount(); ++i)
        if (const TouchPoint2D touch = Input::GetTouch(i); touch.id == *finger) return touch;
    return std::nullopt;
}

bool BoatController_Human::IsHeld(std::optional<int> finger) {
    const std::optional<TouchPoint2D> touch = FindTouch(finger);
    return touch && !IsLeaving(touch->phase);
}

void BoatController_Human::StartDrag(int finger) {
    // A finger that is still held keeps the steering; a second one can't take it over.
    if (_pIsLocked() || !_pIsEnabled() || IsHeld(_finger)) return;
    const std::optional<TouchPoint2D> touch = FindTouch(finger);
    if (!touch) return;
    _finger = finger;
    _mouseDownPosition = touch->start;
    _OnDragStarted(_mouseDownPosition);
}
void BoatController_Human::EndDrag() {
    _finger.reset();
    _normMovementInput = {};
    _OnSteered({});
}

void BoatController_Human::Tick() {
    // Cleared first, so that each early return leaves no direction behind.
    const Vec2 before = std::exchange(_normMovementInput, {});
    if (_pIsLocked() || !_pIsEnabled()) {
        // Listeners get one last zero when steering is locked, then nothing. The finger is kept,
        // so a drag that is still held goes on afterwards.
        if (before != Vec2()) _OnSteered({});
        return;
    }
    const std::optional<TouchPoint2D> touch = FindTouch(_finger);
    // Only the direction counts, not the distance: from (100, 100) to (130, 140) gives (0.6, 0.8).
    if (touch) _normMovementInput = (touch->position - _mouseDownPosition).Normalised();
    else _finger.reset();
    _OnSteered(_normMovementInput);
}
