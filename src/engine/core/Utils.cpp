#include "engine/core/Utils.h"

#include <cctype>

#include "engine/core/Extensions.h"
#include "runtime/core/Text.h"

namespace Utils {

namespace {

bool IsUpper(char c) { return c >= 'A' && c <= 'Z'; }
bool IsLower(char c) { return c >= 'a' && c <= 'z'; }
bool IsDigit(char c) { return c >= '0' && c <= '9'; }

}  // namespace

std::string MakeSafeIDStr(std::string unsafeIDStr) {
    std::string safe;
    for (const char c : unsafeIDStr) {
        if ((c & 0xC0) == 0x80) continue;  // a letter of several bytes is one character
        safe += IsUpper(c) || IsLower(c) || IsDigit(c) ? c : '_';
    }
    return safe;
}

std::string MemSizeToString(int64_t bytes, std::string_view numberFormat, int minSuffixLength) {
    static constexpr const char* suffixes[] = {"B", "KB", "MB", "GB", "TB"};
    double size = double(bytes);
    size_t index = 0;
    for (; std::abs(size) >= 1024 && index + 1 < std::size(suffixes); ++index) size /= 1024;
    std::string suffix = suffixes[index];
    suffix.resize(std::max(suffix.size(), size_t(std::max(0, minSuffixLength))), ' ');
    return Format("{0:" + std::string(numberFormat) + "} ", size) + suffix;
}

std::string FormatLikeInspectorVariable(std::string_view fieldName) {
    fieldName.remove_prefix(std::min(fieldName.find_first_not_of('_'), fieldName.size()));
    std::string label;
    for (size_t i = 0; i < fieldName.size(); ++i) {
        const char a = i ? fieldName[i - 1] : ' ', b = fieldName[i],
                   c = i + 1 < fieldName.size() ? fieldName[i + 1] : ' ';
        const bool isJoined = a == '_' || b == '_' || c == '_' || (IsDigit(b) && (IsDigit(a) || IsUpper(a)));
        const bool begins = i == 0 || (!isJoined && IsUpper(b) && (IsLower(a) || IsLower(c)));
        if (begins && i) label += ' ';
        label += begins ? char(std::toupper(static_cast<unsigned char>(b))) : b;
    }
    return label;
}

Texture& GetSolidTexture(Colour colour, int width, int height) {
    Texture& texture = Resources::Make<Texture>(width, height);
    for (int y = 0; y < texture.Height(); ++y)
        for (int x = 0; x < texture.Width(); ++x) texture.SetPixel(x, y, colour);
    texture.Upload();
    return texture;
}

std::vector<std::string> GetWildcardPatternParts(std::string_view pattern, char wildcard) {
    return Split(pattern, wildcard);
}

bool TextMatchesWildcardPattern(std::string_view text, const std::vector<std::string>& patternParts) {
    if (patternParts.empty() || !text.starts_with(patternParts.front())) return false;
    int at = int(patternParts.front().size());
    for (size_t i = 1; i + 1 < patternParts.size(); ++i) {
        if (patternParts[i].empty()) continue;
        const int found = Extensions::SafeIndexOf(text, patternParts[i], at);
        if (found < 0) return false;
        at = found + int(patternParts[i].size());
    }
    return text.ends_with(patternParts.back());
}

bool TextMatchesWildcardPattern(std::string_view text, std::string_view pattern, char wildcard) {
    return TextMatchesWildcardPattern(text, GetWildcardPatternParts(pattern, wildcard));
}

}  // namespace Utils
