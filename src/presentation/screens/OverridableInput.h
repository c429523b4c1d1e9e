// Fingers that are not there, for the whole interface.
#pragma once

#include "runtime/core/Callback.h"
#include "runtime/interface/InputModule.h"
#include "runtime/interface/InputSource.h"

namespace TovakEngine {

// Asks the functions it is given instead of the device.
class OverridableInput : public InputSource {
    DESCRIBED(OverridableInput)
public:
    static Ref<OverridableInput> _pInstance() { return _instance; }

    Callback<int()> _pGetTouchCountOverride;
    Callback<TouchPoint2D(int)> _pGetTouchOverride;

    int TouchCount() override;
    TouchPoint2D GetTouch(int index) override;

    void OnCreation() override;
    void OnDestruction() override;

private:
    static inline Ref<OverridableInput> _instance;
};

// Stands beside the event system in place of the usual module.
class OverridableInputModule : public InputModule {
    DESCRIBED(OverridableInputModule)
public:
    void OnCreation() override { SetInputSource(Object().Add<OverridableInput>()); }
};

}  // namespace TovakEngine
