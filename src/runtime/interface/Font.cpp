#include "runtime/interface/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_MODULE_H
#include <raqm.h>
#include <unicode/brkiter.h>
#include <unicode/uchar.h>
#include <unicode/uscript.h>

#include <algorithm>
#include <filesystem>
#include <map>

#include "runtime/core/Log.h"

DESCRIBE(Font, DataAsset, _files, _lineHeight)

namespace {

constexpr int LetterSize = 44;  // pixels in which letters are kept; the game draws them at any size
constexpr int Spread = 8;       // how far a letter's picture tells the distance to its outline
constexpr int PictureSize = 2048;

FT_Library Library() {
    static const FT_Library library = [] {
        FT_Library made = nullptr;
        if (FT_Init_FreeType(&made) != 0) Log::Error("Fonts cannot be read");
        FT_Int spread = Spread;
        FT_Property_Set(made, "bsdf", "spread", &spread);
        return made;
    }();
    return library;
}

// A packaged or a system font, whatever folder it lies in.
std::filesystem::path FindFontFile(const std::string& name) {
    static auto& known = *new std::map<std::string, std::filesystem::path>([] {
        std::map<std::string, std::filesystem::path> files;
        std::error_code error;
        for (const char* folder : {"/usr/share/fonts", "/usr/local/share/fonts"})
            for (auto entry = std::filesystem::recursive_directory_iterator(folder, error);
                 entry != std::filesystem::recursive_directory_iterator(); entry.increment(error))
                files.emplace(entry->path().filename().string(), entry->path());
        return files;
    }());
    const auto packaged = Resources::Folder() / "fonts" / name;
    if (std::filesystem::exists(packaged)) return packaged;
    const auto found = known.find(name);
    return found == known.end() ? std::filesystem::path() : found->second;
}

bool Knows(FT_Face face, char32_t c) { return FT_Get_Char_Index(face, c) != 0; }

}  // namespace

struct Font::Face {
    explicit Face(FT_Face face) : face(face) {}
    ~Face() { FT_Done_Face(face); }
    FT_Face face;
};

const std::vector<std::shared_ptr<Font::Face>>& Font::Faces() const {
    if (std::exchange(_isOpen, true)) return _faces;
    static auto& opened = *new std::map<std::string, std::weak_ptr<Face>>();
    for (const std::string& file : _files) {
        std::shared_ptr<Face> face = opened[file].lock();
        FT_Face read = nullptr;
        if (!face && FT_New_Face(Library(), FindFontFile(file).c_str(), 0, &read) == 0) {
            FT_Set_Pixel_Sizes(read, 0, LetterSize);
            opened[file] = face = std::make_shared<Face>(read);
        }
        if (face) _faces.push_back(face);
        else Log::Error("The font " + file + " is missing or broken");
    }
    if (_faces.empty() && this != &Usual()) _faces = Usual().Faces();
    return _faces;
}

bool Font::Holds(char32_t character) const {
    return std::any_of(Faces().begin(), Faces().end(), [&](const auto& face) { return Knows(face->face, character); });
}

Font& Font::Usual() {
    static Font& usual = []() -> Font& {
        if (Font* packaged = Resources::Load<Font>("Fonts/Usual")) return *packaged;
        Font& made = DataAsset::Make<Font>();
        made._files = {"NotoSans-Bold.ttf",     "NotoSansArabic-Bold.ttf",     "NotoSansHebrew-Bold.ttf",
                       "NotoSansThai-Bold.ttf", "NotoSansDevanagari-Bold.ttf", "NotoSansCJK-Bold.ttc"};
        return made;
    }();
    return usual;
}

std::u32string ToCharacters(std::string_view text) {
    const auto unicode = icu::UnicodeString::fromUTF8(icu::StringPiece(text.data(), int32_t(text.size())));
    std::u32string characters(size_t(unicode.countChar32()), U' ');
    UErrorCode error = U_ZERO_ERROR;
    unicode.toUTF32(reinterpret_cast<UChar32*>(characters.data()), int32_t(characters.size()), error);
    return characters;
}

// ---- the picture of all letters ----

namespace {

struct Kept {
    Rect uv;
    Vec2 offset, size;  // from the pen, in pixels of LetterSize
};

class LetterPicture {
public:
    static LetterPicture& Get() {
        static LetterPicture& picture = *new LetterPicture();
        return picture;
    }
    const Texture& Picture() const { return *_picture; }

    const Kept& Of(FT_Face face, uint32_t glyph) {
        const auto [entry, isNew] = _kept.try_emplace({face, glyph});
        if (isNew) entry->second = Add(face, glyph);
        return entry->second;
    }

private:
    LetterPicture() : _picture(&Resources::Make<Texture>(PictureSize, PictureSize)) {}

