// One overlay that several can ask for.
#pragma once

#include "engine/core/BooleanStateRequests.h"
#include "presentation/screens/ScreenBase.h"

namespace TovakEngine {

// The state is whether it shows, as a pop-up.
class ScreenOverlayRequests : public BooleanStateRequests {
public:
    using BooleanStateRequests::BooleanStateRequests;
    explicit ScreenOverlayRequests(const Ref<ScreenBase>& overlay, int requestIdFields = DEFAULT_ID_FIELDS);

    static void SetOverlayState(const Ref<ScreenBase>& overlay, bool wantShowing);
    static bool GetOverlayState(const Ref<ScreenBase>& overlay) { return overlay && overlay->_pIsShowing(); }
};

}  // namespace TovakEngine
