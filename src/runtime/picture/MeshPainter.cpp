#include "runtime/picture/MeshPainter.h"

#include <cstddef>

#include "runtime/picture/SeaPattern.h"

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
};

MeshOnCard::MeshOnCard(const Mesh& mesh) {
    glGenVertexArrays(1, &array);
    glBindVertexArray(array);
    glGenBuffers(2, buffers);
    glBindBuffer(GL_ARRAY_BUFFER, buffers[0]);
    glBufferData(GL_ARRAY_BUFFER, GLsizeiptr(mesh.Vertices().size() * sizeof(MeshVertex)), mesh.Vertices().data(),
                 GL_STATIC_DRAW);
    std::vector<uint32_t> indices;
    for (const auto& slot : mesh.Slots()) {
        slots.emplace_back(indices.size() * sizeof(uint32_t), int(slot.size()));
        indices.insert(indices.end(), slot.begin(), slot.end());
    }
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
    glVertexAttribIPointer(4, 4, GL_UNSIGNED_BYTE, sizeof(MeshVertex),
                           reinterpret_cast<const void*>(offsetof(MeshVertex, named)));
    attribute(5, 3, GL_FLOAT, false, offsetof(MeshVertex, blends));
    attribute(6, 3, GL_FLOAT, false, offsetof(MeshVertex, blends) + sizeof(Vec3));
    for (GLuint index = 7; index <= 15; ++index) {
        glEnableVertexAttribArray(index);
        glVertexAttribDivisor(index, 1);
    }
}

const MeshOnCard& OnCard(const Mesh& mesh) {
    if (!mesh.drawn || !mesh.drawn->IsUsable()) mesh.drawn = std::make_unique<MeshOnCard>(mesh);
    return static_cast<const MeshOnCard&>(*mesh.drawn);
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
      _thin("model.vert", "thin.frag", true),
      _thinGround("model.vert", "thin.frag", true, "GROUND"),
      _thinUnlit("model.vert", "thin.frag", false, "UNLIT"),
      _whole("model.vert", "thin.frag", false, "WHOLE"),
      _card("model.vert", "card.frag"),
      _slime("model.vert", "slime.frag", true),
      _flow("model.vert", "flow.frag", true),
      _silhouette("model.vert", "tint.frag"),
      _shadow("model.vert", "shadow.frag") {}

const gl::Program& MeshPainter::ProgramOf(Material::Shader shader, bool isThin) const {
    switch (shader) {
        case Material::Shader::model: return isThin ? _thin : _lit;
        case Material::Shader::ground: return isThin ? _thinGround : _ground;
        case Material::Shader::card: return _card;
        case Material::Shader::slime: return _slime;
        case Material::Shader::flow: return _flow;
        default: return isThin ? _thinUnlit : _unlit;
    }
}

void MeshPainter::DrawSolid(std::vector<MeshItem>& items) {
    SortByLooks(items);
    Draw(items, {});
}

void MeshPainter::DrawClear(std::span<const MeshItem> farToNear) {
    gl::State state;
    state.writesDepth = false;
    state.blends = true;
    Draw(farToNear, state);
}

void MeshPainter::Draw(std::span<const MeshItem> items, const gl::State& state, bool isThin) {
    for (auto first = items.begin(), next = first; first != items.end(); first = next) {
        next = std::find_if(first, items.end(), [&](const MeshItem& item) { return item.shader != first->shader; });
        state.Use();
        const gl::Program& program = ProgramOf(first->shader, isThin);
        program.Use();
        program.Set("outline", Vec2());
        if (first->shader == Material::Shader::ground) gl::BindTo(gl::ripples, gl::PictureOf(SeaPattern::Picture()));
        DrawRuns(program, {first, next});
    }
}

void MeshPainter::DrawDepths(const gl::Program& program, std::span<const MeshItem> items, Vec2 back) {
    gl::State state;
    state.writesColour = false;
    state.back = back;
    state.Use();
    program.Use();
    program.Set("outline", Vec2());
    DrawRuns(program, items);
}

// Light costs much more than depth: with the depths there first, no pixel is lit in vain.
void MeshPainter::DrawWhole(std::vector<MeshItem>& items) {
    if (items.empty()) return;
    SortByLooks(items);
    DrawDepths(_whole, items);
    gl::State state;
    state.writesDepth = false;
    state.depth = gl::State::Depth::SAME;
    Draw(items, state);
}

// Just behind its own depths the nearest shows, and neither what is behind that nor what is whole.
void MeshPainter::DrawThinned(std::vector<MeshItem>& items) {
    if (items.empty()) return;
    DrawDepths(_shadow, items, {0, 4});
    gl::State state;
    state.writesDepth = false;
    state.blends = true;
    Draw(items, state, true);
}

void MeshPainter::DrawShadows(std::vector<MeshItem>& items) {
    SortByLooks(items);
    DrawDepths(_shadow, items, {2.5f, 6});
}

// First the shapes themselves are marked, then they are drawn wider round the marks.
void MeshPainter::DrawOutline(const View& view, std::vector<MeshItem>& items, Colour colour, float width,
                              bool showsThrough) {
    SortByLooks(items);
    gl::State state;
    state.depth = showsThrough ? gl::State::Depth::ANY : gl::State::Depth::NEARER_OR_SAME;
    state.writesColour = state.writesDepth = false;  // sails are drawn later
    state.stencil = gl::State::Stencil::MARK;
    state.Use();
    glClear(GL_STENCIL_BUFFER_BIT);
    _silhouette.Use();
    _silhouette.Set("outline", Vec2());
    DrawRuns(_silhouette, items);

    state.writesColour = state.writesDepth = true;
    state.stencil = gl::State::Stencil::UNMARKED;
    state.Use();
    _silhouette.Set("outline", Vec2{width * float(view.size.height) / float(view.size.width), width} * 2);
    colour.a = 1;
    _silhouette.Set("colour", colour);
    DrawRuns(_silhouette, items);
}

void MeshPainter::DrawRuns(const gl::Program& program, std::span<const MeshItem> items) {
    if (items.empty()) return;
    _instances.clear();
    for (const MeshItem& item : items) _instances.push_back(item.instance);
    const size_t base = _stream.Put(GL_ARRAY_BUFFER, _instances.data(), _instances.size() * sizeof(MeshItem::Instance));
    for (size_t first = 0, next = 0; first < items.size(); first = next) {
        const MeshItem& item = items[first];
        while (next < items.size() && items[next].mesh == item.mesh && items[next].slot == item.slot &&
               items[next].picture == item.picture)
            ++next;
        const Box& b = item.mesh->Bounds();
        program.Set("bounds", Colour{b.Minimum().x, b.Minimum().y, std::max(2 * b.halfSizes.x, 1e-4f),
                                     std::max(2 * b.halfSizes.y, 1e-4f)});
        gl::BindTo(gl::picture, item.picture ? gl::PictureOf(*item.picture) : 0);
        const MeshOnCard& mesh = OnCard(*item.mesh);
        glBindVertexArray(mesh.array);
        glBindBuffer(GL_ARRAY_BUFFER, _stream.Buffer());
        ReadInstancesAt(base + first * sizeof(MeshItem::Instance));
        const auto [offset, count] = mesh.slots[item.slot];
        glDrawElementsInstanced(GL_TRIANGLES, count, GL_UNSIGNED_INT, reinterpret_cast<const void*>(offset),
                                int(next - first));
        ++_calls;
    }
}
