// Shows a scene's first screen.
#pragma once

#include "engine/core/InitialisationObject.h"
#include "engine/core/ScreenFlowRequests.h"

// DisableAll and ReenableAll keep these jobs from showing anything.
class ScreenFlowInit : public InitialisationObject, public ScreenFlowRequests {
    DESCRIBED(ScreenFlowInit)
protected:
    void startInitialising() override;
    virtual std::string FirstScreen() const { return _screenName; }

private:
    std::string _screenName;
    bool _doClearHistory = false;
};
