/*
 * Makes the one SDK implementation on first use and ties it to the game's frames. An atomic
 * pointer owns it until OnDestruction takes it away at quitting. OnCreation forces the making;
 * after that EachFrame delivers the queued responses first and then the events, to which
 * OnVslEvent adds.
 */
#include "platform/streaming/sdk/SdkProvider.h"

#include <mutex>

#include "platform/streaming/sdk/ResponseManager.h"
#include "platform/streaming/sdk/VistrelEventSenderImpl.h"
#include "platform/streaming/sdk/VistrelSdkAndroidImpl.h"
#include "platform/streaming/sdk/VistrelSdkLinuxImpl.h"
#include "platform/streaming/sdk/VslLog.h"
#include "runtime/core/Application.h"
#include "runtime/core/SceneObject.h"

namespace Vistrel {

DESCRIBE(SdkProvider, Component, OnVslEvent)

namespace {

std::mutex initializationLock;
std::atomic<SdkApi*> sdkImpl = nullptr;

}  // namespace

std::unique_ptr<SdkApi> SdkProvider::MakeForThisPlatform() {
#if defined(__ANDROID__)
    // Android also defines __linux__, so this test has to come first.
    return std::make_unique<VistrelSdkAndroidImpl>();
#elif defined(__linux__)
    if (Application::IsPlaying()) return std::make_unique<VistrelSdkLinuxImpl>();
    return std::make_unique<VistrelSdkDummyImpl>();  // tools leave the player's slots alone
#else
    throw std::runtime_error("unsupported platform");
#endif
}

SdkApi& SdkProvider::GetSdk() {
    // The usual call takes no lock. The second look below is for a thread that waited while
    // another made the SDK.
    if (SdkApi* made = sdkImpl) return *made;
    std::lock_guard lock(initializationLock);
    if (!sdkImpl) {
        // The pointer is set before the crash reporter starts, as a GetSdk call from there would
        // otherwise wait for the lock this thread holds. If the making throws, it stays null and
        // the next call tries again.
        sdkImpl = MakeSdk().release();
        (*sdkImpl).SetupCrashReporter();  // may use it already
    }
    return *sdkImpl;
}
bool SdkProvider::IsInitialized() { return sdkImpl != nullptr; }

void SdkProvider::OnCreation() {
    GetSdk();
    VslLog::Log("SdkProvider on " + Object().Name);
}

// When the game starts again, the service tells anew who plays. The present one may still be saving.
void SdkProvider::OnDestruction() {
    // The vector itself is never deleted, so retired SDKs stay alive and references from GetSdk
    // stay valid.
    static auto& ended = *new std::vector<std::unique_ptr<SdkApi>>();
    std::lock_guard lock(initializationLock);
    if (Application::IsQuitting()) ended.emplace_back(sdkImpl.exchange(nullptr));
}

void SdkProvider::EachFrame() {
    ResponseManager::DispatchResponseOnUiThread();
    VistrelEventSenderImpl::DispatchEventsToGameApp();
}

void SdkProvider::OnVslEvent(const std::string& message) {
    VslLog::Log("SdkBridge OnVslEvent msg=" + VslLog::WithoutToken(message));
    VistrelEventSenderImpl::AddVistrelEvent(message);
}

}  // namespace Vistrel
