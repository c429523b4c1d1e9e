/*
 * These tests read the real table of texts rather than a made-up one. Its tree is flattened into
 * keys such as "SCREEN.TITLE", each with its texts by language, and all keys are then checked for
 * missing languages, lost placeholders and letters the font can't draw. One test runs the script
 * that joins the text files instead, to see that it reports a group given twice.
 */
#include <gmock/gmock.h>
#include <unicode/uchar.h>

#include <set>

#include "Programs.h"
#include "runtime/core/JsonNode.h"
#include "runtime/core/Resources.h"
#include "runtime/interface/Font.h"
#include "runtime/interface/TextLayout.h"

// The texts that the game is packaged with. A failure names the key and the language to look at.
namespace {

using Texts = std::map<std::string, std::string>;  // of a key, by language

// A member that is a string is taken as a language with its text, and anything else as a further
// level of the key. A group may hold both.
void Collect(const JsonNode& node, const std::string& path, std::map<std::string, Texts>& keys) {
    for (const auto& [name, member] : node.Members())
        if (member->GetKind() == JsonNode::Kind::String) keys[path][name] = member->Text();
        else Collect(*member, path.empty() ? name : path + "." + name, keys);
}

JsonNode::Ptr Table() { return Resources::ReadJson("texts/localisation.json")->Member("localisation"); }

std::map<std::string, Texts> AllKeys() {
    std::map<std::string, Texts> keys;
    Collect(*Table(), "", keys);
    // The list of languages is itself a string, so it would otherwise pass for a key with a
    // language called "list".
    keys.erase("Languages");
    return keys;
}

// Being a set, it ignores order and repetition: "{1} by {0}" matches "{0}: {1}", since a
// translation may need another word order.
std::set<std::string> Placeholders(const std::string& text) {
    std::set<std::string> found;
    for (size_t at = 0; (at = text.find('{', at)) != std::string::npos; ++at)
        found.insert(text.substr(at, text.find('}', at) - at + 1));
    return found;
}

TEST(PackagedTextsTest, EveryKeyHasATextInEveryLanguage) {
    const auto listed = Split(Table()->Member("Languages")->Member("list")->Text(), '|');
    const std::set<std::string> languages(listed.begin(), listed.end());
    for (const auto& [key, texts] : AllKeys()) {
        // An empty text counts as missing. The sets must be equal, so a language outside the list
        // fails as well.
        std::set<std::string> present;
        for (const auto& [language, text] : texts)
            if (!text.empty()) present.insert(language);
        EXPECT_THAT(present, testing::ContainerEq(languages)) << key;
    }
}

// Many JSON readers keep only the last of two equal names, which would drop DEEP silently. The
// script's error output is joined to its normal output so that the warning is caught wherever it
// is written.
TEST(PackagedTextsTest, NoneIsLostUnseenWhenItsGroupStandsTwiceInAFile) {
    const std::string output = OutputOf(R"(folder=$(mktemp -d)
        echo '{ "SEA": { "DEEP": { "EN": "Deep" } }, "SEA": { "WIDE": { "EN": "Wide" } } }' >"$folder/sea.json"
        scripts/join_texts.sh "$folder/all" "$folder/sea.json" 2>&1
        rm -r "$folder")");
    EXPECT_THAT(output, testing::HasSubstr("sea.json: SEA.DEEP"));
}

// English is the measure, and at() throws for a key without it.
TEST(PackagedTextsTest, NoTranslationLosesAPlaceholder) {
    for (const auto& [key, texts] : AllKeys())
        for (const auto& [language, text] : texts)
            EXPECT_EQ(Placeholders(text), Placeholders(texts.at("EN"))) << key << " in " << language << ": " << text;
}

TEST(PackagedTextsTest, TheFontsHoldEveryLetter) {
    for (const auto& [key, texts] : AllKeys())
        for (const auto& [language, text] : texts)
            for (const char32_t letter : ToCharacters(text))
                EXPECT_TRUE(letter == '\n' || Font::Usual().Holds(letter) ||
                            u_hasBinaryProperty(letter, UCHAR_DEFAULT_IGNORABLE_CODE_POINT))
                    << key << " in " << language << ": U+" << std::hex << uint32_t(letter) << " in " << text;
}

}  // namespace
