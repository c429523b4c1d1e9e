/*
 * Receives the streaming service's events and writes each, with its details, into one label in the
 * scene. A new event replaces the text of the last, so only the latest can be read.
 */
#include "debug/streaming/GameAppEventHandler.h"

#include "runtime/core/SceneObject.h"
#include "runtime/core/Text.h"
#include "runtime/interface/Label.h"

DESCRIBE(GameAppEventHandler, Component)

namespace {

// Looks the label up anew each time; an object named "event" with a Label must be in the scene.
void Show(const std::string& text) { SceneObject::FindByName("event")->Get<Label>()->SetText("event=" + text); }

// Shortens long ids but tells their full length: 16 characters stay whole, while 20 become the
// first 16 followed by "...(20)".
std::string Short(const std::string& id) {
    constexpr size_t Longest = 16;
    return id.size() <= Longest ? id : Format("{0}...({1})", id.substr(0, Longest), id.size());
}
std::string Describe(const Vistrel::VistrelSdk::VistrelProfile& profile) {
    if (!profile) return "null";
    const auto& [language, country, variant] = profile.locale;
    return ", locale=" + language + "-" + country + "-" + variant + ", loggingId=" + Short(profile.loggingId) +
           ", gamerProfileId=" + Short(profile.gamerProfileId) + " }";
}

}  // namespace

void GameAppEventHandler::OnVistrelUIVisible() { Show("OnVistrelUIVisible"); }
void GameAppEventHandler::OnVistrelUIHidden() { Show("OnVistrelUIHidden"); }
void GameAppEventHandler::OnUserStateChange(const Vistrel::VistrelSdk::VistrelSdkState& state) {
    Show("OnUserStateChange currentProfile = " + Describe(state.currentProfile) +
         ", previousProfile = " + Describe(state.previousProfile));
}
