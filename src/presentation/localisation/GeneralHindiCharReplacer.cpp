/*
 * Loads replacement rules from a JSON resource and applies them to texts one after the other. Each
 * rule builds its replacement from character codes and plain text; FixText then puts it in place
 * of the rule's combinations. The static rules are shared and loaded at first use, while callers
 * with rules of their own pass them to FixText.
 */
#include "presentation/localisation/GeneralHindiCharReplacer.h"

#include <unicode/unistr.h>

#include <charconv>

#include "engine/core/CollectionExtensions.h"
#include "engine/data/ExtensionsJson.h"
#include "runtime/core/Describe.h"
#include "runtime/core/Resources.h"
#include "runtime/core/Text.h"
#include "runtime/core/ValueFiles.h"

DESCRIBE(CharacterAttributesHindi, void, Character, Append, AppendBefore, AppendFirst, AppendStart,
         CharacterCombinations, CharacterHexValue, CharacterHexValue2, CharRetain, CharRetain2, CharName)

namespace {

std::optional<std::string> Glyph(const std::string& code) {
    uint32_t number = 0;
    const char* end = code.data() + code.size();
    // The whole string has to be a hexadecimal number without prefix: "006B" gives "k", while
    // "0x6B" stops at the x and gives none. Surrogates and other numbers that are no characters
    // give none, too.
    if (code.empty() || std::from_chars(code.data(), end, number, 16).ptr != end || !U_IS_UNICODE_CHAR(number))
        return std::nullopt;
    std::string glyph;
    return icu::UnicodeString(UChar32(number)).toUTF8String(glyph);
}

}  // namespace

std::optional<std::string> CharacterAttributesHindi::Replacement() const {
    static const std::vector<std::string> withDot = {"ndh",   "ravo",  "ravi",   "rathi",  "shki",  "kriy",
                                                     "iksii", "dhrii", "sthree", "skriya", "nkriy", "ktrii"};
    // A single code wins over all the flags. The default "missing" is no hexadecimal number, so it
    // gives none.
    if (!CharacterHexValue.empty()) return Glyph(CharacterHexValue);
    if (!Append && !AppendBefore && !AppendFirst && !AppendStart) return CharName;
    // CharName is read as a code here, but Append and AppendBefore use it as plain text. Each code
    // is therefore checked only in the cases that need it.
    const auto second = Glyph(CharacterHexValue2), name = Glyph(CharName), dot = Glyph(CharRetain2);
    if (!second) return std::nullopt;
    if (Append) return CharName + *second;
    if (AppendBefore) return *second + CharName;
    if (!name) return std::nullopt;
    // Only AppendStart is left here: the retained text goes between the two characters.
    if (!AppendFirst) return *name + CharRetain + *second;
    if (CharName == "006B") return *second + *name;
    if (!CollectionExtensions::Contains(withDot, Character)) return *name + *second + CharRetain;
    if (!dot) return std::nullopt;
    Log::Info("dot " + *dot);
    // The dot comes before the retained text, except for "iksii", where it comes last.
    return *name + *second + (Character == "iksii" ? CharRetain + *dot : *dot + CharRetain);
}

std::string GeneralHindiCharReplacer::FixText(std::string text, const Rules& rules) {
    for (const CharacterAttributesHindi& rule : rules)
        for (const std::string& combination : rule.CharacterCombinations)
            if (text.find(combination) != std::string::npos)
                ReplaceAll(text, combination, rule.Replacement().value_or(combination));
    return text;
}

std::optional<GeneralHindiCharReplacer::Rules> GeneralHindiCharReplacer::Load(const std::string& resource) {
    const auto* file = Resources::Load<TextResource>(resource);
    if (!file) return std::nullopt;
    Rules rules;
    ReadContext context(resource);
    // Text that is not readable as JSON gives empty rules, not none; none means that the resource
    // is missing.
    if (const auto json = Extensions::LoadJson(file->Text())) ReadValue(TypeOf<Rules>(), &rules, *json, context);
    return rules;
}

void GeneralHindiCharReplacer::LoadAttributes() {
    // A failed load stores empty rules, so that _pCharacterAttributes has something to return and
    // does not search again for every text.
    if (!_characterAttributes || _characterAttributes->empty()) _characterAttributes = Load(FontFile).value_or(Rules());
}

const GeneralHindiCharReplacer::Rules& GeneralHindiCharReplacer::_pCharacterAttributes() {
    if (!_characterAttributes) LoadAttributes();
    return *_characterAttributes;
}
