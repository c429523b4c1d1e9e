/*
 * Turns text with colour and link tags into plain characters and a list of spans that say which
 * characters a tag covers. Reading keeps a stack of open tags, whose end tags fill in where their
 * spans stop. The finished spans are ordered with the last opened first, so looking for a link
 * finds the inner one before the outer. Escaping breaks up anything that could be read as a tag.
 */
#include "runtime/interface/RichLabel.h"

#include <algorithm>

#include "runtime/core/Text.h"
#include "runtime/interface/Canvas.h"

DESCRIBE(RichLabel, Label)

namespace {

// Marks the beginning of a "<" that is a letter and no tag.
constexpr std::string_view Escaped = "\xE2\x81\xA0";  // a word joiner: it has no look
// What stands between them has its own direction, and changes that of nothing else.
constexpr std::string_view IsolateBegin = "\xE2\x81\xA8", IsolateEnd = "\xE2\x81\xA9";

std::optional<Colour> ColourNamed(std::string_view name) {
    static constexpr std::pair<std::string_view, uint32_t> names[] = {
        {"white", 0xffffff},  {"black", 0x000000},  {"red", 0xff0000},    {"green", 0x00ff00}, {"blue", 0x0000ff},
        {"yellow", 0xffff00}, {"orange", 0xff8000}, {"purple", 0xa020f0}, {"grey", 0x808080},  {"cyan", 0x00ffff},
    };
    if (name.starts_with('#')) return TryParse<Colour>(name);
    // The number holds red, green and blue in a byte each: 0xff8000 gives 255, 128 and 0, so about
    // 1, 0.5 and 0.
    for (const auto& [known, rgb] : names)
        if (known == name) return Colour{float(rgb >> 16) / 255, float(rgb >> 8 & 255) / 255, float(rgb & 255) / 255};
    return std::nullopt;
}

}  // namespace

std::string RichLabel::Escape(const std::string& text) {
    std::string escaped(IsolateBegin);
    for (const char c : text) {
        escaped += c;
        // The joiner after "<" keeps Read from finding a slash, "color=" or "link=" there, so the
        // sign shows as a letter.
        if (c == '<') escaped += Escaped;
    }
    return escaped.append(IsolateEnd);
}

Label::Shown RichLabel::Read(const std::string& text) const {
    Shown shown;
    struct Open {
        std::string tag;
        // An index and no pointer, as the spans move when their vector grows.
        size_t span;
    };
    std::vector<Open> open;
    const auto show = [&](std::string_view part) { shown.text += ToCharacters(part); };
    const auto close = [&](const std::string& tag) {
        // Finds the innermost open tag of this name. Others opened after it stay open, so tags may
        // overlap.
        const auto found = std::find_if(open.rbegin(), open.rend(), [&](const Open& o) { return o.tag == tag; });
        if (found == open.rend()) return false;
        shown.spans[found->span].end = uint32_t(shown.text.size());
        // Erase wants a forward iterator; base() points one behind, hence the step before it.
        open.erase(std::next(found).base());
        return true;
    };
    const auto begin = [&](std::string_view tag) {
        // The end stays at the highest number until an end tag comes, so an unclosed tag reaches
        // to the end of the text. It is entered only once the tag proves valid.
        Shown::Span span{uint32_t(shown.text.size()), ~0u, std::nullopt, ""};
        std::string name;
        if (tag.starts_with("color=")) {
            name = "color";
            span.colour = ColourNamed(tag.substr(6));
            if (!span.colour) return false;
        } else if (tag.starts_with("link=")) {
            name = "link";
            std::string_view id = tag.substr(5);
            // The length is checked so that a lone quote is not taken for both the opening and the
            // closing one.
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
        // Without a ">" the tag is empty, which begin refuses, so end + 1 is never used then.
        const std::string_view tag = end == rest.npos ? "" : rest.substr(1, end - 1);
        const bool isTag = tag.starts_with('/') ? close(std::string(tag.substr(1))) : begin(tag);
        // Only the "<" is shown and skipped, and the search goes on right behind it. In "<
        // <color=red>" the first one fails, yet the second is still found.
        if (!isTag) show(rest.substr(0, 1));
        rest.remove_prefix(isTag ? end + 1 : 1);
    }
    // The reversal after this makes the indices in open wrong, so no tag may be closed later.
    show(rest);
    // The innermost colour counts.
    std::reverse(shown.spans.begin(), shown.spans.end());
    return shown;
}

std::optional<std::string> RichLabel::LinkAt(Vec2 point, const Camera* camera) const {
    const auto local = Canvas::PointOn(*this, point, camera);
    if (!local) return std::nullopt;
    const TextLayout& layout = Layout();
    // Letters are placed relative to the layout's origin, so the point must be too.
    const Vec2 place = *local - Origin(layout);
    for (const TextLayout::Letter& letter : layout.Letters()) {
        if (!letter.place.Contains(place)) continue;
        // The index counts shown characters, without tags, just as the spans do; a span's end is
        // no longer part of it.
        for (const Shown::Span& span : WhatIsShown().spans)
            if (!span.link.empty() && letter.index >= span.first && letter.index < span.end) return span.link;
    }
    return std::nullopt;
}
