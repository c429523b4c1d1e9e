/*
 * Lays out text when it is asked for and draws its letters as quads. The setters only store
 * values; Layout compares them with those of the last layout and rebuilds when something differs.
 * Draw and TextSize go through Layout, and Origin reads the _wish that it leaves behind, so Layout
 * has to run first. Labels outside any canvas are found through the list of running ones.
 */
#include "runtime/interface/Label.h"

#include <unicode/uchar.h>

#include <algorithm>

#include "runtime/core/SceneObject.h"
#include "runtime/interface/Canvas.h"

DESCRIBE(Label, Graphic, _text, _font, _fontMaterial, _fontSize, _style, _paragraphSpacing, _wraps, _alignment,
         _isRightToLeft, _forcesRightToLeft, _farsiForms, _keepsTags, _keepsNumbers)

namespace {
std::vector<Label*> running;
}
void Label::OnActivation() { running.push_back(this); }
void Label::OnDeactivation() { std::erase(running, this); }
std::vector<Label*> Label::WithoutCanvas() {
    std::vector<Label*> labels;
    // The canvas is looked up at each call, so a label that was moved below one drops out by
    // itself.
    for (Label* label : running)
        if (!Canvas::Of(*label)) labels.push_back(label);
    return labels;
}

bool Label::HoldsRightToLeft(const std::string& text) {
    const auto characters = ToCharacters(text);
    // Only letters with a strong direction count, such as Hebrew and Arabic ones; digits and
    // punctuation do not.
    return std::any_of(characters.begin(), characters.end(), [](char32_t c) {
        const auto direction = u_charDirection(UChar32(c));
        return direction == U_RIGHT_TO_LEFT || direction == U_RIGHT_TO_LEFT_ARABIC;
    });
}

const TextLayout& Label::Layout() const {
    // A missing layout also leads to a new Read, so Rebuild refreshes the shown text even if _text
    // is unchanged.
    if (!_layout || _shownText != _text) {
        _shown = Read(_text);
        _shownText = _text;
        _layout.reset();
    }
    const RectangleTransform* rectangle = Rectangle();
    // A font size of zero or less becomes 0.001. The width is 0 if the text does not wrap or has
    // no rectangle.
    TextLayout::Wish wish{_font ? _font.Get() : &Font::Usual(),
                          std::max(_fontSize, 0.001f),
                          _wraps && rectangle ? rectangle->GetRect().width : 0,
                          _paragraphSpacing,
                          _alignment,
                          _isRightToLeft || _forcesRightToLeft};
    if (!_layout || !(wish == _wish)) {
        _wish = std::move(wish);
        // Uses _wish, as the local wish has just been moved from.
        _layout = std::make_unique<TextLayout>(_shown.text, _wish);
    }
    return *_layout;
}

Vec2 Label::TextSize() const { return Layout().Size(); }

Vec2 Label::Origin(const TextLayout& layout) const {
    const RectangleTransform* rectangle = Rectangle();
    const Rect r = rectangle ? rectangle->GetRect() : Rect();
    // Splits the number into a column and a row of three each: 4 gives column 1 and row 1.
    const int column = int(_alignment) % 3, row = int(_alignment) / 3;
    const float block = std::max(layout.Size().x, _wish.width);
    // The spare room is shared out by halves. A block of 100 in a width of 200 starts 50 in at
    // column 1. Row 0 adds all the spare height and row 2 none. Wrapped text is at least as wide
    // as its rectangle, so there the column adds no room on the left.
    return {r.x + (r.width - block) * float(column) / 2, r.y + (r.height - layout.Size().y) * float(2 - row) / 2};
}

void Label::Draw(QuadBatch& quads, Colour colour, uint8_t mask, uint8_t innerMask) {
    static const int outlineColourId = Material::Id("_OutlineColour"), outlineWidthId = Material::Id("_OutlineWidth");
    const TextLayout& layout = Layout();
    const Vec2 origin = Origin(layout);
    const Mat4& m = transform().ToWorld();
    const Material* material = _fontMaterial.Get();
    const bool isBold = int(_style) & int(Style::BOLD), isItalic = int(_style) & int(Style::ITALIC);
    const auto draw = [&](const TextLayout::Letter& letter, Colour c, Colour edge, float width) {
        // Shifts only the upper corners: an italic letter 10 high leans 2 to the right at its top.
        const float slant = isItalic ? letter.place.height * 0.2f : 0;
        const auto inside = Bytes(c), around = Bytes(edge);
        // x and y are 0 or 1 and choose the corner, which is put into world space here. The
        // outline width has to fit a byte: 0.12 becomes 30.
        const auto corner = [&](float x, float y) {
            return QuadVertex{m.Point({origin.x + letter.place.x + letter.place.width * x + slant * y,
                                       origin.y + letter.place.y + letter.place.height * y, 0}),
                              {letter.uv.x + letter.uv.width * x, letter.uv.y + letter.uv.height * y},
                              inside,
                              around,
                              uint8_t(QuadKind::LETTER),
                              mask,
                              innerMask,
                              uint8_t(Clamp01(width) * 255)};
        };
        quads.Add(nullptr, {corner(0, 0), corner(1, 0), corner(1, 1), corner(0, 1)});
    };
    // All outlines lie below all letters, which may touch each other.
    const float outlineWidth = material ? material->values.Number(outlineWidthId) : 0;
    if (outlineWidth > 0) {
        // The outline is drawn with the alpha of the text, so both fade together.
        const Colour outline = material->values.ColourOf(outlineColourId);
        for (const TextLayout::Letter& letter : layout.Letters())
            draw(letter, {outline.r, outline.g, outline.b, colour.a}, outline, outlineWidth);
    }
    // Bold letters without one get an outline of their own colour.
    const float width = isBold && outlineWidth <= 0 ? 0.12f : 0;
    for (const TextLayout::Letter& letter : layout.Letters()) {
        Colour c = colour;
        // Letters may come in another order than their characters.
        const auto span = std::find_if(_shown.spans.begin(), _shown.spans.end(), [&](const Shown::Span& s) {
            return s.colour && letter.index >= s.first && letter.index < s.end;
        });
        // Takes only red, green and blue from the span; the alpha stays that of the label, so
        // group fading still works.
        if (span != _shown.spans.end()) c = {span->colour->r, span->colour->g, span->colour->b, colour.a};
        draw(letter, c, c, width);
    }
}
