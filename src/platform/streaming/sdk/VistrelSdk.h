// The streaming service: who plays, in which language, and the service's own menu.
#pragma once

#include <exception>
#include <string>

#include "platform/streaming/sdk/Stats.h"
#include "runtime/core/Describe.h"

namespace Vistrel {

// Each call goes to the implementation for this platform, see SdkProvider.
class VistrelSdk {
public:
    enum MenuLocation { TOP_LEFT = 1, TOP_RIGHT = 2, BOTTOM_LEFT = 3, BOTTOM_RIGHT = 4, CENTER_RIGHT = 5 };

    struct Locale {
        DESCRIBED(Locale)
        std::string language, country, variant;  // "en", "US"; each may be empty
    };
    // Without an id it is none.
    struct VistrelProfile {
        DESCRIBED(VistrelProfile)
        std::string gamerProfileId, loggingId;
        std::string vistrelAccessToken;  // never goes into a log
        Locale locale;

        explicit operator bool() const { return !gamerProfileId.empty(); }
    };
    struct VistrelSdkState {
        DESCRIBED(VistrelSdkState)
        VistrelProfile currentProfile, previousProfile;
    };

    static bool IsInitialized();
    static void ShowVistrelMenu(int location);
    static void HideVistrelMenu();
    static void ShowVistrelAccessButton();
    static void HideVistrelAccessButton();
    static void SetLocale(const Locale& locale);
    static void LogHandledException(const std::exception& exception);
    static void LeaveBreadcrumb(const std::string& message);
    static void SendCLEvent(const std::string& clTypeName, const std::string& eventDataJson);
    static std::string GetSdkVersion();
    static Stats GetVistrelStats() { return {}; }
};

}  // namespace Vistrel
