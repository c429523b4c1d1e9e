// What the service tells the game.
#pragma once

#include "platform/streaming/sdk/VistrelSdk.h"

namespace Vistrel {

class Event {
public:
    static constexpr const char* ON_USER_STATE_CHANGE = "onUserStateChange";
    static constexpr const char* ON_VISTREL_UI_VISIBLE = "onVistrelUiVisible";
    static constexpr const char* ON_VISTREL_UI_HIDDEN = "onVistrelUiHidden";

    struct VistrelEvent {
        DESCRIBED(VistrelEvent)
        std::string eventId;   // one of the above
        std::string eventMsg;  // of a user state: a VistrelSdkState as JSON
    };

    class VistrelEventReceiver {
    public:
        virtual ~VistrelEventReceiver() = default;
        virtual void OnVistrelUIVisible() = 0;
        virtual void OnVistrelUIHidden() = 0;
        virtual void OnUserStateChange(const VistrelSdk::VistrelSdkState& state) = 0;
    };
    // There is one: the latest.
    static void RegisterEventReceiver(const Ref<VistrelEventReceiver>& receiver);
};

}  // namespace Vistrel
