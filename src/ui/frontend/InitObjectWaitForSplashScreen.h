// Start-up jobs that wait for the title.
#pragma once

#include "engine/core/InitialisationObject.h"

// Until the title has faded in.
class InitObjectWaitForSplashScreenAnim : public InitialisationObject {
    DESCRIBED(InitObjectWaitForSplashScreenAnim)
public:
    bool _pWaitsForPlayer() const override { return true; }

protected:
    void OnCreated() override;
    void startInitialising() override { _currentState = InitialisationState::INITIALISING; }

private:
    void OnSequenceComplete();
};

// Until the player has tapped and the loading screen covers everything.
class InitObjectWaitForSplashScreenAction : public InitialisationObject {
    DESCRIBED(InitObjectWaitForSplashScreenAction)
public:
    bool _pWaitsForPlayer() const override { return true; }

protected:
    void OnCreated() override;
    void startInitialising() override { _currentState = InitialisationState::INITIALISING; }

private:
    void OnUserContinue();
    void OnLoadingScreenShown();
};
