// What a mesh puts in one's way. The way is as the mesh sees it, and ends where it leads to.
#pragma once

#include <functional>

#include "runtime/core/Maths.h"

class Mesh;

namespace LineOfSight {
bool Meets(const Box& box, Vec3 from, Vec3 way);
// Whether one of the triangles on it, at a share of it, is what one looks for.
using IsIt = std::function<bool(float share, bool isFront)>;
bool Find(const Mesh& mesh, Vec3 from, Vec3 way, const IsIt& isIt);
}  // namespace LineOfSight
