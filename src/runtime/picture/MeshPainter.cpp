/*
 * Draws MeshItems with OpenGL. A mesh goes onto the card when it is first needed and stays there
 * through its drawn field; the instances are written into the stream at every pass, and DrawRuns,
 * where the passes end, draws neighbours that look alike in one call. The order of the items
 * therefore decides how many calls there are, which is why passes such as DrawSolid sort them
 * first. DrawWhole sorts the triangles of its items into parts that DrawThinned reads too, so it
 * has to come first, with the same items and in the same frame.
 */
#include "runtime/picture/MeshPainter.h"

#include <cstddef>

#include "runtime/picture/SeaPattern.h"
#include "runtime/picture/ThinsOut.h"

namespace {

struct MeshOnCard : Texture::Drawn {
    explicit MeshOnCard(const Mesh& mesh);
    ~MeshOnCard() override {
        if (!gl::hasContext || !IsUsable()) return;
        glDeleteBuffers(2, buffers);
        glDeleteVertexArrays(1, &array);
    }
    GLuint buffers[2] = {}, array = 0;
    std::vector<std::pair<size_t, int>> slots;  // offset and count of the indices

    struct Ball {
        Vec3 centre;
        float radius;
    };
    // About each triangle.
    const std::vector<Ball>& BallsOf(const Mesh& mesh, size_t slot);

private:
    std::vector<std::vector<Ball>> _balls;
};

const std::vector<MeshOnCard::Ball>& MeshOnCard::BallsOf(const Mesh& mesh, size_t slot) {
    _balls.resize(mesh.Slots().size());
    const auto& corners = mesh.Slots()[slot];
    // Goes on after the balls there are, so a second call adds nothing: 12 indices gave 4 balls,
    // and it starts at 12.
    for (size_t i = _balls[slot].size() * 3; i + 2 < corners.size(); i += 3) {
        const auto at = [&](size_t corner) { return mesh.Vertices()[corners[i + corner]].position; };
        const Vec3 centre = (at(0) + at(1) + at(2)) / 3;
        _balls[slot].push_back(
            {centre, std::max({Distance(centre, at(0)), Distance(centre, at(1)), Distance(centre, at(2))})});
    }
    return _balls[slot];
}

MeshOnCard::MeshOnCard(const Mesh& mesh) {
    glGenVertexArrays(1, &array);
    glBindVertexArray(array);
    glGenBuffers(2, buffers);
    glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(mesh.Vertices().size() * sizeof(MeshVertex)), mesh.Vertices().data(),
                 GL_STATIC_DRAW);
    std::vector<uint32_t> indices;
    for (const auto& slot : mesh.Slots()) {
        // All slots share one buffer, one after another: with 6 and 3 indices they are at byte 0
        // and byte 24.
        slots.emplace_back(indices.size() * sizeof(uint32_t), int(slot.size()));
        indices.insert(indices.end(), slot.begin(), slot.end());
    }
    // The vertex array remembers this binding, so it must be bound by now.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, buffers[1]);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * sizeof(uint32_t)), indices.data(),
                 GL_STATIC_DRAW);
    const auto attribute = [](GLuint index, int count, GLenum type, bool isNormalised, size_t offset) {
        glEnableVertexAttribArray(index);
        glVertexAttribPointer(index, count, type, isNormalised, sizeof(MeshVertex),
                              reinterpret_cast<const void*>(offset));
    };
    attribute(0, 3, GL_FLOAT, false, offsetof(MeshVertex, position));
    attribute(1, 4, GL_BYTE, true, offsetof(MeshVertex, normal));
    attribute(2, 4, GL_BYTE, true, offsetof(MeshVertex, outward));
    attribute(3, 4, GL_UNSIGNED_BYTE, true, offsetof(MeshVertex, colour));
    glEnableVertexAttribArray(4);
    // Named, loose and the two unused bytes arrive as whole numbers, not as shares of 1.
    glVertexAttribIPointer(4, 4, GL_UNSIGNED_BYTE, sizeof(MeshVertex),
                           reinterpret_cast<const void*>(offsetof(MeshVertex, named)));
    attribute(5, 3, GL_FLOAT, false, offsetof(MeshVertex, blends));
    attribute(6, 3, GL_FLOAT, false, offsetof(MeshVertex, blends) + sizeof(Vec3));
    // One step for each instance, not for each vertex. Where they are read from is set before each
    // draw by ReadInstancesAt, as it differs from run to run.
    for (GLuint index = 7; index <= 15; ++index) {
        glEnableVertexAttribArray(index);
        glVertexAttribDivisor(index, 1);
    }
}

