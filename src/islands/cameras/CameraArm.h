// Holds the camera behind a pirate's head: nothing solid comes between the two.
#pragma once

#include "runtime/core/Maths.h"

class CameraArm {
public:
    // The view never begins within a rock or below the sea. The camera comes nearer as soon as a rock is in its way, and
    // goes back gently. Where there is little room behind him, it rises and looks down on him.
    Vec3 Hold(Vec3 head, Vec3 eye);
    void LetGo() { _length = 0; }

private:
    float Room(Vec3 head, Vec3 direction, float wanted) const;

    float _length = 0, _rise = 0;  // metres, none as it begins; degrees
    double _time = 0;
};
