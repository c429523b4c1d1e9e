// Leads on as the title does, from a scene that begins without one.
#pragma once

#include "engine/core/InitialisationProxy.h"

// A start-up job, by an InitialisationProxy beside it.
class TitleSceneLoader : public Component, public InitialisationProxy::ITarget {
    DESCRIBED(TitleSceneLoader)
public:
    void OnStartInitialising() override;
    InitialisationState OnUpdateInitialising() override { return _initialisationState; }
};
