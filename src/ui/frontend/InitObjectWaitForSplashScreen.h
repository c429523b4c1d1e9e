// Start-up jobs that wait for the title.
#pragma once

#include "engine/core/InitialisationObject.h"

// What the two have in common.
class InitObjectWaitForSplashScreen : public InitialisationObject {
public:
    bool _pWaitsForPlayer() const override { return true; }

protected:
    void startInitialising() override { _currentState = InitialisationState::INITIALISING; }
};

// Until the title has faded in.
class InitObjectWaitForSplashScreenAnim : public InitObjectWaitForSplashScreen {
    DESCRIBED(InitObjectWaitForSplashScreenAnim)
protected:
    void OnCreated() override;

private:
    void OnSequenceComplete();
};

// Until the player has tapped and the loading screen covers everything, or what comes behind it is there already.
class InitObjectWaitForSplashScreenAction : public InitObjectWaitForSplashScreen {
    DESCRIBED(InitObjectWaitForSplashScreenAction)
protected:
    void OnCreated() override;
    InitialisationState updateInitialisation() override;

private:
    void OnUserContinue();
    void OnLoadingScreenShown();

    bool _hasUserContinued = false;
};
