// Pales while a ship lies under it.
#pragma once

#include "runtime/interface/CanvasGroup.h"

// For what only helps: a button that has to be found stays as it is.
class HUDGivesWay : public Component {
    DESCRIBED(HUDGivesWay)
public:
    static constexpr float ALPHA_OVER_SHIPS = 0.25f;
    static constexpr float FADE_DURATION = 0.2f;  // seconds

    void AfterEachFrame() override;

private:
    bool IsOverShip() const;

    Ref<CanvasGroup> _group;  // authored
};
