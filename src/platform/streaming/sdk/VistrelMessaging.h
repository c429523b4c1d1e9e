// Where the device hands over its notifications and links for the service.
#pragma once

#include <string>

#include "runtime/core/Enum.h"

namespace Vistrel {

class VistrelMessaging {
public:
    // VistrelSdkAndroidImpl hands these to the Java library as plain numbers, for example 2 for
    // PushNotificationAcknowledged. Existing values must therefore stay as they are, and a new one
    // needs a number that the library knows.
    enum class MessagingEventType {
        PushNotificationReceived = 0,
        PushNotificationPresented = 1,
        PushNotificationAcknowledged = 2,
        PushNotificationDismissed = 3,
        PushNotificationIgnored = 4,
        LocalNotificationScheduled = 5
    };

    static void OnPushToken(const std::string& pushDeviceToken);
    // The JSON is passed through as text, without being parsed on the way.
    static void OnMessagingEvent(MessagingEventType eventType, const std::string& jsonString);
    static void OnDeeplinkReceived(const std::string& deepLinkURL, bool processedByGame);
};
DESCRIBE_ENUM(VistrelMessaging::MessagingEventType, PushNotificationReceived, PushNotificationPresented,
              PushNotificationAcknowledged, PushNotificationDismissed, PushNotificationIgnored,
              LocalNotificationScheduled)

}  // namespace Vistrel
