// Shows the way to the dock of the risen treasure island that is nearest to the player's ship. In his first battles, until he
// has won one, it says what to do there, once in each, when nobody is near.
#pragma once

#include "ui/hud/HUDPointer.h"

class HUDIslandPointer : public HUDPointer {
    DESCRIBED(HUDIslandPointer)
public:
    using HUDPointer::_pWorldPositionToPointAt;
    Vec3 _pWorldPositionToPointAt() const override;
    void AfterEachFrame() override;

private:
    static constexpr float CALM = 30;        // metres to the nearest foe
    static constexpr float CALM_FOR = 2.5f;  // seconds; by then its coming has been told

    static bool IsCalm();

    float _calmFor = 0;  // seconds
};
