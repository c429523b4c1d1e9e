/*
 * Hindi replacement rules are written as JSON into temporary assets and checked at three levels.
 * The first two tests pass a text straight through the rules. The third goes through the table of
 * texts, where the rules come from a fixed file and apply after they have been loaded. The last
 * runs a scene in which a component converts the text of the label beside it. Expected letters are
 * the characters whose hexadecimal codes stand in the rules, such as 0915 for क.
 */
#include <gtest/gtest.h>

#include "Messages.h"
#include "TestAssets.h"
#include "TestSaves.h"
#include "presentation/localisation/CharReplacerHindi.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"

namespace {

// Gives the rules their resource, then the text to them.
std::string Fixed(const std::string& text, const std::string& rules) {
    // Counts across all tests of the program, so that each call writes and loads a name of its own
    // (Rules1, Rules2 and so on) and can't meet the rules of an earlier call.
    static int count = 0;
    const TestAssets assets;
    const std::string name = "Rules" + std::to_string(++count);
    assets.Write("texts/" + name + ".json", "[" + rules + "]");
    return GeneralHindiCharReplacer::FixText(text, GeneralHindiCharReplacer::Load(name).value());
}

TEST(HindiTest, RulesReplaceCombinations) {
    // In the first case "ab" must win over "a" at the start, or a b would be left behind. In the
    // second the inserted "aa" isn't replaced again and the empty combination matches nothing. The
    // others fix the order of the parts: 6E is n, 41 is A, 6B is k and 2E is a full stop. With
    // AppendFirst, codes of four digits put A before k, while codes of two digits keep n before A.
    // The Character then decides whether the full stop stands before or after the retained "_".
    const struct {
        const char *rule, *text, *fixed;
    } cases[] = {
        {R"("CharacterHexValue": "0915", "CharacterCombinations": ["ab", "a"])", "abca", "कcक"},
        {R"("CharacterHexValue": "", "CharName": "aa", "CharacterCombinations": ["a", ""])", "a-a", "aa-aa"},
        {R"("CharacterHexValue": "", "Append": true, "CharName": "n", "CharacterHexValue2": "41",
            "CharacterCombinations": ["a"])",
         "a", "nA"},
        {R"("CharacterHexValue": "", "AppendBefore": true, "CharName": "n", "CharacterHexValue2": "41",
            "CharacterCombinations": ["a"])",
         "a", "An"},
        {R"("CharacterHexValue": "", "AppendStart": true, "CharName": "6E", "CharacterHexValue2": "41",
            "CharRetain": "_", "CharacterCombinations": ["a"])",
         "a", "n_A"},
        {R"("CharacterHexValue": "", "AppendFirst": true, "CharName": "006B", "CharacterHexValue2": "0041",
            "CharacterCombinations": ["a"])",
         "a", "Ak"},
        {R"("CharacterHexValue": "", "AppendFirst": true, "CharName": "6E", "CharacterHexValue2": "41",
            "CharRetain": "_", "CharacterCombinations": ["a"])",
         "a", "nA_"},
        {R"("CharacterHexValue": "", "AppendFirst": true, "CharName": "6E", "CharacterHexValue2": "41",
            "CharRetain": "_", "CharRetain2": "2E", "Character": "ravi", "CharacterCombinations": ["a"])",
         "a", "nA._"},
        {R"("CharacterHexValue": "", "AppendFirst": true, "CharName": "6E", "CharacterHexValue2": "41",
            "CharRetain": "_", "CharRetain2": "2E", "Character": "iksii", "CharacterCombinations": ["a"])",
         "a", "nA_."},
    };
    for (const auto& [rule, text, fixed] : cases) EXPECT_EQ(Fixed(text, "{" + std::string(rule) + "}"), fixed) << rule;
}

// The broken rule comes first and the working one after it, so "aB" proves two things: the a was
// left alone, and the rest of the list was still applied.
TEST(HindiTest, ARuleWithABrokenCodeIsSkipped) {
    const std::string works = R"({"CharacterHexValue": "42", "CharacterCombinations": ["b"]})";
    // In turn: no code at all, letters that aren't hexadecimal, a number one past the last Unicode
    // character (10FFFF), a missing second code, and a name that AppendStart has to read as a code
    // but can't.
    for (const char* broken : {
             R"("CharName": "x")",
             R"("CharacterHexValue": "zebra")",
             R"("CharacterHexValue": "110000")",
             R"("CharacterHexValue": "", "Append": true, "CharName": "x")",
             R"("CharacterHexValue": "", "AppendStart": true, "CharName": "?", "CharacterHexValue2": "41")",
         })
        EXPECT_EQ(Fixed("ab", R"({"CharacterCombinations": ["a"], )" + std::string(broken) + "}, " + works), "aB")
            << broken;
}

TEST(HindiTest, TheTableOfTextsUsesThemForHindiOnly) {
    TestAssets assets;
    TestSaves saves;
    assets.Write("texts/localisation.json", R"({"localisation": {"Languages": {"list": "EN"},
        "NAME": {"EN": "ab", "HI": "ab"}}})");
    EXPECT_EQ(LocalisationFacade::Instance().GetString("NAME", "HI"), "ab") << "there are no rules yet";
    assets.Write("texts/HindiReplacement.json", R"([{"CharacterHexValue": "0915", "CharacterCombinations": ["a"]}])");
    EXPECT_EQ(LocalisationFacade::Instance().GetString("NAME", "HI"), "ab") << "each text looks for them again";
    // The file alone changes nothing. The rules take effect for the table once this call has read
    // them, and then for HI but not for EN, although both texts are "ab".
    GeneralHindiCharReplacer::LoadAttributes();
    EXPECT_EQ(LocalisationFacade::Instance().GetString("NAME", "HI"), "कb");
    EXPECT_EQ(LocalisationFacade::Instance().GetString("NAME", "EN"), "ab");
}

TEST(HindiTest, AComponentConvertsWhatItsObjectShows) {
    TestAssets assets;
    assets.Write("texts/Own.json", R"([{"CharacterHexValue": "41", "CharacterCombinations": ["a"]}])");
    assets.WriteScene("Start", R"({"objects": [{"name": "Name", "components": [
        {"Label": {"_text": "banana"}}, {"CharReplacerHindi": {"FontFile": "Own"}}]}]})");
    Game::Start();
    Game::Step();
    auto* replacer = SceneObject::Find<CharReplacerHindi>();
    EXPECT_EQ(replacer->Object().Get<Label>()->Text(), "bAnAnA");
    // The label gets the converted text while OriginalText keeps what was passed in, so the
    // unconverted text isn't lost.
    replacer->UpdateTextRuntime("ahoy");
    EXPECT_EQ(replacer->Object().Get<Label>()->Text(), "Ahoy");
    EXPECT_EQ(replacer->OriginalText, "ahoy");
    Game::Stop();
}

}  // namespace
