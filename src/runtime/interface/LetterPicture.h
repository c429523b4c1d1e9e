// The one picture that holds the letters of all texts.
#pragma once

#include <unordered_map>

#include "runtime/core/Maths.h"
#include "runtime/interface/Font.h"
#include "runtime/picture/Texture.h"

// Each letter is added when it is first shown, as the distance of every pixel to its outline: that is sharp at any size.
// When it is full, it begins anew, and texts ask for their letters again.
class LetterPicture {
public:
    static constexpr int Spread = 8;  // pixels around a letter that still tell the distance

    struct Letter {
        Rect uv;      // in pixels, which stay the same when the picture grows
        Vec2 offset;  // from the pen, in pixels of Font::PixelSize
    };

    static LetterPicture& Get();
    const Letter& Of(const Font::Face& face, uint32_t glyph);  // without size when it shows nothing
    int Beginnings() const { return _beginnings; }

private:
    LetterPicture();
    Letter Add(const Font::Face& face, uint32_t glyph);
    void Show(Texture& picture);
    void Grow();

    Texture* _picture = nullptr;
    std::unordered_map<const Font::Face*, std::unordered_map<uint32_t, Letter>> _letters;
    int _x = 0, _y = 0, _rowHeight = 0;
    int _beginnings = 1;
};
