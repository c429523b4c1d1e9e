/*
 * Turns a range of characters into glyphs from left to right, with HarfBuzz for the forms and ICU
 * for the directions. The constructor finds script and face of each character once for the whole
 * text; Shape cuts a range into runs of one direction, and ShapeRun cuts those into pieces of one
 * face and script. The working buffers are static and shared by all shapers, so two calls must not
 * run at once.
 */
#include "runtime/interface/TextShaper.h"

#include <harfbuzz/hb.h>
#include <unicode/ubidi.h>
#include <unicode/uchar.h>

#include <algorithm>
#include <bit>

namespace {

constexpr uint32_t Signs = HB_SCRIPT_COMMON;

uint32_t ScriptOf(char32_t character) {
    const auto script = hb_unicode_script(hb_unicode_funcs_get_default(), character);
    // Marks that take the script of their base letter count as signs, so they join the letter
    // before them.
    return script == HB_SCRIPT_INHERITED ? Signs : uint32_t(script);
}

const Font::Face* First(const Font& font, uint64_t faces) {
    // The lowest bit is the face that stands first in the font: 0b0110 gives face 1.
    return faces ? font.Faces()[size_t(std::countr_zero(faces))] : nullptr;
}

// The face of each character. All letters of a script have the same one, so that no word is written in two; signs and
// blanks go with the letter before them.
std::vector<const Font::Face*> ChooseFaces(std::u32string_view text, const Font& font,
                                           const std::vector<uint32_t>& scripts) {
    if (font.Faces().empty()) return {};
    std::vector<std::pair<uint32_t, uint64_t>> ofScript;  // the faces that know all letters of each script
    // A new script starts with all bits set, and each of its letters takes away the faces that
    // lack it: from 0b11, a letter known to face 1 alone leaves 0b10.
    const auto facesOf = [&](uint32_t script) -> uint64_t& {
        const auto found = std::find_if(ofScript.begin(), ofScript.end(), [&](auto& s) { return s.first == script; });
        return found == ofScript.end() ? ofScript.emplace_back(script, ~0ull).second : found->second;
    };
    for (size_t i = 0; i < text.size(); ++i)
        if (scripts[i] != Signs) facesOf(scripts[i]) &= font.FacesThatKnow(text[i]);
    std::vector<const Font::Face*> chosen;
    chosen.reserve(text.size());
    const Font::Face* present = font.Faces()[0];
    for (size_t i = 0; i < text.size(); ++i) {
        const char32_t c = text[i];
        const bool isSign = scripts[i] == Signs;
        const Font::Face* face = isSign ? nullptr : First(font, facesOf(scripts[i]));
        // Where no face knows the whole script, letters go on in the present face while it knows
        // them. Blanks stay in it even if it does not know them.
        if (!face && (u_isUWhiteSpace(UChar32(c)) || present->Knows(c))) face = present;
        // For a sign the usual font comes before the text's own. If neither knows a character, it
        // keeps the present face, so that each has one.
        if (!face && isSign) face = First(Font::Usual(), Font::Usual().FacesThatKnow(c));
        if (!face) face = First(font, font.FacesThatKnow(c));
        if (face) present = face;
        chosen.push_back(present);
    }
    return chosen;
}

// Digits and blanks pass too, so that plain Latin text takes the short way in Shape.
bool IsFromLeftToRight(char32_t c) {
    switch (u_charDirection(UChar32(c))) {
        case U_RIGHT_TO_LEFT:
        case U_RIGHT_TO_LEFT_ARABIC:
        case U_ARABIC_NUMBER:
        case U_RIGHT_TO_LEFT_EMBEDDING:
        case U_RIGHT_TO_LEFT_OVERRIDE:
        case U_RIGHT_TO_LEFT_ISOLATE:
        case U_FIRST_STRONG_ISOLATE: return false;
        default: return true;
    }
}

}  // namespace

TextShaper::TextShaper(std::u32string_view text, const Font& font, const std::string& language, bool isRightToLeft)
    : _text(text), _language(language), _isRightToLeft(isRightToLeft) {
    _scripts.reserve(text.size());
    for (const char32_t c : text) {
        _scripts.push_back(ScriptOf(c));
        _hasOneDirection = _hasOneDirection && IsFromLeftToRight(c);
    }
    // Must come before the loop below, since ChooseFaces has to tell signs from letters;
    // afterwards "(a1б" is Latin, Latin, Latin, Cyrillic.
    _faces = ChooseFaces(text, font, _scripts);
    // Signs are shaped with the letters before them, those at the beginning with the first ones.
    const auto firstLetter = std::find_if(_scripts.begin(), _scripts.end(), [](uint32_t s) { return s != Signs; });
    uint32_t present = firstLetter == _scripts.end() ? Signs : *firstLetter;
    for (uint32_t& script : _scripts) present = script = script == Signs ? present : script;
}

