#include "runtime/interface/LetterPicture.h"

#include <ft2build.h>
#include FT_FREETYPE_H

#include <algorithm>

namespace {
constexpr int Side = 2048;
constexpr int TallestLetter = 3 * Font::PixelSize;
}  // namespace

LetterPicture& LetterPicture::Get() {
    static LetterPicture& picture = *new LetterPicture();
    return picture;
}

LetterPicture::LetterPicture() : _picture(&Resources::Make<Texture>(Side, Side, Texture::Kind::SHAPES)) {}

const LetterPicture::Letter& LetterPicture::Of(const Font::Face& face, uint32_t glyph) {
    if (_y > Side - TallestLetter) {
        _letters.clear();
        _x = _y = _rowHeight = 0;
        ++_beginnings;
    }
    const auto [entry, isNew] = _letters[&face].try_emplace(glyph);
    if (isNew) entry->second = Add(face, glyph);
    return entry->second;
}

LetterPicture::Letter LetterPicture::Add(const Font::Face& face, uint32_t glyph) {
    FT_Face letters = face.letters;
    if (FT_Load_Glyph(letters, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0 ||
        letters->glyph->outline.n_points == 0)
        return {};
    // Distances taken from the outline itself are wrong where strokes of one letter cross.
    if (FT_Render_Glyph(letters->glyph, FT_RENDER_MODE_NORMAL) != 0 ||
        FT_Render_Glyph(letters->glyph, FT_RENDER_MODE_SDF) != 0)
        return {};
    const FT_Bitmap& bitmap = letters->glyph->bitmap;
    const int width = int(bitmap.width), height = int(bitmap.rows);
    if (_x + width + 1 > Side) _x = 0, _y += _rowHeight + 1, _rowHeight = 0;
    if (_y + height + 1 > Side) return {};
    for (int row = 0; row < height; ++row)
        std::copy_n(bitmap.buffer + row * bitmap.pitch, width,
                    &_picture->WritableBytes()[size_t(_y + height - 1 - row) * Side + size_t(_x)]);
    _picture->UploadRows(_y, height);
    const float unit = 1.f / Side;
    const Letter letter{{float(_x) * unit, float(_y) * unit, float(width) * unit, float(height) * unit},
                        {float(letters->glyph->bitmap_left), float(letters->glyph->bitmap_top - height)},
                        {float(width), float(height)}};
    _x += width + 1;
    _rowHeight = std::max(_rowHeight, height);
    return letter;
}
