/*
 * Logs what the device hands over and passes it on to the current SDK object. The push token is
 * replaced by VslLog::Hidden in the log and goes on in full.
 */
#include "platform/streaming/sdk/VistrelMessaging.h"

#include "platform/streaming/sdk/SdkProvider.h"
#include "platform/streaming/sdk/VslLog.h"

namespace Vistrel {

// Whoever knows the token can send notifications to the player.
void VistrelMessaging::OnPushToken(const std::string& pushDeviceToken) {
    VslLog::Log(std::string("OnPushToken ") + VslLog::Hidden);
    SdkProvider::GetSdk().OnPushToken(pushDeviceToken);
}
// Only the type is logged; the JSON goes on unread.
void VistrelMessaging::OnMessagingEvent(MessagingEventType eventType, const std::string& jsonString) {
    VslLog::Log("onMessagingEvent " + ToText(eventType));
    SdkProvider::GetSdk().OnMessagingEvent(eventType, jsonString);
}
void VistrelMessaging::OnDeeplinkReceived(const std::string& deepLinkURL, bool processedByGame) {
    VslLog::Log("OnDeeplinkReceived deepLinkURL=" + deepLinkURL + " processedByGame=" + ToText(processedByGame));
    SdkProvider::GetSdk().OnDeeplinkReceived(deepLinkURL, processedByGame);
}

}  // namespace Vistrel
