// Letters of all languages: shaped, ordered and broken into lines, then drawn from one picture.
#pragma once

#include <memory>
#include <string>
#include <vector>

#include "runtime/core/DataAsset.h"
#include "runtime/core/Enum.h"
#include "runtime/core/Maths.h"
#include "runtime/picture/Texture.h"

// Font files, tried in order for each letter.
class Font : public DataAsset {
    DESCRIBED(Font)
public:
    struct Face;

    // The game's usual one; a plain stand-in where there is none.
    static Font& Usual();
    const std::vector<std::shared_ptr<Face>>& Faces() const;
    bool Holds(char32_t character) const;             // in any of its files
    float LineHeight() const { return _lineHeight; }  // in shares of the font size

private:
    std::vector<std::string> _files;  // names below the folders of the system's fonts
    float _lineHeight = 1.2f;
    mutable std::vector<std::shared_ptr<Face>> _faces;
    mutable bool _isOpen = false;
};

enum class TextAlignment { TOP_LEFT, TOP, TOP_RIGHT, LEFT, CENTRE, RIGHT, BOTTOM_LEFT, BOTTOM, BOTTOM_RIGHT };
DESCRIBE_ENUM(TextAlignment, TOP_LEFT, TOP, TOP_RIGHT, LEFT, CENTRE, RIGHT, BOTTOM_LEFT, BOTTOM, BOTTOM_RIGHT)

// A laid out text: letters as rectangles with their place in the common picture.
class TextLayout {
public:
    // That of all texts from now on, such as "zh-CN": some letters have a form of their own in each country.
    static inline std::string Language;

    struct Wish {
        std::u32string text;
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

    explicit TextLayout(const Wish& wish);
    const std::vector<Letter>& Letters() const { return _letters; }
    Vec2 Size() const { return _size; }  // letters stand between 0 and this; y upwards
    // The picture that holds the letters of all texts.
    static const Texture& Picture();

private:
    std::vector<Letter> _letters;
    Vec2 _size;
};

std::u32string ToCharacters(std::string_view text);  // bad bytes become U+FFFD
