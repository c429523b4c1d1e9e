// Draws the sky and the sea, which have no meshes. For the painter's files only.
#pragma once

#include "runtime/picture/Gl.h"
#include "runtime/picture/View.h"

class WaterSurface;

class SeaPainter {
public:
    SeaPainter();

    void DrawSky(const View& view);  // behind everything that has been drawn
    // Over everything that has been drawn, whose depths it reads.
    void DrawSea(const View& view, gl::Target& target);
    void Rehearse(const View& view);

private:
    gl::Program _sky, _sea;
    GLuint _array = 0;
};
