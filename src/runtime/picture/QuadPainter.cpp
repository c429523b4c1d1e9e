/*
 * Sends a QuadBatch to OpenGL. Draw uploads all vertices and masks once, then takes the runs in
 * their order, so that later ones lie over earlier ones. Within a run the meshes come first,
 * through the MeshPainter, and the quads follow in a single call. The vertex array and its indices
 * stay from batch to batch, while vertices and masks go through the shared stream each time.
 */
#include "runtime/picture/QuadPainter.h"

#include <algorithm>
#include <cstddef>

#include "runtime/picture/SeaPattern.h"

// The programs stand in the order of QuadShader, because DrawRun picks them by its number.
QuadPainter::QuadPainter(gl::Stream& stream, MeshPainter& meshes)
    : _stream(stream),
      _meshes(meshes),
      _programs{gl::Program("quad.vert", "picture.frag"), gl::Program("quad.vert", "letter.frag"),
                gl::Program("quad.vert", "ribbon.frag"),  gl::Program("quad.vert", "wake.frag"),
                gl::Program("quad.vert", "hull.frag"),    gl::Program("quad.vert", "cloud.frag"),
                gl::Program("quad.vert", "smoke.frag"),   gl::Program("quad.vert", "foam.frag")},
      _shape("quad.vert", "shape.frag") {
    glGenVertexArrays(1, &_array);
    glGenBuffers(1, &_indices);
    glBindVertexArray(_array);
    // The vertex array remembers this binding, so binding _array alone brings the indices back.
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, _indices);
    for (GLuint index = 0; index <= 4; ++index) glEnableVertexAttribArray(index);
}

void QuadPainter::Draw(const View& view, const QuadBatch& quads) {
    if (quads.Runs().empty()) return;
    TakeVertices(quads);
    TakeMasks(quads);
    const bool isFlat = view.camera.OrthographicHeight() > 0;
    if (isFlat && std::ranges::any_of(quads.Runs(), [](const QuadBatch::Run& run) { return run.stencil == 1; }))
        gl::Clear();  // the first shape of a view finds no others
    for (const QuadBatch::Run& run : quads.Runs()) {
        if (!run.meshes.empty()) DrawMeshes(view, run);
        if (run.count > 0) DrawRun(view, quads, run);
    }
}

void QuadPainter::TakeVertices(const QuadBatch& quads) {
    const size_t count = quads.Vertices().size() / 4;
    _quads += int(count);
    glBindVertexArray(_array);
    if (_indexed < count) {
        // Indices depend only on a quad's number, so they are kept and only ever grow, at least to
        // the double: with 100 indexed, 120 quads make it 200, and 500 make it 500. Quad 2 gets 8,
        // 9, 10, 8, 10, 11.
        _indexed = std::max(count, _indexed * 2);
        std::vector<uint32_t> indices;
        for (uint32_t i = 0; i < _indexed; ++i)
            for (const uint32_t corner : {0u, 1u, 2u, 0u, 2u, 3u}) indices.push_back(i * 4 + corner);
        glBufferData(GL_ELEMENT_ARRAY_BUFFER, GLsizeiptr(indices.size() * 4), indices.data(), GL_STATIC_DRAW);
    }
    // The place in the stream can differ for each batch, so the attributes are pointed anew every
    // time.
    const size_t base =
        _stream.Put(GL_ARRAY_BUFFER, quads.Vertices().data(), quads.Vertices().size() * sizeof(QuadVertex));
    const auto at = [&](size_t offset) { return reinterpret_cast<const void*>(base + offset); };
    const auto attribute = [&](GLuint index, int size, GLenum type, size_t offset) {
        // Bytes are normalised, 255 reaching the shader as 1; floats go as they are.
        glVertexAttribPointer(index, size, type, type != GL_FLOAT, sizeof(QuadVertex), at(offset));
    };
    attribute(0, 3, GL_FLOAT, offsetof(QuadVertex, position));
    attribute(1, 2, GL_FLOAT, offsetof(QuadVertex, uv));
    attribute(2, 4, GL_UNSIGNED_BYTE, offsetof(QuadVertex, colour));
    attribute(3, 4, GL_UNSIGNED_BYTE, offsetof(QuadVertex, outline));
    // Whole numbers for the shader: kind, mask, innerMask and amount are read as four bytes in a
    // row, so they must stay neighbours in QuadVertex.
    glVertexAttribIPointer(4, 4, GL_UNSIGNED_BYTE, sizeof(QuadVertex), at(offsetof(QuadVertex, kind)));
}

