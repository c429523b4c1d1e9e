/*
 * Draws an overlay's triangles over a target with one program and one vertex array. Corners and
 * indices go into the stream afresh at each call, so the attributes are pointed anew at the place
 * where they landed. Then each part is drawn within its own scissor rectangle.
 */
#include "runtime/picture/OverlayPainter.h"

#include <cstddef>

OverlayPainter::OverlayPainter() : _program("overlay.vert", "overlay.frag") {
    glGenVertexArrays(1, &_array);
    glBindVertexArray(_array);
    for (GLuint index = 0; index <= 2; ++index) glEnableVertexAttribArray(index);
}
OverlayPainter::~OverlayPainter() { glDeleteVertexArrays(1, &_array); }

void OverlayPainter::Draw(const Overlay& overlay, gl::Stream& stream, gl::Target& target) {
    if (overlay.parts.empty() || !overlay.letters) return;
    target.BindWithoutDepth();
    gl::State::Over().Use();
    _program.Use();
    _program.Set("size", Vec2{float(target.Width()), float(target.Height())});
    gl::BindTo(gl::picture, gl::PictureOf(*overlay.letters));
    glBindVertexArray(_array);
    using Corner = Overlay::Corner;
    const size_t base = stream.Put(GL_ARRAY_BUFFER, overlay.corners.data(), overlay.corners.size() * sizeof(Corner));
    const auto attribute = [&](GLuint index, int size, GLenum type, size_t offset) {
        // What isn't a float is normalised: the four bytes of a colour reach the shader as 0 to 1.
        glVertexAttribPointer(index, size, type, type != GL_FLOAT, sizeof(Corner),
                              reinterpret_cast<const void*>(base + offset));
    };
    attribute(0, 2, GL_FLOAT, offsetof(Corner, place));
    attribute(1, 2, GL_FLOAT, offsetof(Corner, uv));
    attribute(2, 4, GL_UNSIGNED_BYTE, offsetof(Corner, colour));
    const size_t indices =
        stream.Put(GL_ELEMENT_ARRAY_BUFFER, overlay.indices.data(), overlay.indices.size() * sizeof(uint32_t));
    glEnable(GL_SCISSOR_TEST);  // the next state that is used sets its own
    for (const Overlay::Part& part : overlay.parts) {
        const Rect& seen = part.seen;
        // The scissor counts from the lower left, the part from the upper left: in a target 600
        // high, a part with y 100 and height 50 starts at 600 - 150 = 450.
        glScissor(int(seen.x), target.Height() - int(seen.y + seen.height), int(seen.width), int(seen.height));
        glDrawElements(GL_TRIANGLES, GLsizei(part.count), GL_UNSIGNED_INT,
                       reinterpret_cast<const void*>(indices + part.first * sizeof(uint32_t)));
    }
}