    Kept Add(FT_Face face, uint32_t glyph) {
        if (FT_Load_Glyph(face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0 ||
            face->glyph->outline.n_points == 0)
            return {};
        // Distances taken from the outline itself are wrong where strokes of one letter cross.
        if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL) != 0 ||
            FT_Render_Glyph(face->glyph, FT_RENDER_MODE_SDF) != 0)
            return {};
        const FT_Bitmap& bitmap = face->glyph->bitmap;
        const int width = int(bitmap.width), height = int(bitmap.rows);
        if (_x + width + 1 > PictureSize) _x = 0, _y += _rowHeight + 1, _rowHeight = 0;
        if (_y + height + 1 > PictureSize) {
            if (!std::exchange(_isFull, true)) Log::Error("There are more letters than the picture can hold");
            return {};
        }
        auto& bytes = _picture->WritableBytes();
        for (int row = 0; row < height; ++row)
            for (int column = 0; column < width; ++column) {
                const uint8_t value = bitmap.buffer[row * bitmap.pitch + column];
                uint8_t* pixel = &bytes[(size_t(_y + height - 1 - row) * PictureSize + size_t(_x + column)) * 4];
                std::fill_n(pixel, 4, value);
            }
        _picture->UploadRows(_y, height);
        const float unit = 1.f / PictureSize;
        const Kept kept{{float(_x) * unit, float(_y) * unit, float(width) * unit, float(height) * unit},
                        {float(face->glyph->bitmap_left), float(face->glyph->bitmap_top - height)},
                        {float(width), float(height)}};
        _x += width + 1;
        _rowHeight = std::max(_rowHeight, height);
        return kept;
    }

    Texture* _picture;
    std::map<std::pair<FT_Face, uint32_t>, Kept> _kept;
    int _x = 0, _y = 0, _rowHeight = 0;
    bool _isFull = false;
};

// ---- lines ----

struct Glyph {
    FT_Face face;
    uint32_t id, character;
    float x, y, advance;  // in shares of the font size
};

// The first face that knows all these characters, or none.
FT_Face FirstFace(const Font& font, std::u32string_view characters) {
    for (const auto& face : font.Faces())
        if (std::all_of(characters.begin(), characters.end(), [&](char32_t c) { return Knows(face->face, c); }))
            return face->face;
    return nullptr;
}

// The face of each character. All letters of a script have the same one, so that no word is written in two; signs and
// blanks go with the letter before them.
std::vector<FT_Face> ChooseFaces(std::u32string_view text, const Font& font) {
    if (font.Faces().empty()) return {};
    const auto scriptOf = [](char32_t c) {
        UErrorCode error = U_ZERO_ERROR;
        const UScriptCode script = uscript_getScript(UChar32(c), &error);
        return script == USCRIPT_INHERITED ? USCRIPT_COMMON : script;
    };
    std::map<UScriptCode, std::u32string> letters;
    for (const char32_t c : text) letters[scriptOf(c)] += c;
    std::map<UScriptCode, FT_Face> ofScript;
    for (const auto& [script, all] : letters) ofScript[script] = FirstFace(font, all);
    std::vector<FT_Face> chosen;
    FT_Face present = font.Faces()[0]->face;
    for (const char32_t c : text) {
        const bool isSign = scriptOf(c) == USCRIPT_COMMON;
        FT_Face face = isSign ? nullptr : ofScript[scriptOf(c)];
        if (!face && (u_isUWhiteSpace(UChar32(c)) || Knows(present, c))) face = present;
        if (!face && isSign) face = FirstFace(Font::Usual(), {&c, 1});
        if (!face) face = FirstFace(font, {&c, 1});
        if (face) present = face;
        chosen.push_back(present);
    }
    return chosen;
}

struct Paragraph {
    std::u32string_view text;
    uint32_t first;  // its number within the whole text
    const TextLayout::Wish& wish;
    const std::vector<FT_Face>& faces;  // of the whole text
};

std::vector<Glyph> Shape(const Paragraph& paragraph, size_t from, size_t to) {
    const std::u32string_view text = paragraph.text.substr(from, to - from);
    const uint32_t first = paragraph.first + uint32_t(from);
    std::vector<Glyph> glyphs;
    if (text.empty() || paragraph.faces.empty()) return glyphs;
    const std::unique_ptr<raqm_t, decltype(&raqm_destroy)> shaper(raqm_create(), &raqm_destroy);
    raqm_set_text(shaper.get(), reinterpret_cast<const uint32_t*>(text.data()), text.size());
    raqm_set_par_direction(shaper.get(), paragraph.wish.isRightToLeft ? RAQM_DIRECTION_RTL : RAQM_DIRECTION_DEFAULT);
    raqm_set_language(shaper.get(), paragraph.wish.language.c_str(), 0, text.size());
    raqm_set_freetype_load_flags(shaper.get(), FT_LOAD_NO_HINTING);
    for (size_t i = 0; i < text.size(); ++i)
        raqm_set_freetype_face_range(shaper.get(), paragraph.faces[first + i], i, 1);
    if (!raqm_layout(shaper.get())) return glyphs;
    size_t count = 0;
    const raqm_glyph_t* shaped = raqm_get_glyphs(shaper.get(), &count);
    constexpr float unit = 1.f / (64 * LetterSize);
    for (size_t i = 0; i < count; ++i)
        glyphs.push_back({shaped[i].ftface, shaped[i].index, first + shaped[i].cluster,
                          float(shaped[i].x_offset) * unit, float(shaped[i].y_offset) * unit,
                          float(shaped[i].x_advance) * unit});
    return glyphs;
}

