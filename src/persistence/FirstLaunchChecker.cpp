#include "persistence/FirstLaunchChecker.h"

#include "persistence/PlayerPrefsUtils.h"
#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"

namespace TovakEngine {

DESCRIBE(FirstLaunchChecker, Component, _altCheckPlayerPrefsKey)

bool FirstLaunchChecker::_pIsFirstLaunch() {
    if (!_instance)
        Log::Error("[FirstLaunchChecker] Missing singleton instance.  Please ensure placement in Main scene.");
    CheckSetFirstLaunchValue();
    return *_isFirstLaunch;
}

void FirstLaunchChecker::CheckSetFirstLaunchValue() {
    if (!_isFirstLaunch) SetFirstLaunchValue();
}

void FirstLaunchChecker::SetFirstLaunchValue() {
    constexpr const char* HasDoneFirstLaunch = "FLC_HDFL";
    const std::string otherKey = _instance ? _instance->_altCheckPlayerPrefsKey : "";
    _isFirstLaunch =
        !PlayerPrefsUtils::GetBool(HasDoneFirstLaunch) && (otherKey.empty() || !PlayerPrefsUtils::HasKey(otherKey));
    if (*_isFirstLaunch) PlayerPrefsUtils::SetBool(HasDoneFirstLaunch, true);
}

void FirstLaunchChecker::OnCreation() {
    if (_instance) {
        Log::Error("[FirstLaunchChecker] Instance already exists");
        return Destroy(this);
    }
    _instance = this;
    Object().KeepAcrossScenes();
    CheckSetFirstLaunchValue();
}

void FirstLaunchChecker::OnDestruction() {
    if (!(_instance == this)) return;
    _instance = nullptr;
    PlayerPrefsUtils::Save();
}

void FirstLaunchChecker::OnStartInitialising() {
    CheckSetFirstLaunchValue();
    _initState = InitialisationState::FINISHED;
}

}  // namespace TovakEngine
