// Fingers that are not there, for the whole interface.
#pragma once

#include "engine/core/ControllerBase.h"
#include "runtime/core/Callback.h"
#include "runtime/interface/InputModule.h"
#include "runtime/interface/InputSource.h"

namespace TovakEngine {

// Asks the functions it is given instead of the device.
class OverridableInput : public ControllerBase<OverridableInput, InputSource> {
    DESCRIBED(OverridableInput)
public:
    Callback<int()> _pGetTouchCountOverride;
    Callback<TouchPoint2D(int)> _pGetTouchOverride;

    int TouchCount() override;
    TouchPoint2D GetTouch(int index) override;

protected:
    bool TakesPlaceOf(OverridableInput& /*first*/) override { return false; }
};

// Stands beside the event system in place of the usual module.
class OverridableInputModule : public InputModule {
    DESCRIBED(OverridableInputModule)
public:
    void OnCreation() override { SetInputSource(Object().Add<OverridableInput>()); }
};

}  // namespace TovakEngine
