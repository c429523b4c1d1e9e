// Lets a ship's model sink and shrink out of sight, and come up again.
#pragma once

#include "runtime/core/Maths.h"
#include "runtime/core/Referable.h"

class Transform;

class DivingModel {
public:
    static constexpr float SPEED_DIVE = 8, DIST_DIVE = 4;  // metres
    static constexpr float SPEED_SCALE_ON_DIVE = 4;        // a second

    void SetUp(Transform& model);  // as it stands, it is at the surface
    void Update(bool dives);       // each frame
    void Submerge();               // at once

private:
    Ref<Transform> _model;
    Vec3 _posLocalModelStart;
};
