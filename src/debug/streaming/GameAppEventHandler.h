// For developers: shows each event of the streaming service in the text "event".
#pragma once

#include "platform/streaming/sdk/Event.h"
#include "runtime/core/Component.h"

// As long as it is there, the game itself hears none.
class GameAppEventHandler : public Component, public Vistrel::Event::VistrelEventReceiver {
    DESCRIBED(GameAppEventHandler)
public:
    void BeforeFirstFrame() override { Vistrel::Event::RegisterEventReceiver(this); }
    void OnVistrelUIVisible() override;
    void OnVistrelUIHidden() override;
    void OnUserStateChange(const Vistrel::VistrelSdk::VistrelSdkState& state) override;
};
