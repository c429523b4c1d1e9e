// Shows whoever is in poisoned water the shortest way out of it.
#pragma once

#include <optional>

#include "ui/hud/HUDPointer.h"

class HUDEscapePointer : public HUDPointer {
    DESCRIBED(HUDEscapePointer)
public:
    static std::optional<Vec3>
    FindWayOut();  // for the player's ship; none: it isn't in any, can't sail, or would get into the storm

    void EachFrame() override;
};
