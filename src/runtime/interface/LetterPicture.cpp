#include "runtime/interface/LetterPicture.h"

#include <ft2build.h>
#include FT_FREETYPE_H

#include <algorithm>

#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/picture/Quads.h"

namespace {
constexpr int Side = 2048, FirstHeight = 512;
constexpr int TallestLetter = 3 * Font::PixelSize;
}  // namespace

LetterPicture& LetterPicture::Get() {
    static LetterPicture& picture = *new LetterPicture();
    return picture;
}

LetterPicture::LetterPicture() { Show(Resources::Make<Texture>(Side, FirstHeight, Texture::Kind::SHAPES)); }

void LetterPicture::Show(Texture& picture) { QuadBatch::Letters = _picture = &picture; }

void LetterPicture::MakeRoom() {
    if (std::exchange(_frame, Time::Frame()) == Time::Frame()) return;
    if (_y + _rowHeight > _picture->Height() - TallestLetter && _picture->Height() < Side) Grow();
}

void LetterPicture::Grow() {
    Texture& taller = Resources::Make<Texture>(Side, _picture->Height() * 2, Texture::Kind::SHAPES);
    std::ranges::copy(_picture->Bytes(), taller.WritableBytes().begin());
    for (auto& [face, letters] : _letters)
        for (auto& [glyph, letter] : letters) letter.uv.y /= 2, letter.uv.height /= 2;
    Destroy(_picture);
    Show(taller);
    ++_beginnings;
}

const LetterPicture::Letter& LetterPicture::Of(const Font::Face& face, uint32_t glyph) {
    if (_y > _picture->Height() - TallestLetter) {
        if (_picture->Height() < Side) Grow();
        else {
            _letters.clear();
            _x = _y = _rowHeight = 0;
            ++_beginnings;
        }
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
    if (_y + height + 1 > _picture->Height()) return {};
    for (int row = 0; row < height; ++row)
        std::copy_n(bitmap.buffer + row * bitmap.pitch, width,
                    &_picture->WritableBytes()[size_t(_y + height - 1 - row) * Side + size_t(_x)]);
    _picture->UploadRows(_y, height);
    const float u = 1.f / Side, v = 1.f / float(_picture->Height());
    const Letter letter{{float(_x) * u, float(_y) * v, float(width) * u, float(height) * v},
                        {float(letters->glyph->bitmap_left), float(letters->glyph->bitmap_top - height)},
                        {float(width), float(height)}};
    _x += width + 1;
    _rowHeight = std::max(_rowHeight, height);
    return letter;
}
