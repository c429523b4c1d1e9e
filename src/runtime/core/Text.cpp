/*
 * Turns values into text and text back into values, fills arguments into patterns, and changes or
 * compares letters. A pattern goes from FormatWith to Filled for each placeholder, then to
 * ParseShape, which reads the format, and to Shaped, which writes the digits. Numbers are written
 * and read by fmt and charconv, which take no notice of the system's language; the signs of a
 * country come in only through a NumberFormat. Work on letters goes through ICU, as UTF-16 and
 * back. Nothing is kept between calls.
 */
#include "runtime/core/Text.h"

#include <fmt/format.h>
#include <unicode/decimfmt.h>
#include <unicode/locid.h>
#include <unicode/uchar.h>
#include <unicode/unistr.h>

#include <charconv>
#include <cmath>

#include "runtime/core/Maths.h"

// ---- to text ----

std::string ToText(bool value) { return value ? "True" : "False"; }
std::string ToText(char letter) { return std::string(1, letter); }

namespace {

// NaN and the infinities are caught first because fmt's G would write NAN and INF. The float
// nearest to 0.1 is about 0.100000001: with 7 digits it comes out as 0.1, with 9 the rest would
// show.
template <class T>
std::string GeneralText(T value, int digits) {
    if (std::isnan(value)) return "NaN";
    if (std::isinf(value)) return value > 0 ? "Infinity" : "-Infinity";
    return fmt::format("{:.{}G}", value, digits);
}

template <class... Floats>
std::string ListText(Floats... numbers) {
    const float list[] = {numbers...};
    std::string text = "(";
    // Before the first number the text is just the bracket, of size 1, so no comma is put there.
    for (const float number : list) text += fmt::format("{}{:.2f}", text.size() > 1 ? ", " : "", number);
    return text + ")";
}

template <class T>
std::string ShortestText(T value) {
    // Without a precision, to_chars picks the fewest digits that still read back as the same
    // number. Even the longest double needs far fewer than 64 letters, so only the end is used.
    char buffer[64];
    return std::string(buffer, std::to_chars(buffer, buffer + sizeof(buffer), value).ptr);
}

}  // namespace

std::string ToText(float value) { return GeneralText(value, 7); }
std::string ToText(double value) { return GeneralText(value, 15); }
std::string ToText(Vec2 value) { return ListText(value.x, value.y); }
std::string ToText(Vec3 value) { return ListText(value.x, value.y, value.z); }
std::string ToText(Vec4 value) { return ListText(value.x, value.y, value.z, value.w); }
std::string ToText(Quat value) { return ListText(value.x, value.y, value.z, value.w); }
std::string ToText(const Colour& value) { return ListText(value.r, value.g, value.b, value.a); }
std::string ToText(const Rect& value) { return ListText(value.x, value.y, value.width, value.height); }
std::string RoundTripText(float value) { return ShortestText(value); }
std::string RoundTripText(double value) { return ShortestText(value); }

// ---- formats ----

