/*
 * Draws a dashed ring with soft edges. Each dash is a straight piece made of three strips: a fade
 * in, the full line and a fade out.
 */
#include "ui/hud/MiniMapRing.h"

#include "runtime/core/SceneObject.h"
#include "ui/hud/MapPen.h"

DESCRIBE(MiniMapRing, Graphic, _line, _gap)

void MiniMapRing::Draw(QuadBatch& quads, Colour colour, uint8_t mask, uint8_t innerMask) {
    constexpr float dash = 14, soft = 1.5f;  // units of the canvas; with its gap
    const MapPen pen(transform(), mask, innerMask);
    const float radius = Rectangle()->GetRect().width / 2;
    const auto full = Bytes(colour), none = Bytes({colour.r, colour.g, colour.b, 0});
    // A whole number, so the pattern closes: a radius of 80 gives 502 / 14, cut to 35 dashes, each
    // stretched a little.
    const int dashes = std::max(int(2 * Pi * radius / dash), 8);
    const auto strip = [&](Vec2 from, Vec2 to, float inner, const auto& inside, float outer, const auto& outside) {
        quads.Add(nullptr, {pen.At(from * inner, inside), pen.At(to * inner, inside), pen.At(to * outer, outside),
                            pen.At(from * outer, outside)});
    };
    for (int i = 0; i < dashes; ++i) {
        const auto at = [&](float place) {
            const float angle = 2 * Pi * place / float(dashes);
            return Vec2{std::sin(angle), std::cos(angle)};
        };
        // Sine before cosine: the ring starts at the top and runs clockwise. With a gap of 0.35
        // the first dash goes from 0 to 0.65.
        const Vec2 from = at(float(i)), to = at(float(i) + 1 - _gap);
        const float inner = radius - _line / 2, outer = radius + _line / 2;
        strip(from, to, inner - soft, none, inner, full);
        strip(from, to, inner, full, outer, full);
        strip(from, to, outer, full, outer + soft, none);
    }
}
