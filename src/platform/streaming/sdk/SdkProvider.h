// Makes the streaming service's implementation for this platform, and brings its events to the game each frame.
#pragma once

#include "platform/streaming/sdk/SdkApi.h"
#include "runtime/core/Component.h"

namespace Vistrel {

class SdkProvider : public Component {
    DESCRIBED(SdkProvider)
public:
    // Made by whoever asks first, from any thread, for the whole run. Throws where the platform has none.
    static SdkApi& GetSdk();
    static bool IsInitialized();

    // What the service addresses to this object.
    void OnVslEvent(const std::string& message);

    void OnCreation() override;
    void OnDestruction() override;
    void EachFrame() override;

    // Tests put their own maker here, before the first use.
    static std::unique_ptr<SdkApi> MakeForThisPlatform();
    static inline std::unique_ptr<SdkApi> (*MakeSdk)() = &MakeForThisPlatform;
};

}  // namespace Vistrel
