// Finds the letters of a line of text: their faces, forms, order and places, by the rules of their scripts.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "runtime/interface/Font.h"

struct Glyph {
    const Font::Face* face;
    uint32_t id, character;  // character: its number within the whole text
    float x, y, advance;     // in shares of the font size
};

class TextShaper {
public:
    // The text must outlive it. isRightToLeft: the base direction; else each paragraph has that of its first
    // letter.
    TextShaper(std::u32string_view text, const Font& font, const std::string& language, bool isRightToLeft);

    // The characters from one up to another, from left to right.
    std::vector<Glyph> Shape(size_t from, size_t to) const;

private:
    bool BeginsRightToLeft(size_t line) const;
    void ShapeRun(size_t from, size_t to, bool isRightToLeft, std::vector<Glyph>& glyphs) const;

    std::u32string_view _text;
    const std::string& _language;
    bool _isRightToLeft;
    bool _hasOneDirection = true;  // all of it goes from left to right
    std::vector<const Font::Face*> _faces;
    std::vector<uint32_t> _scripts;
};
