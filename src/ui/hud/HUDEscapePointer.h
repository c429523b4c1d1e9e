// Shows whoever is in poisoned water the shortest way out of it.
#pragma once

#include <optional>

#include "ui/hud/HUDPointer.h"

class HUDEscapePointer : public HUDPointer {
    DESCRIBED(HUDEscapePointer)
public:
    // For the player's ship. None: it isn't in any, can't sail, or would get into the storm.
    static std::optional<Vec3> FindWayOut();

    void OnActivation() override;
    void EachFrame() override;

private:
    float _shownFor = 0;  // seconds
};
