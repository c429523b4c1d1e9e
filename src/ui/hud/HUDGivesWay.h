// Pales while a ship lies under it.
#pragma once

#include "runtime/interface/CanvasGroup.h"

// Round things. A button stays clear enough to be found at once.
class HUDGivesWay : public Component {
    DESCRIBED(HUDGivesWay)
public:
    static constexpr float FADE_DURATION = 0.2f;  // seconds

    void AfterEachFrame() override;

private:
    bool IsOverShip() const;

    // Authored.
    Ref<CanvasGroup> _group;
    float _alphaOverShips = 0.25f;
};
