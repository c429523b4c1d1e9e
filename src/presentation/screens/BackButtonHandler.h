// The device's back key: Escape here.
#pragma once

#include "engine/core/BooleanStateRequests.h"
#include "runtime/core/Component.h"
#include "runtime/core/Event.h"

// One exists, beside the event system.
class BackButtonHandler : public Component {
    DESCRIBED(BackButtonHandler)
public:
    // Who deals with the key sets the flag; later handlers see it.
    static inline Event<bool&> _pOnDeviceBackButtonPressed;
    static Ref<BackButtonHandler> _pInstance() { return _instance; }
    // The key is off as long as a source wants it blocked.
    static void BlockBackButton(bool wantBlocked, const BooleanStateRequests::Source& source);

    void OnCreation() override;
    void OnDestruction() override;
    void EachFrame() override;

private:
    bool _isBackButtonDisabled = false;
    BooleanStateRequests _backButtonDisableRequests{[this](bool state) { _isBackButtonDisabled = state; },
                                                    [this] { return _isBackButtonDisabled; }};
    static inline Ref<BackButtonHandler> _instance;
};
