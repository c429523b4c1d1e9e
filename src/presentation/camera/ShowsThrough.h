// Looks as if it lay where it was made, but nothing that is lower than a height hides it: it is smaller and nearer to the
// camera.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class ShowsThrough : public Component {
    DESCRIBED(ShowsThrough)
public:
    void OnCreation() override;
    void AfterEachFrame() override;

private:
    float _height = 7;  // authored, metres
    Vec3 _place, _scale;
};
