/*
 * Keeps one component across scenes that records the latest link the device reports.
 */
#include "platform/streaming/sdk/VistrelDeepLinkHandler.h"

#include "platform/streaming/sdk/VslLog.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/Device.h"

namespace Vistrel {

DESCRIBE(VistrelDeepLinkHandler, Component, State(deeplinkURL))

void VistrelDeepLinkHandler::OnCreation() {
    VslLog::Log("VistrelDeepLinkHandler awake");
    // A later copy removes its own object before it subscribes, so the first one stays the only
    // listener.
    if (Instance) return Destroy(Object());
    Instance = this;
    Device::OnOpenedWith.Add(this, &VistrelDeepLinkHandler::onDeepLinkActivated);
    // Catches a link that came before the subscription.
    if (!Device::OpenedWith().empty()) onDeepLinkActivated(Device::OpenedWith());
    Object().KeepAcrossScenes();
}

void VistrelDeepLinkHandler::onDeepLinkActivated(const std::string& url) {
    deeplinkURL = url;
    VslLog::Log("deeplinkURL = " + url);
}

}  // namespace Vistrel