float WidthOf(const std::vector<Glyph>& glyphs) {
    float width = 0;
    for (const Glyph& glyph : glyphs) width += glyph.advance;
    return width;
}

struct Line {
    std::vector<Glyph> glyphs;
    bool endsParagraph;
};

// Japanese breaks between phrases, not within words.
icu::BreakIterator& LineBreaks(const std::string& language) {
    static auto& made = *new std::map<std::string, std::unique_ptr<icu::BreakIterator>>();
    auto& iterator = made[language];
    if (iterator) return *iterator;
    UErrorCode error = U_ZERO_ERROR;
    icu::Locale locale = icu::Locale::forLanguageTag(language, error);
    locale.setKeywordValue("lw", "phrase", error);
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
        characters += size_t(unicode.countChar32(at, next - at));
        at = next;
        // Korean has blanks between its words, which stay whole.
        const bool isInWord = characters < text.size() && IsKorean(text[characters - 1]) && IsKorean(text[characters]);
        if (!isInWord) breaks.push_back(characters);
    }
    return breaks;
}

void BreakParagraph(const Paragraph& paragraph, std::vector<Line>& lines) {
    const std::u32string_view text = paragraph.text;
    const float limit = paragraph.wish.width / paragraph.wish.size;
    const auto shape = [&](size_t from, size_t to) {
        while (to > from && text[to - 1] == U' ') --to;  // blanks at the end take no room
        return Shape(paragraph, from, to);
    };
    const auto whole = shape(0, text.size());
    if (limit <= 0 || WidthOf(whole) <= limit) {
        lines.push_back({whole, true});
        return;
    }
    // Widths by character: good enough to choose the places, whatever the letters' order.
    std::vector<float> widths(text.size() + 1, 0);
    for (const Glyph& glyph : Shape(paragraph, 0, text.size()))
        widths[glyph.character - paragraph.first + 1] += glyph.advance;
    for (size_t i = 1; i < widths.size(); ++i) widths[i] += widths[i - 1];
    const auto trimmed = [&](size_t end) {
        while (end > 0 && text[end - 1] == U' ') --end;
        return end;
    };
    size_t from = 0, fitting = 0;
    for (const size_t end : Breaks(text, paragraph.wish.language)) {
        if (widths[std::max(trimmed(end), from)] - widths[from] > limit && fitting > from) {
            lines.push_back({shape(from, fitting), false});
            from = fitting;
        }
        fitting = end;
    }
    lines.push_back({shape(from, text.size()), true});
}

}  // namespace

TextLayout::TextLayout(const Wish& wish) {
    const std::vector<FT_Face> faces = ChooseFaces(wish.text, *wish.font);
    std::vector<Line> lines;
    for (size_t from = 0; from <= wish.text.size();) {
        const size_t end = std::min(wish.text.find(U'\n', from), wish.text.size());
        BreakParagraph({std::u32string_view(wish.text).substr(from, end - from), uint32_t(from), wish, faces}, lines);
        from = end + 1;
    }
    const float lineHeight = wish.font->LineHeight() * wish.size;
    for (const Line& line : lines) {
        _size.x = std::max(_size.x, WidthOf(line.glyphs) * wish.size);
        _size.y += lineHeight + (line.endsParagraph && &line != &lines.back() ? wish.paragraphSpacing : 0);
    }
    const int column = int(wish.alignment) % 3;
    const float width = std::max(_size.x, wish.width), scale = wish.size / LetterSize;
    float top = _size.y;
    for (const Line& line : lines) {
        float pen = (width - WidthOf(line.glyphs) * wish.size) * float(column) / 2;
        const float base = top - lineHeight * 0.79f;
        for (const Glyph& glyph : line.glyphs) {
            const Kept& kept = LetterPicture::Get().Of(glyph.face, glyph.id);
            if (kept.size.x > 0)
                _letters.push_back(
                    {{pen + glyph.x * wish.size + kept.offset.x * scale,
                      base + glyph.y * wish.size + kept.offset.y * scale, kept.size.x * scale, kept.size.y * scale},
                     kept.uv,
                     glyph.character});
            pen += glyph.advance * wish.size;
        }
        top -= lineHeight + (line.endsParagraph ? wish.paragraphSpacing : 0);
    }
}

const Texture& TextLayout::Picture() { return LetterPicture::Get().Picture(); }
