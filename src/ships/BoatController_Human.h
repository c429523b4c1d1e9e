// Steers with a finger: away from where it came down.
#pragma once

#include <optional>

#include "runtime/core/Event.h"
#include "runtime/picture/Input.h"
#include "ships/BoatController.h"

class BoatController_Human : public BoatController {
public:
    static inline Event<Vec2> _OnDragStarted;  // where, in pixels
    static inline Event<Vec2> _OnSteered;      // each frame while the ship can be steered; each part -1 to 1

    Vec2 _pNormMovementInput() const override { return _pIsLocked() ? Vec2() : _normMovementInput; }
    bool _pIsLocked() const override;  // never while the player only watches: then the finger moves the camera
    void Tick() override;

    // By the HUD, when that finger has come down where ships are steered, maybe before they may sail. A drag ends with the
    // finger's leaving.
    void StartDrag(int finger);
    static std::optional<TouchPoint2D> FindTouch(std::optional<int> finger);
    static bool IsHeld(std::optional<int> finger);  // not in the frame in which it leaves
    void EndDrag() override;

private:
    Vec2 _normMovementInput, _mouseDownPosition;
    std::optional<int> _finger;  // that steers; others press buttons meanwhile
};
