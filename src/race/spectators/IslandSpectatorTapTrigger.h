// Finds what those who watch the race have tapped.
#pragma once

#include "runtime/core/Component.h"

struct PointerData;

class IslandSpectatorTapTrigger : public Component {
    DESCRIBED(IslandSpectatorTapTrigger)
public:
    void OnTap(const PointerData& pointer);

private:
    float _rayDistance = 1000;  // authored: metres
};
