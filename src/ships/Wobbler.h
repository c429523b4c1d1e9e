// Rocks a ship on the swell, lets it heel in its turns, and shakes it when it is hit.
#pragma once

#include "presentation/screens/TweenRotateAndWobble.h"

// On the ship's model, which lies below the ship itself.
class Wobbler : public TweenRotateAndWobble {
    DESCRIBED(Wobbler)
public:
    void LeanAwayFrom(Vec3 blow, float degrees = 7);  // a place in the world; it is pushed that way, too
    void Squash(float share);                         // down and broad, and up again: of its guns, or when it is hit
    void DotDamageVibrate();

    void OnCreation() override;
    void EachFrame() override;
    bool IsForTheEye() const override { return true; }
    void OnDeactivation() override;

private:
    void Heel();
    void Spring();

    float _headedFor = 0, _heel = 0;  // degrees
    float _push = 0;                  // metres to the right
    float _squash = 0, _squashedFor = 0;
    Vec3 _scale;
};
