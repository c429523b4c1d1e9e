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
    // Two openings are enough most of the time, and take half as long as all.
    static constexpr size_t FewOpenings = 2;
    void DrawWhole(const View& view, std::vector<MeshItem>& items, bool hasFewOpenings);
    void DrawThinned(std::vector<MeshItem>& items, bool hasFewOpenings);
    void DrawOutline(const View& view, std::vector<MeshItem>& items, Colour colour, float width,
                     bool showsThrough = false);
    // Lines upon what hides things: first that is marked where it is seen.
    void MarkSeen(std::vector<MeshItem>& items);
    void DrawOutlineOnMarks(const View& view, std::vector<MeshItem>& items, Colour colour, float width);

    int Calls() const { return _calls; }  // until now

private:
    enum class Triangles { ALL, WHOLE, PARTLY, OPEN };  // OPEN: those that show partly or are clear
    void SortTriangles(const View& view, MeshItem& item);
    void Draw(std::span<const MeshItem> items, const gl::State& state, Triangles which = Triangles::ALL,
              bool hasFewOpenings = false);
    void DrawDepths(const gl::Program& program, std::span<const MeshItem> items, Vec2 back = {},
                    Triangles which = Triangles::ALL);
    void Mark(std::vector<MeshItem>& items, gl::State::Depth depth);
    void DrawWider(const View& view, std::span<const MeshItem> items, Colour colour, float width);
    void DrawRuns(const gl::Program& program, std::span<const MeshItem> items, Triangles which = Triangles::ALL);
    struct Thin {
        explicit Thin(const std::string& openings);
        gl::Program lit, ground, unlit, whole;
    };
    const gl::Program& ProgramOf(Material::Shader shader, const Thin* thin) const;

    gl::Stream& _stream;
    gl::Program _lit, _ground, _unlit, _card, _slime, _flow, _silhouette, _shadow;
    Thin _few, _many;
    std::vector<MeshItem::Instance> _instances;
    int _calls = 0;
};
