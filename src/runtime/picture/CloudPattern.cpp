/*
 * Paints a picture of tufts, 256 by 256, when it is first asked for and hands out that same one
 * from then on. Four layers of smoothed corner heights, each finer and half as strong as the one
 * before, add up to a thickness, and light comes from comparing it with the thickness a little
 * aside. The heights come from a hash that keeps no state.
 */
#include "runtime/picture/CloudPattern.h"

#include <algorithm>
#include <cmath>

float CloudPattern::Chance(int column, int row, int seed) {
    uint32_t bits = uint32_t(column) * 747796405u + uint32_t(row) * 2891336453u + uint32_t(seed) * 2654435769u;
    bits = ((bits >> ((bits >> 28) + 4)) ^ bits) * 277803737u;
    // 24 bits fit a float exactly, so the result never rounds up to 1.
    return float((bits ^ (bits >> 22)) & 0xffffff) / float(0x1000000);
}

namespace {

constexpr int Size = 256;

// Heights at the corners of so many cells each way, and smooth between them.
float Hills(Vec2 place, int cells) {
    const Vec2 at = place * float(cells);
    const int column = int(at.x), row = int(at.y);
    const float x = SmoothShare(0, 1, at.x - float(column)), y = SmoothShare(0, 1, at.y - float(row));
    const auto corner = [&](int i, int j) {
        // Corners wrap at the number of cells, so that opposite edges of the picture meet: with 4
        // cells, corner 4 is corner 0 again.
        return CloudPattern::Chance((column + i) % cells, (row + j) % cells, cells);
    };
    return Lerp(Lerp(corner(0, 0), corner(1, 0), x), Lerp(corner(0, 1), corner(1, 1), x), y);
}

// Tufts upon tufts.
float Thickness(int x, int y) {
    // Make asks for rows down to -12. One Size is added first because % keeps a minus sign: row -7
    // becomes 249.
    const Vec2 place = Vec2{float((x + Size) % Size), float((y + Size) % Size)} / Size;
    float sum = 0, share = 0.5f;
    for (const int cells : {4, 8, 16, 32}) sum += share * Hills(place, cells), share /= 2;
    return SmoothShare(0.23f, 0.8f, sum);
}

const Texture& Make() {
    Texture& texture = Resources::Make<Texture>(Size, Size);
    for (int y = 0; y < Size; ++y)
        for (int x = 0; x < Size; ++x) {
            constexpr int Aside = 12;  // one side of each tuft is lighter
            const float thick = Thickness(x, y), light = thick + (thick - Thickness(x, y - Aside)) * 0.5f;
            texture.SetPixel(x, y, {Clamp01(light), Clamp01(thick), 0});
        }
    texture.SetRepeats(true);
    texture.Upload();
    return texture;
}

}  // namespace

const Texture& CloudPattern::Picture() {
    static const Texture& made = Make();
    return made;
}
