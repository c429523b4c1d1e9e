// Whether the game runs for the first time on this device.
#pragma once

#include <optional>

#include "engine/core/ControllerBase.h"
#include "engine/core/InitialisationProxy.h"

namespace TovakEngine {

// Stands in the main scene. Decided once in each run.
class FirstLaunchChecker : public ControllerBase<FirstLaunchChecker>, public InitialisationProxy::ITarget {
    DESCRIBED(FirstLaunchChecker)
public:
    static bool _pIsFirstLaunch();
    static void CheckSetFirstLaunchValue();
    static void SetFirstLaunchValue();

    void OnCreation() override;
    void OnDestruction() override;
    void OnStartInitialising() override;
    InitialisationState OnUpdateInitialising() override { return _initialisationState; }

protected:
    bool TakesPlaceOf(FirstLaunchChecker& /*first*/) override {
        return GiveWay("[FirstLaunchChecker] Instance already exists");
    }

private:
    std::string _altCheckPlayerPrefsKey;  // authored: a preference that only an earlier run can have left

    static inline std::optional<bool> _isFirstLaunch;
};

}  // namespace TovakEngine
