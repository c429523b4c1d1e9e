// Draws meshes, all copies of one at once. For the painter's files only.
#pragma once

#include <span>

#include "runtime/picture/Gl.h"
#include "runtime/picture/MeshItem.h"

class MeshPainter {
public:
    explicit MeshPainter(gl::Stream& stream);

    void DrawSolid(std::vector<MeshItem>& items);         // in any order
    void DrawClear(std::span<const MeshItem> farToNear);  // in this one
    void DrawShadows(std::vector<MeshItem>& items);
    // What thins out: first all of it that hides what is behind, then the rest over all else, of which one sees the nearest.
    void DrawWhole(std::vector<MeshItem>& items);
    void DrawThinned(std::vector<MeshItem>& items);
    void DrawOutline(const View& view, std::vector<MeshItem>& items, Colour colour, float width,
                     bool showsThrough = false);

    int Calls() const { return _calls; }  // until now

private:
    void Draw(std::span<const MeshItem> items, const gl::State& state, bool isThin = false);
    void DrawDepths(const gl::Program& program, std::span<const MeshItem> items, Vec2 back = {});
    void DrawRuns(const gl::Program& program, std::span<const MeshItem> items);
    const gl::Program& ProgramOf(Material::Shader shader, bool isThin) const;

    gl::Stream& _stream;
    gl::Program _lit, _ground, _unlit, _thin, _thinGround, _thinUnlit, _whole, _card, _slime, _flow, _silhouette,
        _shadow;
    std::vector<MeshItem::Instance> _instances;
    int _calls = 0;
};
