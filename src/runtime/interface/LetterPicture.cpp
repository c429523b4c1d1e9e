/*
 * Keeps one texture into which FreeType's glyphs are packed in rows, each turned from coverage
 * into distances to its outline. Asking for a letter first makes sure that there is room, by
 * doubling the height or, at full height, by wiping everything, and only then looks it up or adds
 * it. Wiping raises a counter, by which holders of old places can tell that these no longer count.
 * The batch that draws quads is pointed at the same texture whenever it is replaced.
 */
#include "runtime/interface/LetterPicture.h"

#include <ft2build.h>
#include FT_FREETYPE_H

#include <algorithm>
#include <numbers>

#include "runtime/core/SceneObject.h"
#include "runtime/picture/Quads.h"

namespace {
// Side is the width and also the greatest height, so the picture grows twice: 512, 1024, 2048.
constexpr int Side = 2048, FirstHeight = 512;
constexpr int TallestLetter = 3 * Font::PixelSize;

// The outline crosses the pixel or runs along its edge.
bool IsOnOutline(const float* share, int row) {
    const auto isClear = [&](int step) { return share[step] == 0; };
    // The eight neighbours as steps in the flat array. They exist for every covered pixel, as an
    // empty border surrounds the letter.
    const std::array around{-row - 1, -row, 1 - row, -1, 1, row - 1, row, row + 1};
    return !isClear(0) && (*share < 1 || std::ranges::any_of(around, isClear));
}

// From the middle of such a pixel: its neighbours tell the slope, its own share how far it is.
Vec2 ToOutline(const float* share, int row) {
    const auto side = [&](int across, int along) {
        return share[across - along] + share[across] * std::numbers::sqrt2_v<float> + share[across + along];
    };
    // Points to where more is covered: three pixels on one side less three on the other, the
    // middle ones weighing more.
    const Vec2 slope = Vec2{side(1, row) - side(-1, row), side(row, 1) - side(-row, 1)}.Normalised();
    const auto [low, high] = std::minmax({std::abs(slope.x), std::abs(slope.y)});
    const float less = std::min(*share, 1 - *share);
    // With a level slope and a share of 0.25, the outline is 0.5 - 0.25 = 0.25 from the middle,
    // towards the covered side. On a diagonal with a share of 0.125, the covered part is a
    // triangle, and the distance is 0.707 - 0.354 = 0.354.
    const bool isCorner = less * high * 2 < low;  // the line cuts off a triangle
    const float distance = isCorner ? (low + high) / 2 - std::sqrt(2 * low * high * less) : (0.5f - less) * high;
    return slope * (*share < 0.5f ? distance : -distance);
}

// 128 on the outline, more inside. FreeType tells the same, but takes 40 times as long: one saw it with new letters.
std::vector<uint8_t> Distances(const FT_Bitmap& letter, int width, int height) {
    constexpr int Spread = LetterPicture::Spread;
    std::vector<float> shares(size_t(width * height));  // of each pixel that the letter covers
    // Squared distances. The start value is also the limit: what no outline reaches ends at 0
    // outside and 255 inside.
    std::vector<float> nearest(shares.size(), Spread * Spread);
    for (int y = 0; y < int(letter.rows); ++y)
        for (int x = 0; x < int(letter.width); ++x)
            shares[size_t((y + Spread) * width + x + Spread)] = float(letter.buffer[y * letter.pitch + x]) / 255;
    // Leaves out the border rows, so the square of Spread around each outline pixel stays within
    // the array.
    for (int i = Spread * width; i < (height - Spread) * width; ++i) {
        const float* share = &shares[size_t(i)];
        if (!IsOnOutline(share, width)) continue;
        const Vec2 outline = ToOutline(share, width);
        for (int y = -Spread; y <= Spread; ++y)
            for (int x = -Spread; x <= Spread; ++x) {
                float& known = nearest[size_t(i + y * width + x)];
                known = std::min(known, (Vec2{float(x), float(y)} - outline).LengthSqr());
            }
    }
    std::vector<uint8_t> result;
    for (size_t i = 0; i < shares.size(); ++i) {
        // Two pixels from the outline make 32, which is stored as 96 outside and 160 inside.
        const int distance = int(std::sqrt(nearest[i]) * 128 / Spread);
        result.push_back(uint8_t(shares[i] < 0.5f ? 128 - distance : std::min(128 + distance, 255)));
    }
    return result;
}

}  // namespace