MeshOnCard& OnCard(const Mesh& mesh) {
    // Made at the first use, and again when it is no longer usable. The cast below holds as long
    // as nothing but this function fills the field. Making one binds its array, so callers bind
    // what they need afterwards.
    if (!mesh.drawn || !mesh.drawn->IsUsable()) mesh.drawn = std::make_unique<MeshOnCard>(mesh);
    return static_cast<MeshOnCard&>(*mesh.drawn);
}

// The bound array reads its instances from there in the bound buffer.
void ReadInstancesAt(size_t base) {
    using Instance = MeshItem::Instance;
    const auto at = [&](size_t offset) { return reinterpret_cast<const void*>(base + offset); };
    const auto attribute = [&](GLuint index, int count, GLenum type, size_t offset) {
        glVertexAttribPointer(index, count, type, type != GL_FLOAT, sizeof(Instance), at(offset));
    };
    for (GLuint row = 0; row < 3; ++row) attribute(7 + row, 4, GL_FLOAT, offsetof(Instance, rows) + row * 16);
    for (GLuint half = 0; half < 2; ++half)
        glVertexAttribIPointer(10 + half, 4, GL_UNSIGNED_INT, sizeof(Instance),
                               at(offsetof(Instance, named) + half * 16));
    attribute(12, 4, GL_FLOAT, offsetof(Instance, shape));
    attribute(13, 3, GL_FLOAT, offsetof(Instance, wind));
    attribute(14, 4, GL_UNSIGNED_BYTE, offsetof(Instance, tint));
    attribute(15, 4, GL_UNSIGNED_BYTE, offsetof(Instance, flash));
}

void SortByLooks(std::vector<MeshItem>& items) {
    std::sort(items.begin(), items.end(), [](const MeshItem& a, const MeshItem& b) {
        // The shader comes first, as Draw changes the program with it; then what a run must share.
        // The order of the pointers means nothing, it only brings equals together.
        return std::tie(a.shader, a.picture, a.mesh, a.slot, a.depth) <
               std::tie(b.shader, b.picture, b.mesh, b.slot, b.depth);
    });
}

}  // namespace

MeshPainter::MeshPainter(gl::Stream& stream)
    : _stream(stream),
      _lit("model.vert", "lit.frag", true),
      _ground("model.vert", "lit.frag", true, "GROUND"),
      _unlit("model.vert", "unlit.frag"),
      _card("model.vert", "card.frag"),
      _slime("model.vert", "slime.frag", true),
      _flow("model.vert", "flow.frag", true),
      _silhouette("model.vert", "tint.frag"),
      _shadow("model.vert", "shadow.frag"),
      _few("FEW"),
      _many("") {}

// The same sources each time, told apart by these words; the space at their end keeps them from
// running into what openings adds.
MeshPainter::Thin::Thin(const std::string& openings)
    : lit("model.vert", "thin.frag", true, "SEEN_THROUGH " + openings),
      ground("model.vert", "thin.frag", true, "SEEN_THROUGH GROUND " + openings),
      unlit("model.vert", "thin.frag", false, "UNLIT " + openings),
      whole("model.vert", "thin.frag", false, "WHOLE " + openings) {}

