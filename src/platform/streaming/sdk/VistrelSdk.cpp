/*
 * Forwards the static calls of the game to the SDK object that SdkProvider returns, looking it up
 * anew each time. IsInitialized alone asks the provider itself and needs no SDK object.
 */
#include "platform/streaming/sdk/VistrelSdk.h"

#include "platform/streaming/sdk/SdkProvider.h"

namespace Vistrel {

// VistrelEventSenderImpl fills these records from the JSON of a user state change.
DESCRIBE(VistrelSdk::Locale, void, language, country, variant)
DESCRIBE(VistrelSdk::VistrelProfile, void, gamerProfileId, loggingId, vistrelAccessToken, locale)
DESCRIBE(VistrelSdk::VistrelSdkState, void, currentProfile, previousProfile)

bool VistrelSdk::IsInitialized() { return SdkProvider::IsInitialized(); }
// The location is a plain int and is not checked against MenuLocation here.
void VistrelSdk::ShowVistrelMenu(int location) { SdkProvider::GetSdk().ShowVistrelMenu(location); }
void VistrelSdk::HideVistrelMenu() { SdkProvider::GetSdk().HideVistrelMenu(); }
void VistrelSdk::ShowVistrelAccessButton() { SdkProvider::GetSdk().ShowVistrelAccessButton(); }
void VistrelSdk::HideVistrelAccessButton() { SdkProvider::GetSdk().HideVistrelAccessButton(); }
void VistrelSdk::SetLocale(const Locale& locale) { SdkProvider::GetSdk().SetLocale(locale); }
void VistrelSdk::LogHandledException(const std::exception& exception) {
    SdkProvider::GetSdk().LogHandledException(exception);
}
void VistrelSdk::LeaveBreadcrumb(const std::string& message) { SdkProvider::GetSdk().LeaveBreadcrumb(message); }
void VistrelSdk::SendCLEvent(const std::string& clTypeName, const std::string& eventDataJson) {
    SdkProvider::GetSdk().SendCLEvent(clTypeName, eventDataJson);
}
// This is the version of the native library, which the Android implementation reads separately
// from that of the wrapper.
std::string VistrelSdk::GetSdkVersion() { return SdkProvider::GetSdk().GetNativeSdkVersion(); }

}  // namespace Vistrel
