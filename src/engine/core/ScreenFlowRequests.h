// Keeps the first screens of arriving scenes from showing.
#pragma once

#include "engine/core/BooleanStateRequests.h"

// Requesters share one BooleanStateRequests, which writes its outcome to _isDisableAll; readers
// look at that flag alone.
class ScreenFlowRequests {
public:
    static void DisableAll(const Ref<Referable>& requester) { Requests().AddStateRequest(requester); }
    static void ReenableAll(const Ref<Referable>& requester) { Requests().RemoveStateRequest(requester); }
    static bool _pIsDisableAll() { return _isDisableAll; }

private:
    static BooleanStateRequests& Requests() {
        // Built at the first request; until then the flag stays false. The second callback lets it
        // read the present state back.
        static BooleanStateRequests requests([](bool state) { _isDisableAll = state; }, [] { return _isDisableAll; });
        return requests;
    }
    static inline bool _isDisableAll = false;
};
