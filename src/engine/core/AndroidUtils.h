// Asks the phone about rights, notices and itself.
#pragma once

#include <string>
#include <vector>

namespace TovakEngine::AndroidUtils {

bool IsPermissionGranted(const std::string& permission);
void RequestPermissions(const std::vector<std::string>& permissions, int requestId);  // the answer does not come here
bool AreNotificationsEnabled();
std::string GetDeviceUniqueIdentifier_ReadPhoneState(bool oldBehaviour);
std::string GetMd5Hash(const std::string& text);  // "" of ""

}  // namespace TovakEngine::AndroidUtils

class UwpUtils {
public:
    static bool _pIsDeviceMobile() { return false; }
    static bool _pIsDeviceDesktop() { return false; }
};
