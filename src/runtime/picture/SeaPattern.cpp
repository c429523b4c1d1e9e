#include "runtime/picture/SeaPattern.h"

#include <algorithm>

namespace {

constexpr int Size = 256, Cells = 8;

std::array<Vec2, Cells * Cells> MakePoints() {
    std::array<Vec2, Cells * Cells> points;
    uint32_t chance = 7;
    for (Vec2& point : points)
        for (float* axis : {&point.x, &point.y})
            *axis = 0.15f + 0.7f * float((chance = chance * 1664525 + 1013904223) >> 8) / float(1 << 24);
    return points;
}

// The distances to the two nearest points.
std::pair<float, float> TwoNearest(const std::array<Vec2, Cells * Cells>& points, Vec2 place) {
    float first = 9, second = 9;
    for (int dy = -1; dy <= 1; ++dy)
        for (int dx = -1; dx <= 1; ++dx) {
            const int x = int(place.x) + dx, y = int(place.y) + dy;
            const Vec2 point = points[size_t((y + Cells) % Cells * Cells + (x + Cells) % Cells)];
            const float away = Distance(place, Vec2{float(x), float(y)} + point);
            if (away < first) second = std::exchange(first, away);
            else second = std::min(second, away);
        }
    return {first, second};
}

const Texture& Make() {
    Texture& texture = Resources::Make<Texture>(Size, Size);
    const auto points = MakePoints();
    for (int y = 0; y < Size; ++y)
        for (int x = 0; x < Size; ++x) {
            const auto [first, second] = TwoNearest(points, Vec2{float(x), float(y)} * Cells / Size);
            const float shade = Clamp01((second - first) * 2);
            texture.SetPixel(x, y, {shade, shade, shade});
        }
    texture.SetRepeats(true);
    texture.Upload();
    return texture;
}

}  // namespace

const Texture& SeaPattern::Picture() {
    static const Texture& made = Make();
    return made;
}
