#include "engine/core/AndroidUtils.h"

#include <algorithm>
#include <fstream>

#include "runtime/core/Log.h"
#include "runtime/core/Text.h"
#include "runtime/data/Bytes.h"
#include "runtime/services/Java.h"

namespace TovakEngine::AndroidUtils {

namespace {

std::string TextOrNone(const JavaValue& value) {
    const auto* text = std::get_if<std::string>(&value);
    return text ? *text : "";
}

std::string HardwareAddress() {
    std::string address;
    std::ifstream file("/sys/class/net/wlan0/address");
    if (!std::getline(file, address)) address = std::string(32, '0');
    std::erase(address, ':');
    return address;
}

}  // namespace

bool IsPermissionGranted(const std::string& permission) {
    return Java::Class("android.support.v4.content.ContextCompat")
               ->Call<int32_t>("checkSelfPermission", Java::Activity(), permission) == 0;
}

void RequestPermissions(const std::vector<std::string>& permissions, int requestId) {
    if (permissions.empty()) return;
    Log::Info(Format("[AndroidUtils] Calling requestPermissions with {0} perms ({1}, ...), and request ID {2}",
                     permissions.size(), permissions.front(), requestId));
    Java::Activity()->Call("requestPermissions", permissions, int32_t(requestId));
}

bool AreNotificationsEnabled() {
    return Java::Class("android.support.v4.app.NotificationManagerCompat")
        ->Call<JavaRef>("from", Java::Activity())
        ->Call<bool>("areNotificationsEnabled");
}

std::string GetDeviceUniqueIdentifier_ReadPhoneState(bool oldBehaviour) {
    std::string id;
    bool wantsAndroidId = false;
    try {
        const auto service = Java::Class("android.content.Context")->Field<std::string>("TELEPHONY_SERVICE");
        id = TextOrNone(Java::Activity()->Call<JavaRef>("getSystemService", service)->Call("getDeviceId"));
        wantsAndroidId = oldBehaviour && id.empty();
    } catch (const JavaError&) {
        wantsAndroidId = !oldBehaviour;
    }
    if (wantsAndroidId) {
        const JavaRef settings = Java::Class("android.provider.Settings$Secure");
        id = TextOrNone(settings->Call("getString", Java::Activity()->Call<JavaRef>("getContentResolver"),
                                       settings->Field<std::string>("ANDROID_ID")));
    }
    return GetMd5Hash(id.empty() ? HardwareAddress() : id);
}

std::string GetMd5Hash(const std::string& text) { return text.empty() ? "" : Md5(text); }

}  // namespace TovakEngine::AndroidUtils
