// Values as text and back, always in the same form, whatever the system's language.
#pragma once

#include <concepts>
#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

struct Vec2;
struct Vec3;
struct Vec4;
struct Quat;
struct Colour;
struct Rect;

inline std::string ToText(const std::string& text) { return text; }
inline std::string ToText(std::string_view text) { return std::string(text); }
inline std::string ToText(const char* text) { return text; }
std::string ToText(bool value);  // "True", "False"
std::string ToText(char letter);
std::string ToText(float value);   // at most 7 significant digits: "0.1", "1E-05", "NaN", "-Infinity"
std::string ToText(double value);  // at most 15
template <std::integral T>
std::string ToText(T value) {
    return std::to_string(value);
}
std::string ToText(Vec2 value);  // "(1.00, 2.00)"
std::string ToText(Vec3 value);
std::string ToText(Vec4 value);
std::string ToText(Quat value);
std::string ToText(const Colour& value);
std::string ToText(const Rect& value);

// The shortest text that reads back as the very same number.
std::string RoundTripText(float value);
std::string RoundTripText(double value);

// None when it does not fit as a whole; blanks around it are allowed, group signs are not. For numbers,
// bool, and colours as "#RRGGBB" or "#RRGGBBAA".
template <class T>
std::optional<T> TryParse(std::string_view text);

// How a country writes numbers.
struct NumberFormat {
    std::string decimal = ".", group = ",", minus = "-";
    int laterGroups = 3;  // digits of all groups but the last: 12,34,567 in India

    // By a name such as "de-DE"; none when nobody knows it.
    static std::optional<NumberFormat> OfCulture(const std::string& name);
};

// Something to be put into a text: a number keeps its value, so that a format can shape it.
struct FormatArgument {
    template <class T>
    FormatArgument(const T& value) : text(ToText(value)) {
        // Of a float its decimal digits count, not what binary ones have made of them: 0.285 has its half.
        if constexpr (std::is_floating_point_v<T>) number = TryParse<long double>(text);
        else if constexpr (std::is_integral_v<T> && !std::is_same_v<T, bool> && !std::is_same_v<T, char>)
            number = value;
    }
    std::string text;
    std::optional<long double> number;
};

std::string FormatWith(const NumberFormat& signs, std::string_view pattern, std::span<const FormatArgument> arguments);

// Puts the arguments into "{0}", "{1:N0}" and so on. Formats of numbers: "0", "00", "0.0" (least digits before, digits
// behind the point), "0.0##" (further ones where they are not 0), "D2" (as "00"), "N0", "N1" (with group signs); halves
// are rounded away from zero. A placeholder that is broken or has no argument stays in the text.
template <class... Args>
std::string Format(std::string_view pattern, const Args&... arguments) {
    return FormatWith({}, pattern, std::vector<FormatArgument>{FormatArgument(arguments)...});
}

// The same with the signs of a country.
template <class... Args>
std::string Format(const NumberFormat& signs, std::string_view pattern, const Args&... arguments) {
    return FormatWith(signs, pattern, std::vector<FormatArgument>{FormatArgument(arguments)...});
}

std::string Upper(std::string_view text, const std::string& culture = "");  // by the rules of that language
std::string Lower(std::string_view text);
bool SameIgnoringCase(std::string_view a, std::string_view b);
std::string_view Trim(std::string_view text);
std::string_view WithoutByteOrderMark(std::string_view text);
std::string CleanUtf8(std::string_view text);  // what is no UTF-8 becomes U+FFFD
std::vector<std::string> Split(std::string_view text, char separator);
void ReplaceAll(std::string& text, std::string_view part, std::string_view by);
