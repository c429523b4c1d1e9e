// The device's back key: Escape here.
#pragma once

#include "engine/core/BooleanStateRequests.h"
#include "engine/core/ControllerBase.h"
#include "runtime/core/Event.h"

// One exists, beside the event system.
class BackButtonHandler : public ControllerBase<BackButtonHandler> {
    DESCRIBED(BackButtonHandler)
public:
    // Who deals with the key sets the flag; later handlers see it.
    static inline Event<bool&> _pOnDeviceBackButtonPressed;
    // The key is off as long as a source wants it blocked.
    static void BlockBackButton(bool wantBlocked, const BooleanStateRequests::Source& source);

    void EachFrame() override;

protected:
    bool TakesPlaceOf(BackButtonHandler& /*first*/) override {
        return GiveWay("[BackButtonHandler] Instance already exists");
    }

private:
    bool _isBackButtonDisabled = false;
    BooleanStateRequests _backButtonDisableRequests{[this](bool state) { _isBackButtonDisabled = state; },
                                                    [this] { return _isBackButtonDisabled; }};
};
