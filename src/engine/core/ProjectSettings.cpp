/*
 * Applies start-up settings through the runtime's global setters, and turns a start parameter into
 * an address that can be loaded.
 */
#include "engine/core/ProjectSettings.h"

#include "runtime/core/SceneObject.h"
#include "runtime/files/Files.h"
#include "runtime/http/Http.h"
#include "runtime/picture/Screen.h"
#include "runtime/rooms/Rooms.h"

DESCRIBE(ProjectSettings, InitialisationObject)
DESCRIBE(SetScreenSleepTimeout, Component, _sleepTimeout)
DESCRIBE(WebGLBootParams, InitialisationObject, _editorBootParams)

void ProjectSettings::startInitialising() {
    Rooms::SetSendRate(60);
    Rooms::SetObservedRate(2);
    // The same value as ESleepTimeout::NEVER_SLEEP; a SetScreenSleepTimeout created later sets it
    // anew.
    Screen::SetSleepTimeout(-1);
    // Nothing here waits, so the job is finished within this one call.
    _currentState = InitialisationState::FINISHED;
}

void SetScreenSleepTimeout::OnCreation() { Screen::SetSleepTimeout(int(_sleepTimeout)); }

void WebGLBootParams::OnCreated() {
    InitialisationObject::OnCreated();
    Object().KeepAcrossScenes();
}

std::string BootParams::ValidateURL(const std::string& url) {
    // The result stays unescaped: "a%20b" ends in "/a b" below the data folder.
    const std::string plain = Http::Unescape(url);
    return plain.starts_with("http") ? plain : "file:///" + Files::Data().string() + "/" + plain;
}
