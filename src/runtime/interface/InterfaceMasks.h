// What cuts elements off.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

// Both cut everything below, hits too: by the rectangle, or by the shape of the image on the same object.
class RectangleMask : public Component {
    DESCRIBED(RectangleMask)
public:
    Vec2 Softness() const { return _softness; }
    void SetSoftness(Vec2 softness) { _softness = softness; }

private:
    Vec2 _softness;
};
class PictureMask : public Component {
    DESCRIBED(PictureMask)
public:
    bool ShowsPicture() const { return _showsPicture; }

private:
    bool _showsPicture = true;
};
