// Draws the sky and the sea, which have no meshes. For the painter's files only.
#pragma once

#include "runtime/picture/Gl.h"
#include "runtime/picture/View.h"

class WaterSurface;

class SeaPainter {
public:
    SeaPainter();

    void DrawSky(const View& view);  // behind everything that has been drawn
    bool ShowsSea(const View& view) const;
    void DrawSea(const View& view);  // over everything that has been drawn, whose depths it reads
    void Rehearse(const View& view);

private:
    gl::Program _sky, _sea, _seaInTurningWind;
    GLuint _array = 0;
};
