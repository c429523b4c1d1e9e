// The sun's picture of the scene: what it does not see lies in shadow. For the painter's files only.
#pragma once

#include "runtime/picture/MeshPainter.h"
#include "runtime/picture/ViewLight.h"

class ShadowPainter {
public:
    ShadowPainter();

    void Draw(gl::Stream& stream, MeshPainter& meshes);
    void Rehearse(MeshPainter& meshes, std::vector<MeshItem>& items);
    const ViewLight::Shadow& Shadow() const { return _shadow; }

private:
    void Collect(const View& view);

    GLuint _target = 0;
    ViewLight::Shadow _shadow;
    std::vector<MeshItem> _items;
};
