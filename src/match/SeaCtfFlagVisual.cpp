/*
 * Shows the flag's model or hides it when told to, and draws the ring from the return timer that
 * it reads off the flag each frame.
 */
#include "match/SeaCtfFlagVisual.h"

#include "engine/core/Extensions.h"
#include "match/SeaCtfFlagObj.h"
#include "runtime/interface/Image.h"

DESCRIBE(SeaCtfFlagVisual, Component, _model, _canvasTimer, _timerFg)

void SeaCtfFlagVisual::ShowObj() { Extensions::SetActiveIfChanged(*_model, true); }
void SeaCtfFlagVisual::HideObj() { Extensions::SetActiveIfChanged(*_model, false); }

void SeaCtfFlagVisual::BeforeFirstFrame() { _flagDataObj = Object().Get<SeaCtfFlagObj>(); }

void SeaCtfFlagVisual::EachFrame() {
    if (!_canvasTimer || !_flagDataObj) return;
    const float timer = _flagDataObj->_pReturnTimer(), time = _flagDataObj->_pReturnTime();
    Extensions::SetActiveIfChanged(*_canvasTimer, timer > 0 && time > 0);
    // With 4 of 10 seconds gone the ring is 0.6 full. Without a return time there is nothing to
    // divide by.
    if (_timerFg && time > 0) _timerFg->SetFill(1 - timer / time);
}