const gl::Program& MeshPainter::ProgramOf(Material::Shader shader, const Thin* thin) const {
    switch (shader) {
        case Material::Shader::model: return thin ? thin->lit : _lit;
        case Material::Shader::ground: return thin ? thin->ground : _ground;
        case Material::Shader::card: return _card;
        case Material::Shader::slime: return _slime;
        case Material::Shader::flow: return _flow;
        default: return thin ? thin->unlit : _unlit;
    }
}

void MeshPainter::DrawSolid(std::vector<MeshItem>& items) {
    SortByLooks(items);
    Draw(items, {});
}

void MeshPainter::DrawClear(std::span<const MeshItem> farToNear) {
    // Not sorted: blending needs far before near. Without writing depths a clear thing hides none
    // of those drawn after it.
    gl::State state;
    state.writesDepth = false;
    state.blends = true;
    Draw(farToNear, state);
}

void MeshPainter::Draw(std::span<const MeshItem> items, const gl::State& state, Triangles which, bool hasFewOpenings) {
    for (auto first = items.begin(), next = first; first != items.end(); first = next) {
        next = std::find_if(first, items.end(), [&](const MeshItem& item) { return item.shader != first->shader; });
        state.Use();
        // Only open triangles take the thin programs: the whole ones show everywhere, and for the
        // partly shown ones the depths drawn before decide.
        const gl::Program& program = ProgramOf(first->shader, which != Triangles::OPEN ? nullptr
                                                              : hasFewOpenings         ? &_few
                                                                                       : &_many);
        program.Use();
        program.Set("outline", Vec2());
        if (first->shader == Material::Shader::ground) gl::BindTo(gl::ripples, gl::PictureOf(SeaPattern::Picture()));
        DrawRuns(program, {first, next}, which);
    }
}

void MeshPainter::DrawDepths(const gl::Program& program, std::span<const MeshItem> items, Vec2 back, Triangles which) {
    gl::State state;
    state.writesColour = false;
    state.back = back;
    state.Use();
    program.Use();
    program.Set("outline", Vec2());
    DrawRuns(program, items, which);
}

// Most triangles are whole or clear, and only the rest has to be asked at each pixel.
void MeshPainter::SortTriangles(const View& view, MeshItem& item) {
    using enum ThinsOut::Shown;
    constexpr float Sways = 0.5f;  // metres
    const auto& rows = item.instance.rows;
    const auto toWorld = [&](Vec3 p, float place) {
        const auto row = [&](size_t i) {
            // place is 1 for a point and 0 for a direction, which the shift must not move.
            return rows[i] * p.x + rows[i + 1] * p.y + rows[i + 2] * p.z + rows[i + 3] * place;
        };
        return Vec3{row(0), row(4), row(8)};
    };
    const float scale = std::sqrt(std::max({toWorld(Vec3::Right(), 0).LengthSqr(), toWorld(Vec3::Up(), 0).LengthSqr(),
                                            toWorld(Vec3::Forward(), 0).LengthSqr()}));
    // The balls are made from unblended positions, and the openings aren't all that counts when
    // the view also thins what is near. In both cases nothing is known beforehand, and the
    // triangles have to be asked at their pixels.
    const bool isKnown = view.thinsWithin <= 0 && item.instance.shape[1] == 0 && item.instance.shape[2] == 0;
    const auto& corners = item.mesh->Slots()[item.slot];
    const auto& balls = OnCard(*item.mesh).BallsOf(*item.mesh, item.slot);
    std::array<std::vector<uint32_t>, 3> sorted;
    const auto shownIn = [&](Vec3 centre, float radius) {
        if (item.clear > 0) return CLEAR;
        return isKnown ? ThinsOut::ShownIn(view.openings, view.eye, centre, radius) : PARTLY;
    };
    for (size_t i = 0; i < balls.size(); ++i) {
        const auto shown = shownIn(toWorld(balls[i].centre, 1), balls[i].radius * scale + Sways);
        // The values of the enum are places in sorted, so they must go whole, partly, clear.
        sorted[size_t(shown)].insert(sorted[size_t(shown)].end(),
                                     {corners[i * 3], corners[i * 3 + 1], corners[i * 3 + 2]});
    }
    auto& [whole, partly, clear] = sorted;
    // Counted before the lists are joined, as whole grows to hold all three: 10, 4 and 6 triangles
    // give 30, 12 and 18, and then 60 indices in a row.
    item.sorted = {0, 0, int(whole.size()), int(partly.size()), int(clear.size())};
    whole.insert(whole.end(), partly.begin(), partly.end());
    whole.insert(whole.end(), clear.begin(), clear.end());
    // Indices, yet put through GL_ARRAY_BUFFER: binding the element buffer would change the vertex
    // array that is bound now.
    item.sorted.offset = _stream.Put(GL_ARRAY_BUFFER, whole.data(), whole.size() * sizeof(uint32_t));
    item.sorted.buffer = _stream.Buffer();
}

