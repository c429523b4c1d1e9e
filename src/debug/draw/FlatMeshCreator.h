// A flat sheet of equal squares, to try shaders and waves on.
#pragma once

#include "runtime/picture/Mesh.h"

namespace FlatMeshCreator {

struct MeshParameters {
    Vec2 _meshSize{1, 1}, _quadSize{1, 1};  // a quad at the edge may reach beyond the sheet
    Vec3 _xAxis = Vec3::Right(), _yAxis = Vec3::Up();
};
struct Resolution {
    int across = 0, down = 0;  // quads
};

// Its middle is at zero.
std::unique_ptr<Mesh> CreateMesh(const MeshParameters& meshParams, Resolution& resOut);

}  // namespace FlatMeshCreator
