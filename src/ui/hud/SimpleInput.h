// A finger that drags: away from where it came down.
#pragma once

#include <optional>

#include "runtime/core/Maths.h"

class SimpleInput {
public:
    Vec2 _pNormMovementInput() const { return _pIsLocked() ? Vec2() : _normMovementInput; }  // 1 long, or none
    bool _pHasActiveInput() const { return !SamePoint(_pNormMovementInput(), {}); }
    bool _pIsEnabled() const { return _isEnabled; }
    void _pIsEnabled(bool enabled) { _isEnabled = enabled; }
    static bool _pIsLocked();  // while no match is being played

    // With that finger; others press buttons meanwhile. It ends with the finger's leaving, too.
    void StartDrag(int finger);
    void EndDrag();
    void Update();  // once a frame

private:
    std::optional<int> _finger;
    Vec2 _mouseDownPosition, _normMovementInput;  // the first in pixels
    bool _isEnabled = true;
};