// Light costs much more than depth: with the depths there first, no pixel of what shows partly is lit in vain.
void MeshPainter::DrawWhole(const View& view, std::vector<MeshItem>& items, bool hasFewOpenings) {
    if (items.empty()) return;
    SortByLooks(items);
    for (MeshItem& item : items) SortTriangles(view, item);
    Draw(items, {}, Triangles::WHOLE);
    DrawDepths((hasFewOpenings ? _few : _many).whole, items, {}, Triangles::PARTLY);
    gl::State state;
    state.writesDepth = false;
    // Lit only where the depth is the one just drawn. Pixels that the pass before left out have
    // another, so the ordinary programs needn't know of openings. Both passes must place the
    // vertices exactly alike for this.
    state.depth = gl::State::Depth::SAME;
    Draw(items, state, Triangles::PARTLY);
}

// Just behind its own depths the nearest shows, and neither what is behind that nor what is whole.
void MeshPainter::DrawThinned(std::vector<MeshItem>& items, bool hasFewOpenings) {
    if (items.empty()) return;
    // Takes the partly shown and the clear triangles. With the nearest depths there, blending
    // needs no order from far to near.
    DrawDepths(_shadow, items, {0, 4}, Triangles::OPEN);
    gl::State state;
    state.writesDepth = false;
    state.blends = true;
    Draw(items, state, Triangles::OPEN, hasFewOpenings);
}

void MeshPainter::DrawShadows(std::vector<MeshItem>& items) {
    SortByLooks(items);
    DrawDepths(_shadow, items, {2.5f, 6});
}

// First the shapes themselves are marked, then they are drawn wider round the marks.
void MeshPainter::DrawOutline(const View& view, std::vector<MeshItem>& items, Colour colour, float width,
                              bool showsThrough) {
    Mark(items, gl::State::Depth::ANY);  // the line comes nearer than the shape, and mustn't fill what is hidden of it
    gl::State state;
    state.depth = showsThrough ? gl::State::Depth::ANY : gl::State::Depth::NEARER_OR_SAME;
    state.stencil = gl::State::Stencil::UNMARKED;
    state.Use();
    // Mark has left the silhouette's program in use, and DrawWider relies on it.
    DrawWider(view, items, colour, width);
}

void MeshPainter::DrawWider(const View& view, std::span<const MeshItem> items, Colour colour, float width) {
    // The same width in pixels both ways, and doubled as the screen is 2 across in clip space:
    // 0.01 in a view of 1600 by 800 gives 0.01 and 0.02, 8 pixels each.
    _silhouette.Set("outline", Vec2{width * float(view.size.height) / float(view.size.width), width} * 2);
    colour.a = 1;
    _silhouette.Set("colour", colour);
    DrawRuns(_silhouette, items);
}

// Marks what nothing hides, for DrawOutlineOnMarks later; another Mark between them would clear
// it.
void MeshPainter::MarkSeen(std::vector<MeshItem>& items) { Mark(items, gl::State::Depth::NEARER_OR_SAME); }

