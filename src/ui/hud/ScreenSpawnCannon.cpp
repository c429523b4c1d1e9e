/*
 * Lets a finger aim on the cannon screen: OnDragStart hands it to the SimpleInput, Tick updates
 * that before passing its direction to the pad, and OnExitScreen ends the drag.
 */
#include "ui/hud/ScreenSpawnCannon.h"

#include "runtime/interface/PointerData.h"
#include "ui/hud/BasicDpad.h"

DESCRIBE(ScreenSpawnCannon, ScreenBaseProject<ScreenSpawnCannon>, _basicDpad, OnDragStart)

void ScreenSpawnCannon::OnDragStart(const PointerData& pointer) {
    _simpleInput.StartDrag(pointer.id);
    if (_basicDpad) _basicDpad->_pStartScreenpos(pointer.position);
}

void ScreenSpawnCannon::Tick() {
    ScreenBaseProject::Tick();
    _simpleInput.Update();
    if (_basicDpad) _basicDpad->_pInputVec(_simpleInput._pNormMovementInput());
}

void ScreenSpawnCannon::OnExitScreen() {
    ScreenBaseProject::OnExitScreen();
    _simpleInput.EndDrag();
}