LetterPicture& LetterPicture::Get() {
    static LetterPicture& picture = *new LetterPicture();
    return picture;
}

LetterPicture::LetterPicture() { Show(Resources::Make<Texture>(Side, FirstHeight, Texture::Kind::SHAPES)); }

void LetterPicture::Show(Texture& picture) { QuadBatch::Letters = _picture = &picture; }

void LetterPicture::Grow() {
    Texture& taller = Resources::Make<Texture>(Side, _picture->Height() * 2, Texture::Kind::SHAPES);
    // Both pictures are equally wide, so a plain copy keeps every letter at its row and column.
    std::ranges::copy(_picture->Bytes(), taller.WritableBytes().begin());
    Destroy(_picture);
    Show(taller);
}

const LetterPicture::Letter& LetterPicture::Of(const Font::Face& face, uint32_t glyph) {
    // Asked before the lookup, so even a known letter can bring growth or a new beginning. The
    // returned reference holds until the letters are cleared, as map entries do not move.
    if (_y + _rowHeight > _picture->Height() - TallestLetter) {
        if (_picture->Height() < Side) Grow();
        else {
            std::ranges::fill(_picture->WritableBytes(), 0);  // old letters would show beside new ones
            _picture->Upload();
            _letters.clear();
            _x = _y = _rowHeight = 0;
            ++_beginnings;
        }
    }
    // A letter that shows nothing is entered too, so it is not loaded again each time.
    const auto [entry, isNew] = _letters[&face].try_emplace(glyph);
    if (isNew) entry->second = Add(face, glyph);
    return entry->second;
}

LetterPicture::Letter LetterPicture::Add(const Font::Face& face, uint32_t glyph) {
    FT_Face letters = face.letters;
    if (FT_Load_Glyph(letters, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0 ||
        letters->glyph->outline.n_points == 0 || FT_Render_Glyph(letters->glyph, FT_RENDER_MODE_NORMAL) != 0)
        return {};
    // Belongs to the face's glyph slot, which the next load into that face overwrites.
    const FT_Bitmap& bitmap = letters->glyph->bitmap;
    const int width = int(bitmap.width) + 2 * Spread, height = int(bitmap.rows) + 2 * Spread;
    // One empty pixel parts the letters. At x 2000 a width of 60 would need 2061 pixels, so a new
    // row begins above the tallest letter of this one.
    if (_x + width + 1 > Side) _x = 0, _y += _rowHeight + 1, _rowHeight = 0;
    if (_y + height + 1 > _picture->Height()) return {};
    const auto distances = Distances(bitmap, width, height);
    // FreeType's first row is the top one, while the picture's rows count upwards.
    for (int row = 0; row < height; ++row)
        std::copy_n(&distances[size_t(row) * size_t(width)], width,
                    &_picture->WritableBytes()[size_t(_y + height - 1 - row) * Side + size_t(_x)]);
    _picture->UploadRows(_y, height);
    // The offset leads to the lower left corner, border included: top 30 and 40 rows give 30 + 8 -
    // 56 = -18.
    const Letter letter{
        {float(_x), float(_y), float(width), float(height)},
        {float(letters->glyph->bitmap_left - Spread), float(letters->glyph->bitmap_top + Spread - height)}};
    _x += width + 1;
    _rowHeight = std::max(_rowHeight, height);
    return letter;
}
