// A mesh that is about to be drawn. For the painter's files only.
#pragma once

#include <vector>

#include "runtime/picture/MeshRenderer.h"
#include "runtime/picture/View.h"

struct MeshItem {
    // What the shader knows of each copy of a mesh.
    struct Instance {
        std::array<float, 12> rows;
        std::array<uint32_t, 8> named;
        std::array<float, 4> shape;
        Vec3 wind;
        std::array<uint8_t, 4> tint, flash;
    };

    const Mesh* mesh;
    uint32_t slot;
    Material::Shader shader;
    const Texture* picture;
    float depth;
    Instance instance;
    bool thins = false;  // shows in places what lies behind it
    float clear = -1;    // or all of it as one thing, so far
    // Of what thins: its triangles by how they show, first the whole ones, in a buffer of this frame.
    struct Sorted {
        uint32_t buffer;
        size_t offset;
        int whole, partly, clear;
    } sorted{};

    bool IsClear() const;  // shows what lies behind it

    // All that the view shows.
    static void Collect(const View& view, std::vector<MeshItem>& items);
    // One renderer's, if the view reaches it; those of an interface are only drawn with it.
    static void CollectSeen(const View& view, const MeshRenderer& renderer, std::vector<MeshItem>& items);
    static void CollectAll(const View& view, const MeshRenderer& renderer, std::vector<MeshItem>& items);
};
