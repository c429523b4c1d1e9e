// Meshes without scene objects, for the frame under way only.
#pragma once

#include <vector>

#include "runtime/picture/Camera.h"
#include "runtime/picture/Material.h"
#include "runtime/picture/Mesh.h"

class Drawing {
public:
    struct Submitted {
        Ref<Mesh> mesh;
        size_t slot;
        Ref<Material> material;
        Mat4 matrix;
        int layer;
        Ref<Camera> camera;  // none: all
        bool isForAll;
    };
    static void Submit(const Ref<Mesh>& mesh, size_t slot, const Ref<Material>& material, const Mat4& matrix, int layer,
                       const Ref<Camera>& camera = nullptr);
    static std::vector<Submitted>& OfFrame();
};
