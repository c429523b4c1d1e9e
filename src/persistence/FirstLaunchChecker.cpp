#include "persistence/FirstLaunchChecker.h"

#include "persistence/PlayerPrefsUtils.h"
#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"

namespace TovakEngine {

DESCRIBE(FirstLaunchChecker, Component, _altCheckPlayerPrefsKey)

bool FirstLaunchChecker::_pIsFirstLaunch() {
    if (!_pExists())
        Log::Error("[FirstLaunchChecker] Missing singleton instance.  Please ensure placement in Main scene.");
    CheckSetFirstLaunchValue();
    return *_isFirstLaunch;
}

void FirstLaunchChecker::CheckSetFirstLaunchValue() {
    if (!_isFirstLaunch) SetFirstLaunchValue();
}

void FirstLaunchChecker::SetFirstLaunchValue() {
    constexpr const char* HasDoneFirstLaunch = "FLC_HDFL";
    const std::string otherKey = _pExists() ? _pInstance()->_altCheckPlayerPrefsKey : "";
    _isFirstLaunch =
        !PlayerPrefsUtils::GetBool(HasDoneFirstLaunch) && (otherKey.empty() || !PlayerPrefsUtils::HasKey(otherKey));
    if (*_isFirstLaunch) PlayerPrefsUtils::SetBool(HasDoneFirstLaunch, true);
}

void FirstLaunchChecker::OnCreation() {
    Object().KeepAcrossScenes();
    CheckSetFirstLaunchValue();
}

void FirstLaunchChecker::OnDestruction() { PlayerPrefsUtils::Save(); }

void FirstLaunchChecker::OnStartInitialising() {
    CheckSetFirstLaunchValue();
    _initialisationState = InitialisationState::FINISHED;
}

}  // namespace TovakEngine
