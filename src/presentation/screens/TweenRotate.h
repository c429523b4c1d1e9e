#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

// Turns an object about its own axes at a steady pace.
class TweenRotate : public Component {
    DESCRIBED(TweenRotate)
public:
    void EachPhysicsStep() override;

private:
    float _speed = 0;   // authored
    Vec3 _rotationVec;  // authored: degrees a second at speed 1
};
