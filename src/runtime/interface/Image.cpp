/*
 * Draws a sprite, or a plain area without one, as a single quad, a row of tiles, nine parts or
 * wedges round the middle. Draw() picks the first way that applies: an incomplete radial fill,
 * then tiles, then the single quad, then the nine parts. A fill cuts the picture off instead of
 * squeezing it, so positions and picture coordinates are always shortened together.
 */
#include "runtime/interface/Image.h"

#include <algorithm>

DESCRIBE(Image, Graphic, _sprite, Property(_fill, Fill, SetFill), _fillKind, _border, _tileWidth)

void Image::Draw(QuadBatch& quads, Colour colour, uint8_t mask, uint8_t innerMask) {
    const Rect whole = Rectangle()->GetRect();
    const Texture* picture = _sprite.Get();
    Rect share{0, 0, 1, 1};
    if (_fillKind == FillKind::HORIZONTAL) share.width = _fill;
    if (_fillKind == FillKind::VERTICAL) share.height = _fill;
    // Grows from the middle to both sides: a fill of 0.5 gives x 0.25 and width 0.5.
    if (_fillKind == FillKind::BOTH_WAYS) share = {(1 - _fill) / 2, 0, _fill, 1};
    if (_fillKind == FillKind::RADIAL && _fill < 1) return DrawRadial(quads, colour, mask, innerMask);
    // Widths below 1 are not tiled, which also keeps the loop's step from being zero.
    if (picture && _tileWidth >= 1) {
        for (float left = 0; left < whole.width; left += _tileWidth) {
            // The last tile is cut: a width of 250 with tiles of 100 leaves 50, which shows the
            // left half of the picture.
            const float width = std::min(_tileWidth, whole.width - left);
            AddQuad(quads, picture, {whole.x + left, whole.y, width, whole.height}, {0, 0, width / _tileWidth, 1},
                    colour, mask, innerMask);
        }
        return;
    }
    if (!picture || _border <= 0) {
        AddQuad(quads, picture,
                {whole.x + whole.width * share.x, whole.y, whole.width * share.width, whole.height * share.height},
                share, colour, mask, innerMask);
        return;
    }
    // Nine parts: corners keep their size, edges stretch along, the middle both ways.
    const float border = std::min({_border, whole.width / 2, whole.height / 2});
    // Uses the full _border, not the limited one, so on a small rectangle the corners show their
    // whole part of the picture, only smaller. A border of 16 in a picture 64 wide gives 0.25.
    const float u = _border / float(picture->Width()), v = _border / float(picture->Height());
    const float xs[] = {0, border, whole.width - border, whole.width}, us[] = {0, u, 1 - u, 1};
    const float ys[] = {0, border, whole.height - border, whole.height}, vs[] = {0, v, 1 - v, 1};
    const float right = whole.width * share.width, top = whole.height * share.height;
    for (int row = 0; row < 3; ++row)
        for (int column = 0; column < 3; ++column) {
            // Cuts the cell where the fill ends. With width 200, border 16 and half filled, the
            // columns are 16 and 84 wide, and the third comes out negative and is skipped.
            const float width = std::min(xs[column + 1], right) - xs[column],
                        height = std::min(ys[row + 1], top) - ys[row];
            if (width <= 0 || height <= 0) continue;
            // The share of the cell that is left, for cutting its picture alike: 84 of 168 gives
            // 0.5.
            const float cutX = width / std::max(xs[column + 1] - xs[column], 1e-4f),
                        cutY = height / std::max(ys[row + 1] - ys[row], 1e-4f);
            AddQuad(quads, picture, {whole.x + xs[column], whole.y + ys[row], width, height},
                    {us[column], vs[row], (us[column + 1] - us[column]) * cutX, (vs[row + 1] - vs[row]) * cutY}, colour,
                    mask, innerMask);
        }
}

// Wedges from the middle, each up to the next corner of the rectangle.
void Image::DrawRadial(QuadBatch& quads, Colour colour, uint8_t mask, uint8_t innerMask) const {
    const Rect whole = Rectangle()->GetRect();
    const Mat4& m = transform().ToWorld();
    const Texture* picture = _sprite.Get();
    // Share 0 is the middle of the top, 0.25 the middle of the right side. Dividing by the larger
    // coordinate moves the point from the circle to the square: at 0.125 both are about 0.71 and
    // become 1, the corner.
    const auto onEdge = [](float share) {  // of the way round, within the square from -1 to 1
        const float angle = share * 2 * Pi, x = std::sin(angle), y = std::cos(angle);
        const float reach = 1 / std::max(std::abs(x), std::abs(y));
        return Vec2{x * reach, y * reach};
    };
    // Stretches the square onto the rectangle, so its corners stay at the same shares whatever the
    // proportions.
    const auto vertex = [&](Vec2 p) {
        const Vec2 uv{p.x * 0.5f + 0.5f, p.y * 0.5f + 0.5f};
        return QuadVertex{m.Point({whole.x + uv.x * whole.width, whole.y + uv.y * whole.height, 0}),
                          uv,
                          Bytes(colour),
                          {},
                          uint8_t(picture ? QuadKind::PICTURE : QuadKind::PLAIN),
                          mask,
                          innerMask,
                          0};
    };
    for (float from = 0; from < _fill;) {
        // The corners lie at odd eighths.
        const float corner = (std::floor((from + 0.125f) / 0.25f) + 0.5f) * 0.25f;
        const float to = std::min(_fill, corner), middle = (from + to) / 2;
        // Both ends lie on one side of the rectangle, so the point between them only supplies the
        // fourth corner a quad needs.
        quads.Add(picture, {vertex({}), vertex(onEdge(from)), vertex(onEdge(middle)), vertex(onEdge(to))});
        // Without a step forward the loop would never end.
        if (to <= from) break;
        from = to;
    }
}