// A line that begins with a foreign name still belongs to its paragraph, and what is isolated does not count.
bool TextShaper::BeginsRightToLeft(size_t line) const {
    if (_isRightToLeft) return true;
    while (line > 0 && _text[line - 1] != U'\n') --line;
    // Seeks the first strong direction from the paragraph's beginning, not the line's; with none
    // it is left to right.
    for (int isolates = 0; line < _text.size() && _text[line] != U'\n'; ++line) {
        const UCharDirection direction = u_charDirection(UChar32(_text[line]));
        if (direction == U_FIRST_STRONG_ISOLATE) ++isolates;
        if (direction == U_POP_DIRECTIONAL_ISOLATE) --isolates;
        if (isolates > 0) continue;
        if (direction == U_LEFT_TO_RIGHT) return false;
        if (direction == U_RIGHT_TO_LEFT || direction == U_RIGHT_TO_LEFT_ARABIC) return true;
    }
    return false;
}

std::vector<Glyph> TextShaper::Shape(size_t from, size_t to) const {
    std::vector<Glyph> glyphs;
    if (from >= to || _faces.empty()) return glyphs;
    glyphs.reserve(to - from);
    if (_hasOneDirection && !_isRightToLeft) {
        ShapeRun(from, to, false, glyphs);
        return glyphs;
    }
    // The library counts in units of UTF-16.
    std::u16string units;
    // The character behind each UTF-16 unit: for a, an emoji and b it is 0, 1, 1, 2, and then 3
    // for the end, so that a run's end can be looked up too.
    std::vector<size_t> characterOf;
    for (size_t i = from; i < to; ++i) {
        const char32_t c = _text[i];
        if (c > 0xFFFF) units += {char16_t(U16_LEAD(c)), char16_t(U16_TRAIL(c))};
        else units += char16_t(c);
        characterOf.resize(units.size(), i);
    }
    characterOf.push_back(to);
    static UBiDi* const order = ubidi_open();
    UErrorCode error = U_ZERO_ERROR;
    // ICU keeps a pointer to units, so they must live until the last run is read.
    ubidi_setPara(order, units.data(), int32_t(units.size()), BeginsRightToLeft(from) ? UBIDI_RTL : UBIDI_LTR, nullptr,
                  &error);
    const int32_t runs = ubidi_countRuns(order, &error);
    for (int32_t run = 0; run < runs && U_SUCCESS(error); ++run) {
        int32_t begin = 0, length = 0;
        // Visual runs come from left to right, so appending them gives the order on the line.
        const bool isRightToLeft = ubidi_getVisualRun(order, run, &begin, &length) == UBIDI_RTL;
        ShapeRun(characterOf[size_t(begin)], characterOf[size_t(begin + length)], isRightToLeft, glyphs);
    }
    return glyphs;
}

// Characters of one direction, in pieces of one face and script.
void TextShaper::ShapeRun(size_t from, size_t to, bool isRightToLeft, std::vector<Glyph>& glyphs) const {
    static hb_buffer_t* const buffer = hb_buffer_create();
    const auto belongTogether = [this](size_t a, size_t b) {
        return _faces[a] == _faces[b] && _scripts[a] == _scripts[b];
    };
    while (from < to) {
        size_t begin = from, end = to;
        // From right to left the last characters stand leftmost, so pieces are taken from the end.
        if (isRightToLeft)
            for (begin = to - 1; begin > from && belongTogether(begin - 1, begin);) --begin;
        else
            for (end = from + 1; end < to && belongTogether(end - 1, end);) ++end;
        hb_buffer_clear_contents(buffer);
        // The whole text goes along as context, so that joining letters at a piece's edge keep
        // their forms, and the clusters count from the text's beginning, as Glyph needs.
        hb_buffer_add_utf32(buffer, reinterpret_cast<const uint32_t*>(_text.data()), int(_text.size()), unsigned(begin),
                            int(end - begin));
        hb_buffer_set_direction(buffer, isRightToLeft ? HB_DIRECTION_RTL : HB_DIRECTION_LTR);
        hb_buffer_set_script(buffer, hb_script_t(_scripts[begin]));
        hb_buffer_set_language(buffer, hb_language_from_string(_language.c_str(), int(_language.size())));
        hb_shape(_faces[begin]->shaper, buffer, nullptr, 0);
        unsigned count = 0;
        const hb_glyph_info_t* shaped = hb_buffer_get_glyph_infos(buffer, &count);
        const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
        constexpr float unit = 1.f / (64 * Font::PixelSize);
        for (unsigned i = 0; i < count; ++i)
            glyphs.push_back({_faces[begin], shaped[i].codepoint, shaped[i].cluster, float(places[i].x_offset) * unit,
                              float(places[i].y_offset) * unit, float(places[i].x_advance) * unit});
        if (isRightToLeft) to = begin;
        else from = end;
    }
}
