// Puts shapes together into a mesh.
#pragma once

#include <memory>
#include <span>

#include "runtime/core/Maths.h"
#include "runtime/picture/Mesh.h"

class MeshMaker {
public:
    // What all shapes have in common.
    struct Style {
        Vec3 centre;
        Quat turn;
        Colour colour;
        std::string colourName;  // of the material, instead
        int slot = 0;
    };

    void Box(const Style& style, Vec3 size, Vec2 topScale = {1, 1});
    void Ball(const Style& style, Vec3 radii, int sides);
    // Roughness: by what share of the radius its corners stand in and out. With any it has edges, however many sides.
    void Tube(const Style& style, float lowerRadius, float upperRadius, float height, int sides, float roughness = 0);
    void Prism(const Style& style, float height, std::span<const Vec2> corners);  // x and z, either way round
    // The upper edge can be of another width and stand aside, both measured by the lower one.
    void Sheet(const Style& style, Vec2 size, int columns, int rows, float bulge, Vec2 top = {1, 0});
    // Flat, row by row from the style's centre on, by these steps; neighbours share their corners.
    void Grid(const Style& style, Vec3 right, Vec3 down, int columns, int rows);
    struct Joint {
        Vec3 place;
        float width;
    };
    // Round, bent through these places; smooth: without edges along it.
    void Limb(const Style& style, std::span<const Joint> joints, int sides, bool isSmooth = false);
    // Flat, and level across.
    void Road(const Style& style, std::span<const Joint> joints, float thickness);
    void Faces(const Style& style, std::span<const Vec3> points, std::span<const std::vector<int>> faces);

    // The shapes that follow are those made so far, with other numbers. False when a blend has other shapes.
    void BeginBlend(const std::string& name);
    bool EndBlends();
    // Which edge holds the cloth: "left", "right", "top" or "bottom".
    void HoldAt(const std::string& edge);
    bool IsEmpty() const { return _mesh->_vertices.empty(); }
    std::unique_ptr<Mesh> Finish();

private:
    void Begin(const Style& style);
    uint32_t Add(Vec3 position, Vec3 normal);
    void Face(std::span<const Vec3> corners);  // flat
    void Triangle(uint32_t a, uint32_t b, uint32_t c);
    void FindOutwards();

    std::unique_ptr<Mesh> _mesh = std::make_unique<Mesh>();
    std::vector<MeshVertex> _blendVertices;
    bool _isBlending = false, _areBlendsAlike = true;
    Style _style;
    uint8_t _named = 0;
};