namespace {

// What a format asks for, in one form for all kinds: "0.0##" becomes 1 digit, 3 decimals and 1
// least decimal; "N0" becomes 1, 0, 0 and grouped.
struct NumberShape {
    int leastDigits = 1, decimals = 0;
    int leastDecimals = 0;  // further ones are left out where they are 0
    bool isGrouped = false;
};

std::optional<NumberShape> ParseShape(std::string_view format) {
    NumberShape shape;
    if (format.starts_with('N') || format.starts_with('n')) {
        // A lone N means two decimals. The count is read as uint8_t, so "N-1" and "N300" fail here
        // already, and "N16" at the limit below.
        const auto decimals = format.size() == 1 ? 2 : TryParse<uint8_t>(format.substr(1));
        if (!decimals || *decimals > 15) return std::nullopt;
        return NumberShape{1, *decimals, *decimals, true};
    }
    if (format.starts_with('D') || format.starts_with('d')) {
        const auto digits = format.size() == 1 ? 1 : TryParse<uint8_t>(format.substr(1));
        return digits && *digits <= 30 ? std::optional(NumberShape{*digits}) : std::nullopt;
    }
    // Without a point, dot is the length: whole is then the entire format and part is empty.
    const size_t dot = std::min(format.find('.'), format.size());
    const std::string_view whole = format.substr(0, dot), part = format.substr(std::min(dot + 1, format.size()));
    if (whole.empty() || (whole.size() + part.size()) > 30) return std::nullopt;
    const size_t certain = std::min(part.find_first_not_of('0'), part.size());
    // Before the point only 0 may stand, behind it zeros and then #. "0.0#0" fails because a 0
    // follows the #, "0.0.0" because of its second point.
    if (whole.find_first_not_of('0') != whole.npos || part.find_first_not_of('#', certain) != part.npos)
        return std::nullopt;
    shape.leastDigits = int(whole.size());
    shape.decimals = int(part.size());
    shape.leastDecimals = int(certain);
    return shape;
}

// Makes the wanted decimals whole digits, rounds once, and cuts the digits apart again. 1234.5 as
// "N2" becomes 123450, then "1234" and "50", then "1,234.50".
std::string Shaped(long double number, const NumberShape& shape, const NumberFormat& signs) {
    const long double rounded = std::round(number * std::pow(10.0L, shape.decimals));
    std::string digits = fmt::format("{:.0f}", std::abs(rounded));
    // Both cuts below need enough digits: 0.05 as "0.00" gives "5", filled up to "005" and cut
    // into "0" and "05".
    digits.insert(0, size_t(std::max(0, shape.leastDigits + shape.decimals - int(digits.size()))), '0');
    std::string text = digits.substr(0, digits.size() - size_t(shape.decimals));
    // From right to left, so that a sign put in does not shift the places still to come. With
    // laterGroups 2, 1234567 gets its signs at 4 and then at 2: 12,34,567.
    if (shape.isGrouped)
        for (int at = int(text.size()) - 3; at > 0; at -= signs.laterGroups) text.insert(size_t(at), signs.group);
    std::string part = digits.substr(digits.size() - size_t(shape.decimals));
    while (int(part.size()) > shape.leastDecimals && part.ends_with('0')) part.pop_back();
    if (!part.empty()) text += signs.decimal + part;
    // The rounded number decides, so -0.4 as "0" gives "0" and not "-0".
    return rounded < 0 ? signs.minus + text : text;
}

// None when the placeholder is broken.
std::optional<std::string> Filled(std::string_view placeholder, std::span<const FormatArgument> arguments,
                                  const NumberFormat& signs) {
    const size_t colon = placeholder.find(':');
    const auto index = TryParse<uint32_t>(placeholder.substr(0, colon));
    if (!index || *index >= arguments.size()) return std::nullopt;
    const FormatArgument& argument = arguments[*index];
    // Text, NaN and infinity come out as they are, whatever the format says. So does a number
    // without a format: the signs of a country do not reach it.
    if (colon == std::string_view::npos || !argument.number || !std::isfinite(*argument.number)) return argument.text;
    const auto shape = ParseShape(placeholder.substr(colon + 1));
    return shape ? std::optional(Shaped(*argument.number, *shape, signs)) : std::nullopt;
}

}  // namespace

std::string FormatWith(const NumberFormat& signs, std::string_view pattern, std::span<const FormatArgument> arguments) {
    std::string text;
    while (!pattern.empty()) {
        const size_t open = pattern.find('{');
        const size_t close = open == std::string_view::npos ? open : pattern.find('}', open);
        // Without a closing brace nothing more can be filled, and the rest is added unchanged at
        // the end.
        if (close == std::string_view::npos) break;
        const auto filled = Filled(pattern.substr(open + 1, close - open - 1), arguments, signs);
        text += pattern.substr(0, open);
        // Behind a broken one the search goes on with its next letter: "{{0}".
        text += filled ? *filled : "{";
        // What was filled in is already in the result and is not searched again, so braces within
        // an argument stay.
        pattern.remove_prefix(filled ? close + 1 : open + 1);
    }
    return text += pattern;
}

// ---- from text ----

std::string_view Trim(std::string_view text) {
    // Only these ASCII blanks count, not a no-break space. The result is a view into the caller's
    // text and must not outlive it.
    constexpr std::string_view blanks = " \t\r\n\v\f";
    const size_t begin = text.find_first_not_of(blanks);
    return begin == std::string_view::npos ? "" : text.substr(begin, text.find_last_not_of(blanks) - begin + 1);
}

std::string_view WithoutByteOrderMark(std::string_view text) {
    constexpr std::string_view mark = "\xEF\xBB\xBF";
    return text.starts_with(mark) ? text.substr(mark.size()) : text;
}

// Gives one part more than there are separators: "a,,b" has an empty one in the middle, and an
// empty text gives a single empty part.
std::vector<std::string> Split(std::string_view text, char separator) {
    std::vector<std::string> parts;
    for (size_t end; (end = text.find(separator)) != std::string_view::npos; text.remove_prefix(end + 1))
        parts.emplace_back(text.substr(0, end));
    parts.emplace_back(text);
    return parts;
}

void ReplaceAll(std::string& text, std::string_view part, std::string_view by) {
    // An empty part would be found again at every step, without end.
    if (part.empty()) return;
    // Goes on behind what was put in, so that replacing "a" by "aa" comes to an end.
    for (size_t at = 0; (at = text.find(part, at)) != text.npos; at += by.size()) text.replace(at, part.size(), by);
}

