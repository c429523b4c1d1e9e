// What holds for the whole program, set at start-up.
#pragma once

#include <optional>
#include <string>

#include "engine/core/InitialisationObject.h"

// A start-up job: rates of the connection, and a screen that never sleeps.
class ProjectSettings : public InitialisationObject {
    DESCRIBED(ProjectSettings)
protected:
    void startInitialising() override;
};

// Sets when the screen goes dark, at its creation.
class SetScreenSleepTimeout : public Component {
    DESCRIBED(SetScreenSleepTimeout)
public:
    enum class ESleepTimeout { NEVER_SLEEP = -1, SYSTEM_SETTING = -2 };  // any other value: seconds
    void OnCreation() override;

private:
    ESleepTimeout _sleepTimeout = ESleepTimeout::SYSTEM_SETTING;
};
DESCRIBE_ENUM(SetScreenSleepTimeout::ESleepTimeout, NEVER_SLEEP, SYSTEM_SETTING)

// What the program was started with; nothing on this platform.
class BootParams {
public:
    static std::optional<std::string> GetBootParam(const std::string& /*key*/, bool /*doValidate*/ = false) {
        return std::nullopt;
    }
    // An address as it is, any other path within the application's data.
    static std::string ValidateURL(const std::string& url);
};

// Would read them from the page of a web build.
class WebGLBootParams : public InitialisationObject {
    DESCRIBED(WebGLBootParams)
protected:
    void OnCreated() override;
    void startInitialising() override { _currentState = InitialisationState::FINISHED; }

private:
    std::string _editorBootParams = "lang=EN";
};
