// Rocks a ship on the swell, lets it heel in its turns, and shakes it when it is hit.
#pragma once

#include "presentation/screens/TweenRotateAndWobble.h"

// On the ship's model, which lies below the ship itself.
class Wobbler : public TweenRotateAndWobble {
    DESCRIBED(Wobbler)
public:
    void LeanAwayFrom(Vec3 blow, float degrees = 7);  // a place in the world
    void DotDamageVibrate();

    void EachFrame() override;

private:
    void Heel();

    float _headedFor = 0, _heel = 0;  // degrees
};
