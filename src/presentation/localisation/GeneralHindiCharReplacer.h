// Hindi texts for fonts that keep letter combinations at codes of their own.
#pragma once

#include <optional>
#include <string>
#include <vector>

// A rule: all its combinations are replaced by the same text. Codes are hexadecimal numbers of characters.
struct CharacterAttributesHindi {
    std::string Character;  // the rule's name; some have a meaning
    bool Append = false, AppendBefore = false, AppendFirst = false, AppendStart = false;
    std::vector<std::string> CharacterCombinations;
    std::string CharacterHexValue = "missing";  // empty: the text is put together from what follows
    std::string CharacterHexValue2;
    std::string CharRetain, CharRetain2;  // a text, and the code of a dot
    std::string CharName;                 // a text or a code

    // None when a code that it needs is missing or broken.
    std::optional<std::string> Replacement() const;
};

// The rules of the text resource "HindiReplacement", which belongs to such a font. Without it texts stay as they are.
class GeneralHindiCharReplacer {
public:
    static constexpr const char* FontFile = "HindiReplacement";
    using Rules = std::vector<CharacterAttributesHindi>;

    static std::string FixText(const std::string& text) { return FixText(text, _pCharacterAttributes()); }
    static const Rules& _pCharacterAttributes();  // looked for once
    static void LoadAttributes();                 // looks again when there were none

    // Each rule works on what the ones before have left.
    static std::string FixText(std::string text, const Rules& rules);
    static std::optional<Rules> Load(const std::string& resource);

private:
    static inline std::optional<Rules> _characterAttributes;
};
