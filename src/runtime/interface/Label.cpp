#include "runtime/interface/Label.h"

#include <unicode/uchar.h>

#include <algorithm>

#include "runtime/core/SceneObject.h"
#include "runtime/core/Text.h"
#include "runtime/interface/Canvas.h"

DESCRIBE(Label, Graphic, _text, _font, _fontMaterial, _fontSize, _style, _paragraphSpacing, _wraps, _alignment,
         _isRightToLeft, _forcesRightToLeft, _farsiForms, _keepsTags, _keepsNumbers)
DESCRIBE(RichLabel, Label)

namespace {
std::vector<Label*> running;
}
void Label::OnActivation() { running.push_back(this); }
void Label::OnDeactivation() { std::erase(running, this); }
std::vector<Label*> Label::WithoutCanvas() {
    std::vector<Label*> labels;
    for (Label* label : running)
        if (!Canvas::Of(*label)) labels.push_back(label);
    return labels;
}

bool Label::HoldsRightToLeft(const std::string& text) {
    const auto characters = ToCharacters(text);
    return std::any_of(characters.begin(), characters.end(), [](char32_t c) {
        const auto direction = u_charDirection(UChar32(c));
        return direction == U_RIGHT_TO_LEFT || direction == U_RIGHT_TO_LEFT_ARABIC;
    });
}

const TextLayout& Label::Layout() const {
    if (_shownText != _text || (_shown.text.empty() && !_text.empty())) {
        _shown = Read(_text);
        _shownText = _text;
    }
    const RectangleTransform* rectangle = Rectangle();
    TextLayout::Wish wish{_shown.text,
                          _font ? _font.Get() : &Font::Usual(),
                          std::max(_fontSize, 0.001f),
                          _wraps && rectangle ? rectangle->GetRect().width : 0,
                          _paragraphSpacing,
                          _alignment,
                          _isRightToLeft || _forcesRightToLeft};
    if (!_layout || !(wish == _wish)) {
        _wish = std::move(wish);
        _layout = std::make_unique<TextLayout>(_wish);
    }
    return *_layout;
}

Vec2 Label::TextSize() const { return Layout().Size(); }

Vec2 Label::Origin(const TextLayout& layout) const {
    const RectangleTransform* rectangle = Rectangle();
    const Rect r = rectangle ? rectangle->GetRect() : Rect();
    const int column = int(_alignment) % 3, row = int(_alignment) / 3;
    const float block = std::max(layout.Size().x, _wish.width);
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
        const float slant = isItalic ? letter.place.height * 0.2f : 0;
        const auto corner = [&](float x, float y) {
            return QuadVertex{m.Point({origin.x + letter.place.x + letter.place.width * x + slant * y,
                                       origin.y + letter.place.y + letter.place.height * y, 0}),
                              {letter.uv.x + letter.uv.width * x, letter.uv.y + letter.uv.height * y},
                              Bytes(c),
                              Bytes(edge),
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
        if (span != _shown.spans.end()) c = {span->colour->r, span->colour->g, span->colour->b, colour.a};
        draw(letter, c, c, width);
    }
}

// ---- tags ----

namespace {

// Marks the beginning of a "<" that is a letter and no tag.
constexpr std::string_view Escaped = "\xE2\x81\xA0";  // a word joiner: it has no look

std::optional<Colour> ColourNamed(std::string_view name) {
    static constexpr std::pair<std::string_view, uint32_t> names[] = {
        {"white", 0xffffff},  {"black", 0x000000},  {"red", 0xff0000},    {"green", 0x00ff00}, {"blue", 0x0000ff},
        {"yellow", 0xffff00}, {"orange", 0xff8000}, {"purple", 0xa020f0}, {"grey", 0x808080},  {"cyan", 0x00ffff},
    };
    if (name.starts_with('#')) return TryParse<Colour>(name);
    for (const auto& [known, rgb] : names)
        if (known == name) return Colour{float(rgb >> 16) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255};
    return std::nullopt;
}

}  // namespace

std::string RichLabel::Escape(const std::string& text) {
    std::string escaped;
    for (const char c : text) {
        escaped += c;
        if (c == '<') escaped += Escaped;
    }
    return escaped;
}

Label::Shown RichLabel::Read(const std::string& text) const {
    Shown shown;
    struct Open {
        std::string tag;
        size_t span;
    };
    std::vector<Open> open;
    const auto show = [&](std::string_view part) { shown.text += ToCharacters(part); };
    const auto close = [&](const std::string& tag) {
        const auto found = std::find_if(open.rbegin(), open.rend(), [&](const Open& o) { return o.tag == tag; });
        if (found == open.rend()) return false;
        shown.spans[found->span].end = uint32_t(shown.text.size());
        open.erase(std::next(found).base());
        return true;
    };
    const auto begin = [&](std::string_view tag) {
        Shown::Span span{uint32_t(shown.text.size()), ~0u, std::nullopt, ""};
        std::string name;
        if (tag.starts_with("color=")) {
            name = "color";
            span.colour = ColourNamed(tag.substr(6));
            if (!span.colour) return false;
        } else if (tag.starts_with("link=")) {
            name = "link";
            std::string_view id = tag.substr(5);
            if (id.size() > 1 && id.front() == '"' && id.back() == '"') id = id.substr(1, id.size() - 2);
            span.link = id;
        } else return false;
        open.push_back({name, shown.spans.size()});
        shown.spans.push_back(span);
        return true;
    };
    std::string_view rest = text;
    for (size_t at; (at = rest.find('<')) != rest.npos;) {
        show(rest.substr(0, at));
        rest.remove_prefix(at);
        const size_t end = rest.find('>');
        const std::string_view tag = end == rest.npos ? "" : rest.substr(1, end - 1);
        const bool isTag = tag.starts_with('/') ? close(std::string(tag.substr(1))) : begin(tag);
        if (!isTag) show(rest.substr(0, 1));
        rest.remove_prefix(isTag ? end + 1 : 1);
    }
    show(rest);
    // The innermost colour counts.
    std::reverse(shown.spans.begin(), shown.spans.end());
    return shown;
}

std::optional<std::string> RichLabel::LinkAt(Vec2 point, const Camera* camera) const {
    const auto local = Canvas::PointOn(*this, point, camera);
    if (!local) return std::nullopt;
    const TextLayout& layout = Layout();
    const Vec2 place = *local - Origin(layout);
    for (const TextLayout::Letter& letter : layout.Letters()) {
        if (!letter.place.Contains(place)) continue;
        for (const Shown::Span& span : WhatIsShown().spans)
            if (!span.link.empty() && letter.index >= span.first && letter.index < span.end) return span.link;
    }
    return std::nullopt;
}
