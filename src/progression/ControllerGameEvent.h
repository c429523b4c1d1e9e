// Not built yet: this week's event.
#pragma once

#include "engine/core/ControllerBase.h"
#include "engine/core/InitialisationObject.h"
#include "progression/GlobalDefines.h"

struct EventData {
    eArena _arenaId = eArena::TROPICAL_SANDS;
};

class ControllerGameEvent : public ControllerBase<ControllerGameEvent, InitialisationObject> {
    DESCRIBED(ControllerGameEvent)
public:
    EventData _currentEventData;

protected:
    void startInitialising() override { _currentState = InitialisationState::FINISHED; }
};
