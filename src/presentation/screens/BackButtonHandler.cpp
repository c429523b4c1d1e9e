/*
 * Checks for Escape each frame and raises an event unless some source has blocked the key.
 * BlockBackButton() hands requests to BooleanStateRequests, whose callback sets the flag that
 * EachFrame() reads.
 */
#include "presentation/screens/BackButtonHandler.h"

#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/Input.h"

DESCRIBE(BackButtonHandler, Component)

void BackButtonHandler::EachFrame() {
    if (_isBackButtonDisabled || !Input::KeyPressed(Key::Escape)) return;
    bool isHandled = false;
    _pOnDeviceBackButtonPressed(isHandled);
}

void BackButtonHandler::BlockBackButton(bool wantBlocked, const BooleanStateRequests::Source& source) {
    // Without a handler the request is dropped, not kept for a later one.
    if (!_pExists()) {
        Log::Warning("[BackButtonHandler] BlockBackButton: No handler");
        return;
    }
    Log::Info("[BackButtonHandler] BlockBackButton: " + ToText(wantBlocked) + ", " +
              BooleanStateRequests::NameOf(source));
    _pInstance()->_backButtonDisableRequests.RequestState(wantBlocked, source);
}
