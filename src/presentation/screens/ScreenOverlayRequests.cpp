/*
 * Gives the base class one callback that shows or ends the overlay and one that reads whether it
 * shows, and has the state refreshed when the overlay has finished leaving.
 */
#include "presentation/screens/ScreenOverlayRequests.h"

#include "presentation/screens/ScreenFacade.h"

namespace TovakEngine {

ScreenOverlayRequests::ScreenOverlayRequests(const Ref<ScreenBase>& overlay, int requestIdFields)
    : BooleanStateRequests([overlay](bool state) { SetOverlayState(overlay, state); },
                           [overlay] { return GetOverlayState(overlay); }, false, requestIdFields) {
    // Who asked while it was leaving gets it now.
    if (overlay) overlay->_pOnExitComplete.Add(this, &BooleanStateRequests::RefreshState);
}

void ScreenOverlayRequests::SetOverlayState(const Ref<ScreenBase>& overlay, bool wantShowing) {
    const auto& facade = Facades<ScreenFacade>::Instance();
    // A state that already holds is left alone, so repeated calls open no second pop-up.
    if (!overlay || !facade || overlay->_pIsShowing() == wantShowing) return;
    if (wantShowing) facade->ShowPopupOverlay(overlay);
    else overlay->EndFlow();
}

}  // namespace TovakEngine
