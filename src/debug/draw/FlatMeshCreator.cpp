/*
 * Builds a flat grid of white quads around zero and reports through resOut how many there are each
 * way.
 */
#include "debug/draw/FlatMeshCreator.h"

#include <cmath>

#include "runtime/picture/MeshMaker.h"

std::unique_ptr<Mesh> FlatMeshCreator::CreateMesh(const MeshParameters& meshParams, Resolution& resOut) {
    const Vec2 size = meshParams._meshSize, quad = meshParams._quadSize;
    const Vec3 x = meshParams._xAxis, y = meshParams._yAxis;
    // Rounded up, so the sheet is always covered: 1 wide with quads of 0.3 takes 4, which reach to
    // 1.2.
    resOut = {int(std::ceil(size.x / quad.x)), int(std::ceil(size.y / quad.y))};
    MeshMaker maker;
    const MeshMaker::Style white{y * (size.y / 2) - x * (size.x / 2), Quat(), {1, 1, 1}, "", 0};
    maker.Grid(white, x * quad.x, -y * quad.y, resOut.across, resOut.down);
    return maker.Finish();
}
