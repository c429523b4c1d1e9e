// What a camera sees from where it is now. For the painter's files only.
#pragma once

#include <algorithm>
#include <array>

#include "runtime/picture/Camera.h"
#include "runtime/picture/Screen.h"
#include "runtime/picture/ThinsOut.h"

struct View {
    const Camera& camera;
    ScreenSize size;            // in pixels of what is drawn into
    Mat4 view, viewProjection;  // into its space, and on to the screen
    Vec3 eye;
    std::array<Plane, 6> planes;
    // What stands nearer than this, and higher than the feet of whom the camera keeps in sight, thins out. 0: nothing.
    float thinsWithin = 0, feet = 0;
    std::array<Vec4, ThinsOut::MostOpenings> openings{};

    bool Shows(int layer) const { return camera.Layers() >> (layer & 31) & 1; }
    bool Reaches(Vec3 centre, float radius) const {
        return std::all_of(planes.begin(), planes.end(),
                           [&](const Plane& plane) { return plane.DistanceTo(centre) > -radius; });
    }
};
