/*
 * Gives elements their rectangle and turns a part of it into a quad in the world. Derived classes
 * call AddQuad() from Draw(), with the part in the element's own units and the picture's part in
 * shares from 0 to 1.
 */
#include "runtime/interface/Graphic.h"

#include "runtime/core/SceneObject.h"

DESCRIBE(Graphic, Component, _colour, _takesHits)

const RectangleTransform* Graphic::Rectangle() const {
    return transform().DescribedClass().Is(TypeOf<RectangleTransform>())
               ? static_cast<const RectangleTransform*>(&transform())
               : nullptr;
}

void Graphic::AddQuad(QuadBatch& quads, const Texture* picture, Rect part, Rect uv, Colour colour, uint8_t mask,
                      uint8_t innerMask) const {
    const Mat4& m = transform().ToWorld();
    const auto kind = picture ? QuadKind::PICTURE : QuadKind::PLAIN;
    const auto bytes = Bytes(colour);
    // Takes shares of the part: for x 10, y 20, width 100 and height 50, corner(1, 1) lies at 110,
    // 70. The picture's coordinates run along in step, so both keep the same orientation.
    const auto corner = [&](float x, float y) {
        return QuadVertex{m.Point({part.x + part.width * x, part.y + part.height * y, 0}),
                          {uv.x + uv.width * x, uv.y + uv.height * y},
                          bytes,
                          {},
                          uint8_t(kind),
                          mask,
                          innerMask,
                          0};
    };
    // The corners go round the edge; another order would make the quad cross itself.
    quads.Add(picture, {corner(0, 0), corner(1, 0), corner(1, 1), corner(0, 1)});
}
