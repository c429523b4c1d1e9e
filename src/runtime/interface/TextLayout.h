// Places the letters of a text: in lines, aligned, as rectangles of the common picture.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "runtime/core/Enum.h"
#include "runtime/core/Maths.h"
#include "runtime/interface/Font.h"

enum class TextAlignment { TOP_LEFT, TOP, TOP_RIGHT, LEFT, CENTRE, RIGHT, BOTTOM_LEFT, BOTTOM, BOTTOM_RIGHT };
DESCRIBE_ENUM(TextAlignment, TOP_LEFT, TOP, TOP_RIGHT, LEFT, CENTRE, RIGHT, BOTTOM_LEFT, BOTTOM, BOTTOM_RIGHT)

std::u32string ToCharacters(std::string_view text);  // bad bytes become U+FFFD

class TextLayout {
public:
    // That of all texts from now on, such as "zh-CN": some letters have a form of their own in each country.
    static inline std::string Language;

    struct Wish {
        const Font* font = nullptr;
        float size = 36;
        float width = 0;  // to break lines at; 0: none
        float paragraphSpacing = 0;
        TextAlignment alignment = TextAlignment::CENTRE;
        bool isRightToLeft = false;  // the base direction; else what the text begins with
        std::string language = Language;
        bool operator==(const Wish&) const = default;
    };
    struct Letter {
        Rect place, uv;
        uint32_t index;  // of its character in the text
    };

    TextLayout(std::u32string_view text, const Wish& wish);
    const std::vector<Letter>& Letters() const;  // only who draws them needs them in the picture
    Vec2 Size() const { return _size; }          // letters stand between 0 and this; y upwards

private:
    struct Placed {
        const Font::Face* face;
        uint32_t glyph, character;
        Vec2 pen;
    };
    std::vector<Placed> _placed;
    float _scale;  // units for each pixel of the picture
    Vec2 _size;
    mutable std::vector<Letter> _letters;
    mutable int _picture = 0;  // that they are in
};
