// This week's event.
#pragma once

#include "progression/GlobalDefines.h"
#include "runtime/core/Referable.h"

struct EventData {
    eArena _arenaId = eArena::TROPICAL_SANDS;
};

class ControllerGameEvent : public Referable {
public:
    static inline Ref<ControllerGameEvent> _instance;

    EventData _currentEventData;
};
