/*
 * Turns a text into lines and then into placed glyphs. LineBreaker splits it at line feeds, shapes
 * each paragraph and breaks one that is too wide at places that ICU allows; the constructor stacks
 * the lines from the top down and aligns them. Letters looks up the rectangles in the common
 * picture only when asked, and again when that picture has begun anew. Widths are shares of the
 * font size until the constructor multiplies them.
 */
#include "runtime/interface/TextLayout.h"

#include <unicode/brkiter.h>

#include <algorithm>
#include <map>
#include <memory>

#include "runtime/interface/LetterPicture.h"
#include "runtime/interface/TextShaper.h"

std::u32string ToCharacters(std::string_view text) {
    const auto unicode = icu::UnicodeString::fromUTF8(icu::StringPiece(text.data(), int32_t(text.size())));
    std::u32string characters(size_t(unicode.countChar32()), U' ');
    UErrorCode error = U_ZERO_ERROR;
    unicode.toUTF32(reinterpret_cast<UChar32*>(characters.data()), int32_t(characters.size()), error);
    return characters;
}

// ---- lines ----

namespace {

struct Line {
    std::vector<Glyph> glyphs;
    bool endsParagraph;
    float width = 0;  // in shares of the font size
};

// Japanese breaks between phrases, not within words.
icu::BreakIterator& LineBreaks(const std::string& language) {
    // Kept for each language and not destroyed at the end of the program. An iterator has state,
    // so each use sets its text first.
    static auto& made = *new std::map<std::string, std::unique_ptr<icu::BreakIterator>>();
    auto& iterator = made[language];
    if (iterator) return *iterator;
    UErrorCode error = U_ZERO_ERROR;
    icu::Locale locale = icu::Locale::forLanguageTag(language, error);
    locale.setKeywordValue("lw", "phrase", error);
    // The error is reset, so that a bad language tag or keyword does not stop the making.
    iterator.reset(icu::BreakIterator::createLineInstance(locale, error = U_ZERO_ERROR));
    return *iterator;
}

bool IsKorean(char32_t c) { return c >= U'\uAC00' && c <= U'\uD7A3'; }

// Where a line may end, as numbers of characters.
std::vector<size_t> Breaks(std::u32string_view text, const std::string& language) {
    icu::BreakIterator& iterator = LineBreaks(language);
    const auto unicode =
        icu::UnicodeString::fromUTF32(reinterpret_cast<const UChar32*>(text.data()), int32_t(text.size()));
    iterator.setText(unicode);
    std::vector<size_t> breaks;
    int32_t at = iterator.first();
    size_t characters = 0;
    for (int32_t next = iterator.next(); next != icu::BreakIterator::DONE; next = iterator.next()) {
        // ICU counts in UTF-16 units; a character above U+FFFF is two of them but counts as one
        // here.
        characters += size_t(unicode.countChar32(at, next - at));
        at = next;
        // Korean has blanks between its words, which stay whole.
        const bool isInWord = characters < text.size() && IsKorean(text[characters - 1]) && IsKorean(text[characters]);
        if (!isInWord) breaks.push_back(characters);
    }
    return breaks;
}

class LineBreaker {
public:
    LineBreaker(std::u32string_view text, const TextLayout::Wish& wish)
        : _text(text), _wish(wish), _shaper(text, *wish.font, wish.language, wish.isRightToLeft) {
        // The end itself is included: an empty text gives one empty line, and "a\n" gives two.
        for (size_t from = 0; from <= text.size();) {
            const size_t end = std::min(text.find(U'\n', from), text.size());
            AddParagraph(from, end);
            from = end + 1;
        }
    }
    std::vector<Line> lines;

private:
    // Blanks at the end take no room.
    size_t Trimmed(size_t from, size_t end) const {
        while (end > from && _text[end - 1] == U' ') --end;
        return end;
    }
    Line Shape(size_t from, size_t end, bool endsParagraph) const {
        Line line{_shaper.Shape(from, Trimmed(from, end)), endsParagraph};
        for (const Glyph& glyph : line.glyphs) line.width += glyph.advance;
        return line;
    }
    void AddParagraph(size_t begin, size_t end) {
        const float limit = _wish.width / _wish.size;
        Line whole = Shape(begin, end, true);
        if (limit <= 0 || whole.width <= limit) {
            lines.push_back(std::move(whole));
            return;
        }
        // Widths by character: good enough to choose the places, whatever the letters' order.
        std::vector<float> widths(end - begin + 1, 0);
        for (const Glyph& glyph : whole.glyphs) widths[glyph.character - begin + 1] += glyph.advance;
        // Now widths[i] is the room of the first i characters, and a difference of two that of a
        // piece.
        for (size_t i = 1; i < widths.size(); ++i) widths[i] += widths[i - 1];
        size_t from = begin, fitting = begin;
        for (const size_t place : Breaks(_text.substr(begin, end - begin), _wish.language)) {
            const size_t next = begin + place;
            // With letters and blanks 1 wide and a limit of 10, "aaaa bbbb cccc" has places at 5,
            // 10 and 14. Without blanks at the end they reach 4, 9 and 14, so the line ends at 10.
            // A piece that is too wide alone stays whole and juts out.
            if (widths[Trimmed(from, next) - begin] - widths[from - begin] > limit && fitting > from) {
                // Shaped anew, since order and forms can depend on where the line ends.
                lines.push_back(Shape(from, fitting, false));
                from = fitting;
            }
            fitting = next;
        }
        lines.push_back(Shape(from, end, true));
    }

