// Leads on as the title does, from a scene that begins without one.
#pragma once

#include "engine/core/InitialisationProxy.h"

// A start-up job, by an InitialisationProxy beside it.
class TitleSceneLoader : public Component, public InitialisationProxy::ITarget {
    DESCRIBED(TitleSceneLoader)
public:
    InitialisationState _pInitialisationState() const override { return _state; }
    void _pInitialisationState(InitialisationState state) override { _state = state; }
    void OnStartInitialising() override;
    InitialisationState OnUpdateInitialising() override { return _state; }

private:
    InitialisationState _state = InitialisationState::WAITING_TO_START;
};
