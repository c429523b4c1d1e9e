// Carries the service's events from its threads to the game.
#pragma once

#include "platform/streaming/sdk/Event.h"

namespace Vistrel {

class VistrelEventSenderImpl {
public:
    // From any thread: a VistrelEvent as JSON.
    static void AddVistrelEvent(const std::string& text);

    // ---- main thread ----

    static void RegisterEventReceiver(const Ref<Event::VistrelEventReceiver>& receiver);
    // In the order of arrival, also those that come meanwhile. Without a receiver they wait.
    static void DispatchEventsToGameApp();

    static bool WasLoggedIn(const VistrelSdk::VistrelSdkState& state) {
        return state.currentProfile && !state.previousProfile;
    }
    static bool WasLoggedOut(const VistrelSdk::VistrelSdkState& state) {
        return !state.currentProfile && state.previousProfile;
    }
};

}  // namespace Vistrel