template <class T>
std::optional<T> TryParse(std::string_view text) {
    text = Trim(text);
    if constexpr (std::is_same_v<T, bool>) {
        if (SameIgnoringCase(text, "true")) return true;
        return SameIgnoringCase(text, "false") ? std::optional(false) : std::nullopt;
    } else {
        // from_chars knows no plus, so one is taken off. "+-5" keeps its plus and fails for that.
        if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
        T value{};
        const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
        // from_chars stops at the first letter that does not fit, so the end is compared too:
        // "12px" gives none, as does a number beyond the range of T.
        return error == std::errc() && end == text.data() + text.size() ? std::optional(value) : std::nullopt;
    }
}
template <>
std::optional<Colour> TryParse(std::string_view text) {
    text = Trim(text);
    if (!text.starts_with('#') || (text.size() != 7 && text.size() != 9)) return std::nullopt;
    uint32_t bits = 0;
    const auto [end, error] = std::from_chars(text.data() + 1, text.data() + text.size(), bits, 16);
    if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
    // A colour without alpha is made opaque: #FF8000 becomes FF8000FF, so red is 1, green 128/255,
    // blue 0 and alpha 1.
    if (text.size() == 7) bits = bits << 8 | 0xFF;
    const auto channel = [bits](int shift) { return float(bits >> shift & 0xFF) / 255; };
    return Colour{channel(24), channel(16), channel(8), channel(0)};
}
// The template's body is in this file alone, so a type that other files parse needs its line here.
template std::optional<bool> TryParse(std::string_view);
template std::optional<int8_t> TryParse(std::string_view);
template std::optional<uint8_t> TryParse(std::string_view);
template std::optional<int16_t> TryParse(std::string_view);
template std::optional<uint16_t> TryParse(std::string_view);
template std::optional<int32_t> TryParse(std::string_view);
template std::optional<uint32_t> TryParse(std::string_view);
template std::optional<int64_t> TryParse(std::string_view);
template std::optional<uint64_t> TryParse(std::string_view);
template std::optional<float> TryParse(std::string_view);
template std::optional<double> TryParse(std::string_view);
template std::optional<long double> TryParse(std::string_view);

// ---- letters ----

namespace {

// Malformed bytes become U+FFFD on the way, which is all that CleanUtf8 relies on.
icu::UnicodeString FromUtf8(std::string_view text) {
    return icu::UnicodeString::fromUTF8(icu::StringPiece(text.data(), int32_t(text.size())));
}

}  // namespace

// Works on the whole text, as its length can change: "ß" becomes "SS". With "tr" as culture, "i"
// becomes "İ".
std::string Upper(std::string_view text, const std::string& culture) {
    std::string upper;
    return FromUtf8(text).toUpper(icu::Locale(culture.c_str())).toUTF8String(upper);
}
std::string Lower(std::string_view text) {
    std::string lower;
    // The root locale keeps the result the same on every system.
    return FromUtf8(text).toLower(icu::Locale::getRoot()).toUTF8String(lower);
}
std::string CleanUtf8(std::string_view text) {
    std::string clean;
    return FromUtf8(text).toUTF8String(clean);
}
std::optional<NumberFormat> NumberFormat::OfCulture(const std::string& name) {
    // ICU calls do nothing once this holds a failure, so an earlier one leaves no format, and the
    // check below catches it.
    UErrorCode error = U_ZERO_ERROR;
    icu::Locale locale = icu::Locale::forLanguageTag(name, error);
    locale.setUnicodeKeywordValue("nu", "latn", error);  // the digits that we write
    const std::unique_ptr<icu::NumberFormat> any(icu::NumberFormat::createInstance(locale, error));
    const auto* format = dynamic_cast<icu::DecimalFormat*>(any.get());
    // An unknown name gets the format of another language.
    if (!format || std::strcmp(format->getLocale(ULOC_VALID_LOCALE, error).getLanguage(), locale.getLanguage()) != 0 ||
        !*locale.getLanguage())
        return std::nullopt;
    using Symbols = icu::DecimalFormatSymbols;
    const auto sign = [&](Symbols::ENumberFormatSymbol symbol) {
        std::string text;
        return format->getDecimalFormatSymbols()->getConstSymbol(symbol).toUTF8String(text);
    };
    // ICU gives no second group size where all groups are alike; 3 is taken then.
    return NumberFormat{sign(Symbols::kDecimalSeparatorSymbol), sign(Symbols::kGroupingSeparatorSymbol),
                        sign(Symbols::kMinusSignSymbol),
                        format->getSecondaryGroupingSize() > 0 ? format->getSecondaryGroupingSize() : 3};
}

// Compares folded letters, not lower-case ones, so "STRASSE" equals "straße".
bool SameIgnoringCase(std::string_view a, std::string_view b) {
    return FromUtf8(a).caseCompare(FromUtf8(b), U_FOLD_CASE_DEFAULT) == 0;
}
