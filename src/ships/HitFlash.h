// Lights up a hull for a moment when it is hit, in a colour of the hit. Between hits it has the tint of whatever holds it.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class HitFlash : public Component {
    DESCRIBED(HitFlash)
public:
    void Strike(float light, Colour colour);  // 0 to 1
    void Tint(bool on, Colour tint = {});     // its alpha says how much of it

    void EachFrame() override;
    bool IsForTheEye() const override { return true; }
    void OnDeactivation() override;

private:
    void Show(float light);

    float _duration = 0.15f;  // authored: seconds until the brightest is over

    float _light = 0;
    Colour _colour;
    bool _isTinted = false;
    float _tintShown = 0;  // 0 to 1, it comes and goes slowly
    Colour _tint;
};
