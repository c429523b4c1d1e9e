// Not built yet: an island that rises from the sea with a treasure on it, and sinks again.
#pragma once

#include "runtime/core/Component.h"

class FreeSailTreasureIsland : public Component {
public:
    enum class eIslandState { HIDDEN = 0, RISING = 1, RISEN = 2, SINKING = 3 };

    eIslandState _pCurrentIslandState() const { return eIslandState::HIDDEN; }
    bool _pRevealCameraIsPlaying() const { return false; }
};