    std::u32string_view _text;
    const TextLayout::Wish& _wish;
    TextShaper _shaper;
};

}  // namespace

TextLayout::TextLayout(std::u32string_view text, const Wish& wish) : _scale(wish.size / Font::PixelSize) {
    const std::vector<Line> lines = LineBreaker(text, wish).lines;
    const float lineHeight = wish.font->LineHeight() * wish.size;
    for (const Line& line : lines) {
        _size.x = std::max(_size.x, line.width * wish.size);
        _size.y += lineHeight + (line.endsParagraph && &line != &lines.back() ? wish.paragraphSpacing : 0);
    }
    _placed.reserve(text.size());
    // The alignments stand in rows of three, so the rest is 0 for left, 1 for centre, 2 for right.
    // In a width of 300, a line of 100 begins at 0, 100 or 200.
    const int column = int(wish.alignment) % 3;
    const float width = std::max(_size.x, wish.width);
    float top = _size.y;
    for (const Line& line : lines) {
        float pen = (width - line.width * wish.size) * float(column) / 2;
        const float base = top - lineHeight * 0.79f;
        for (const Glyph& glyph : line.glyphs) {
            _placed.push_back(
                {glyph.face, glyph.id, glyph.character, {pen + glyph.x * wish.size, base + glyph.y * wish.size}});
            pen += glyph.advance * wish.size;
        }
        top -= lineHeight + (line.endsParagraph ? wish.paragraphSpacing : 0);
    }
}

const std::vector<TextLayout::Letter>& TextLayout::Letters() const {
    LetterPicture& picture = LetterPicture::Get();
    // The picture may begin anew while the letters are looked up.
    for (int tries = 0; tries < 2 && _picture != picture.Beginnings(); ++tries) {
        // Noted before the lookups: if one of them begins the picture anew, the numbers differ and
        // the second try replaces the stale rectangles.
        _picture = picture.Beginnings();
        _letters.clear();
        _letters.reserve(_placed.size());
        for (const Placed& placed : _placed) {
            const LetterPicture::Letter& letter = picture.Of(*placed.face, placed.glyph);
            const Vec2 corner = placed.pen + letter.offset * _scale, size = letter.uv.Size() * _scale;
            // What has no width gets no rectangle, so a place in this list is not a character's
            // number; index is.
            if (size.x > 0) _letters.push_back({{corner.x, corner.y, size.x, size.y}, letter.uv, placed.character});
        }
    }
    return _letters;
}
