/*
 * Tests the stretch between a point and the end of its way against a mesh: first the box, then
 * triangle by triangle until the caller accepts one.
 */
#include "runtime/picture/LineOfSight.h"

#include "runtime/picture/Mesh.h"

bool LineOfSight::Meets(const Box& box, Vec3 from, Vec3 way) {
    float begin = 0, end = 1;
    for (float Vec3::*axis : {&Vec3::x, &Vec3::y, &Vec3::z}) {
        // A way along x from 0 to 10 is in a box from 4 to 6 between shares 0.4 and 0.6. The tiny
        // step avoids dividing by zero.
        const float step = std::abs(way.*axis) > 1e-6f ? way.*axis : 1e-6f, middle = box.centre.*axis - from.*axis;
        const float a = (middle - box.halfSizes.*axis) / step, b = (middle + box.halfSizes.*axis) / step;
        begin = std::max(begin, std::min(a, b)), end = std::min(end, std::max(a, b));
    }
    return begin <= end;
}

bool LineOfSight::Find(const Mesh& mesh, Vec3 from, Vec3 way, const IsIt& isIt) {
    if (!Meets(mesh.Bounds(), from, way)) return false;
    const auto& points = mesh.Vertices();
    for (const auto& slot : mesh.Slots())
        for (size_t i = 0; i + 2 < slot.size(); i += 3) {
            const Vec3 a = points[slot[i]].position, one = points[slot[i + 1]].position - a,
                       other = points[slot[i + 2]].position - a, across = Cross(way, other);
            const float size = Dot(one, across);
            // Edge-on or without area: there is nothing to divide by.
            if (std::abs(size) < 1e-9f) continue;
            const Vec3 to = from - a, turned = Cross(to, one);
            const float u = Dot(to, across) / size, v = Dot(way, turned) / size, t = Dot(other, turned) / size;
            const bool isMet = u >= 0 && v >= 0 && u + v <= 1 && t > 0 && t < 1;
            // Hits come in the mesh's order, not the nearest first.
            if (isMet && isIt(t, Dot(Cross(one, other), way) < 0)) return true;
        }
    return false;
}
