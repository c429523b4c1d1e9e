// Keeps fingers off the whole interface for a while.
#pragma once

#include "engine/core/BooleanStateRequests.h"
#include "runtime/interface/EventSystem.h"

namespace TovakEngine {

// Blocked while a request wants it; the highest priority wins.
class UIInputBlocker {
public:
    static void RequestInputBlocked(bool wantBlocked, const BooleanStateRequests::Source& requester, int priority = 0);
    static bool _pIsInputBlocked() { return bool(_blockedEventSystem); }
    static BooleanStateRequests& _pRequests() { return _blockRequests; }

private:
    static void SetInputBlocked(bool isBlocked);

    static inline Ref<EventSystem> _blockedEventSystem;  // the one that was switched off here
    static inline BooleanStateRequests _blockRequests{&SetInputBlocked, &_pIsInputBlocked};
};

}  // namespace TovakEngine
