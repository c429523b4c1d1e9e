// A floor that floats: it leans to where somebody stands, and goes down under him.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class TippingFloor : public Component {
    DESCRIBED(TippingFloor)
public:
    void OnCreation() override;
    void EachPhysicsStep() override;

private:
    // Authored.
    float _radius = 1.9f;                         // metres
    float _lean = 9, _mostLean = 16;              // degrees for each metre from the middle, and at most
    float _speed = 30;                            // degrees a second
    float _depth = 0.6f, _secondsToDepth = 2.5f;  // how far it goes down, and how long that takes

    Vec3 _place;
    Quat _rotation;
    Vec3 _leans;      // to that side, in degrees
    float _sunk = 0;  // metres
};
