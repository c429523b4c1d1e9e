// Triangles with colours, made from models in text.
#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "runtime/core/Resources.h"
#include "runtime/picture/Texture.h"

struct MeshVertex {
    Vec3 position;
    std::array<int8_t, 4> normal{};   // the fourth: how much light shines through
    std::array<int8_t, 4> outward{};  // the same for all vertices at one place: outlines go this way
    std::array<uint8_t, 4> colour{255, 255, 255, 255};
    uint8_t named = 0;  // 0, or 1 + the place among the mesh's named colours
    uint8_t loose = 0;  // 0 where cloth is held, 255 at its free edge
    std::array<uint8_t, 2> unused{};
    std::array<Vec3, 2> blends{};  // where else the position can go
};

class Mesh : public Resource {
public:
    static constexpr size_t MostNames = 8;

    const std::vector<MeshVertex>& Vertices() const { return _vertices; }
    // Three for each triangle, anticlockwise seen from outside; a list for each material slot.
    const std::vector<std::vector<uint32_t>>& Slots() const { return _slots; }
    const std::vector<std::string>& NamedColours() const { return _namedColours; }
    const std::vector<std::string>& Blends() const { return _blends; }
    const Box& Bounds() const { return _bounds; }  // blends included
    size_t MemoryBytes() const override;

    mutable std::unique_ptr<Texture::Drawn> drawn;  // what drawing keeps for it

private:
    friend class MeshMaker;

    std::vector<MeshVertex> _vertices;
    std::vector<std::vector<uint32_t>> _slots;
    std::vector<std::string> _namedColours, _blends;
    Box _bounds;
};
