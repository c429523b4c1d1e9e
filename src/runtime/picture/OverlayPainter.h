// Draws what lies over the finished picture. For the painter's files only.
#pragma once

#include "runtime/picture/Gl.h"
#include "runtime/picture/Overlay.h"

class OverlayPainter {
public:
    OverlayPainter();
    ~OverlayPainter();

    void Draw(const Overlay& overlay, gl::Stream& stream, gl::Target& target);

private:
    gl::Program _program;
    GLuint _array = 0;
};
