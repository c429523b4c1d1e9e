// Tells all shaders of the view that is drawn, and of its light. For the painter's files only.
#pragma once

#include "runtime/picture/Gl.h"
#include "runtime/picture/View.h"

class Light;

class ViewLight {
public:
    struct Shadow {
        bool isThere = false;
        Mat4 matrix;  // from the world into the shadow's picture
        GLuint map = 0;
    };

    // The strongest sun that shines for this camera; none in the dark.
    static const Light* SunOf(const Camera& camera);
    static void Use(gl::Stream& stream, const View& view, const Shadow& shadow);
};