void QuadPainter::TakeMasks(const QuadBatch& quads) {
    struct {
        std::array<std::array<float, 4>, QuadBatch::MostMasks> x, y, sizes;  // as in quad.vert
    } values{};
    // Entry i is what vertices call mask i + 1. QuadBatch::Mask stops at MostMasks, so the arrays
    // can't overflow.
    for (size_t i = 0; i < quads.Masks().size(); ++i) {
        const QuadMask& mask = quads.Masks()[i];
        values.x[i] = mask.x;
        values.y[i] = mask.y;
        values.sizes[i] = {mask.halfSize.x, mask.halfSize.y, mask.softness.x, mask.softness.y};
    }
    _stream.PutBlock(gl::Block::Masks, &values, sizeof values);
}

// Meshes within an interface have a depth of their own.
void QuadPainter::DrawMeshes(const View& view, const QuadBatch::Run& run) {
    gl::ClearDepth();
    _items.clear();
    for (const MeshRenderer* renderer : run.meshes) MeshItem::CollectAll(view, *renderer, _items);
    _meshes.DrawSolid(_items);
}

static bool IsInSight(const View& view, const QuadBatch& quads, const QuadBatch::Run& run) {
    for (size_t quad = run.firstQuad; quad < run.firstQuad + run.count; ++quad) {
        // Corners 0 and 2 are opposite, so half their distance is the radius of a ball round the
        // quad: a diagonal of 10 gives 5.
        const Vec3 corner = quads.Vertices()[quad * 4].position, opposite = quads.Vertices()[quad * 4 + 2].position;
        if (view.Reaches((corner + opposite) / 2, Distance(corner, opposite) / 2)) return true;
    }
    return false;
}

void QuadPainter::DrawRun(const View& view, const QuadBatch& quads, const QuadBatch::Run& run) {
    const Texture* picture = run.shader == QuadShader::LETTER ? QuadBatch::Letters : run.picture;
    // What stands further down a list is read from its file when it comes into sight: all at once would take too long.
    if (picture && !picture->drawn && !IsInSight(view, quads, run)) return;
    using Stencil = gl::State::Stencil;
    gl::State state;
    // Without perspective the order of the runs alone decides what covers what; otherwise nearer
    // things in the depth buffer hide the quads.
    state.depth = view.camera.OrthographicHeight() > 0 ? gl::State::Depth::ANY : gl::State::Depth::NEARER;
    state.writesDepth = false;
    state.blends = true;
    state.showsBacks = true;
    if (run.stencil != 0)
        state.stencil = run.stencil == 1 ? Stencil::MARK : run.stencil == -1 ? Stencil::UNMARK : Stencil::MARKED;
    // Runs that mark or unmark a shape leave no colour, only the stencil changes.
    state.writesColour = run.stencil == 0 || state.stencil == Stencil::MARKED;
    state.Use();
    const bool isShape = run.stencil != 0 && !state.writesColour && run.shader == QuadShader::PICTURE;
    const gl::Program& program = isShape ? _shape : _programs[size_t(run.shader)];
    program.Use();
    if (run.shader == QuadShader::CLOUD) program.Set("nearAndFar", Vec2{view.camera.NearClip(), view.camera.FarClip()});
    if (picture) gl::BindTo(gl::picture, gl::PictureOf(*picture));
    // This relies on the order of QuadShader: all from WAKE on read the ripples.
    if (run.shader >= QuadShader::WAKE) gl::BindTo(gl::ripples, gl::PictureOf(SeaPattern::Picture()));
    glBindVertexArray(_array);
    // Six indices of four bytes for each quad: a run that begins at quad 3 starts at byte 72.
    glDrawElements(GL_TRIANGLES, GLsizei(run.count * 6), GL_UNSIGNED_INT,
                   reinterpret_cast<const void*>(run.firstQuad * 6 * sizeof(uint32_t)));
    ++_calls;
}