// Nothing else is marked afterwards.
void MeshPainter::Mark(std::vector<MeshItem>& items, gl::State::Depth depth) {
    SortByLooks(items);
    gl::State state;
    state.depth = depth;
    state.writesColour = state.writesDepth = false;  // sails are drawn later
    state.stencil = gl::State::Stencil::MARK;
    state.Use();
    glClear(GL_STENCIL_BUFFER_BIT);
    _silhouette.Use();
    _silhouette.Set("outline", Vec2());
    DrawRuns(_silhouette, items);
}

// The shape itself gives its marks up, and the line stays.
void MeshPainter::DrawOutlineOnMarks(const View& view, std::vector<MeshItem>& items, Colour colour, float width) {
    SortByLooks(items);
    gl::State state;
    state.depth = gl::State::Depth::ANY;
    state.writesColour = state.writesDepth = false;
    state.stencil = gl::State::Stencil::UNMARK;
    state.Use();
    _silhouette.Use();
    _silhouette.Set("outline", Vec2());
    DrawRuns(_silhouette, items);
    state.writesColour = true;
    // Drawn wider only on marks that are left, so the line stays within what was marked before.
    state.stencil = gl::State::Stencil::MARKED;
    state.Use();
    DrawWider(view, items, colour, width);
}

void MeshPainter::DrawRuns(const gl::Program& program, std::span<const MeshItem> items, Triangles which) {
    if (items.empty()) return;
    _instances.clear();
    for (const MeshItem& item : items) _instances.push_back(item.instance);
    const size_t base = _stream.Put(GL_ARRAY_BUFFER, _instances.data(), _instances.size() * sizeof(MeshItem::Instance));
    for (size_t first = 0, next = 0; first < items.size(); first = next) {
        const MeshItem& item = items[first];
        ++next;
        // Sorted triangles have indices of their own for each item, so runs are only made when all
        // triangles are drawn. The shader isn't compared, as one program serves the whole call.
        while (which == Triangles::ALL && next < items.size() && items[next].mesh == item.mesh &&
               items[next].slot == item.slot && items[next].picture == item.picture)
            ++next;
        const MeshOnCard& mesh = OnCard(*item.mesh);
        auto [offset, count] = mesh.slots[item.slot];
        if (which != Triangles::ALL) {
            const auto& [buffer, begin, whole, partly, clear] = item.sorted;
            // Whole, partly and clear lie in a row. With 30, 12 and 18 indices PARTLY starts 120
            // bytes in and takes 12, and OPEN starts there too and takes 30.
            offset = begin + (which == Triangles::WHOLE ? 0 : size_t(whole) * sizeof(uint32_t));
            count = which == Triangles::WHOLE ? whole : which == Triangles::PARTLY ? partly : partly + clear;
            if (count == 0) continue;
        }
        const Box& b = item.mesh->Bounds();
        // Least x and y, then width and height, kept above 0 for a flat mesh.
        program.Set("bounds", Colour{b.Minimum().x, b.Minimum().y, std::max(2 * b.halfSizes.x, 1e-4f),
                                     std::max(2 * b.halfSizes.y, 1e-4f)});
        gl::BindTo(gl::picture, item.picture ? gl::PictureOf(*item.picture) : 0);
        glBindVertexArray(mesh.array);
        glBindBuffer(GL_ARRAY_BUFFER, _stream.Buffer());
        // After both bindings: the pointers are stored in the bound array and refer to the bound
        // buffer. They start at the run's first instance.
        ReadInstancesAt(base + first * sizeof(MeshItem::Instance));
        if (which != Triangles::ALL) glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, item.sorted.buffer);
        glDrawElementsInstanced(GL_TRIANGLES, count, GL_UNSIGNED_INT, reinterpret_cast<const void*>(offset),
                                int(next - first));
        // Otherwise a later draw of all triangles would read the sorted indices of this item.
        if (which != Triangles::ALL) glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, mesh.buffers[1]);  // the array keeps it
        ++_calls;
    }
}
