/*
 * Turns requests for blocked input into switching the event system off and on; _blockRequests
 * collects them and is given SetInputBlocked to carry out the outcome.
 */
#include "presentation/screens/UIInputBlocker.h"

#include "runtime/core/Log.h"

namespace TovakEngine {

void UIInputBlocker::RequestInputBlocked(bool wantBlocked, const BooleanStateRequests::Source& requester,
                                         int priority) {
    _blockRequests.RequestState(wantBlocked, requester, priority);
}

void UIInputBlocker::SetInputBlocked(bool isBlocked) {
    // Unblocking goes to the system that was switched off here, as another or none may be current
    // by then.
    EventSystem* const system = isBlocked ? EventSystem::Current() : _blockedEventSystem.Get();
    if (!system)
        return Log::Error(std::string("[UIInputBlocker] SetInputBlocked: There is no ") +
                          (isBlocked ? "current" : "blocked") + " event system");
    _blockedEventSystem = isBlocked ? system : nullptr;
    system->SetEnabled(!isBlocked);
}

}  // namespace TovakEngine
