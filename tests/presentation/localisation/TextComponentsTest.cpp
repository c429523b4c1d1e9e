/*
 * Scenes built from short JSON show how labels react to the language: which text they take, and
 * how Arabic changes their alignment, font, colour and the row beside them. Each test starts the
 * game and steps it once, so that the components have had a first frame before anything is
 * checked. A change of language reaches active components at once, while a flip asked for directly
 * waits for the next frame.
 */
#include <gtest/gtest.h>

#include "TestAssets.h"
#include "TestSaves.h"
#include "presentation/localisation/LocalisationFacade.h"
#include "presentation/localisation/TextLocalisation.h"
#include "presentation/localisation/ThreeLayerText.h"
#include "presentation/localisation/TovakUILocalize.h"
#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"

namespace {

class TextComponentsTest : public testing::Test {
protected:
    TextComponentsTest() {
        setenv("LC_ALL", "en_GB", 1);
        assets.Write("texts/localisation.json", R"({"localisation": {
            "Languages": {"list": "EN|DE|AR|HE|TH"},
            "GREETING": {"EN": "Ahoy", "DE": "Ahoi", "AR": "أهلا", "TH": "สวัสดี"}, "EMPTY": {"EN": ""}}})");
    }
    // Runs before the members are destroyed, so the game ends while its assets and saves still
    // exist.
    ~TextComponentsTest() override { Game::Stop(); }

    void Start(const std::string& objects) {
        assets.WriteScene("Start", R"({"objects": [)" + objects + "]}");
        Game::Start();
        Game::Step();
    }
    static void Speak(const char* language) { LocalisationFacade::Instance().language(language); }
    static Label& LabelOf(const char* name) { return *SceneObject::FindByName(name)->Get<Label>(); }

    TestAssets assets;
    TestSaves saves;
};

TEST_F(TextComponentsTest, LabelsShowTheTextOfTheirKey) {
    // An unknown key shows the facade's marker, and an empty text shows the key itself, so neither
    // leaves a blank label. A component without a key leaves the label's own text alone, and one
    // without a label beside it does no harm.
    Start(R"({"name": "Greeting", "components": [{"Label": {}}, {"TovakUILocalize": {"key": "GREETING"}}]},
             {"name": "Unknown", "components": [{"RichLabel": {}}, {"TovakUILocalize": {"key": "NOWHERE"}}]},
             {"name": "Empty", "components": [{"Label": {}}, {"TovakUILocalize": {"key": "EMPTY"}}]},
             {"name": "Own", "components": [{"Label": {"_text": "7"}}, {"TovakUILocalize": {}}]},
             {"name": "None", "components": [{"TovakUILocalize": {"key": "GREETING"}}]})");
    EXPECT_EQ(LabelOf("Greeting").Text(), "Ahoy");
    EXPECT_EQ(LabelOf("Unknown").Text(), "MISSING_NODE");
    EXPECT_EQ(LabelOf("Empty").Text(), "EMPTY");
    EXPECT_EQ(LabelOf("Own").Text(), "7");
    Speak("DE");
    EXPECT_EQ(LabelOf("Greeting").Text(), "Ahoi");

    SceneObject& greeting = LabelOf("Greeting").Object();
    // An inactive object misses the change and keeps its German text, then catches up as soon as
    // it is activated.
    greeting.SetActive(false);
    Speak("AR");
    EXPECT_EQ(greeting.Get<Label>()->Text(), "Ahoi");
    greeting.SetActive(true);
    EXPECT_EQ(greeting.Get<Label>()->Text(), "أهلا");
}

// The row stands behind the label, so that it gets its first frame later.
constexpr const char* CardAndRow = R"(
    {"name": "Card", "components": [
        {"Label": {"_text": "Ahoy", "_alignment": "TOP_LEFT", "_fontSize": 40, "_colour": "#2B1D1280",
                   "_style": "BOLD"}},
        {"TextLocalisation": {"_colourArabic": "#FF0000", "_enableAlignmentOverride": true,
                              "_enableBoldCorrection": true,
                              "_overrideFontSizeArabic": true, "_fontSizeArabic": 50, "_materialArabic": "Red",
                              "_forceMaterialArabic": false, "_materialThai": "Thai", "_doFlipLayout": true,
                              "_layoutFlipper": "#row"}}]},
    {"id": "row", "name": "Row", "rect": {"size": [300, 100]},
     "components": [{"HorizontalLayout": {"_childAlignment": "LEFT"}}, {"LayoutFlipper": {"_layout": "#row"}}],
     "children": [{"name": "First", "rect": {"size": [50, 50]}}, {"name": "Second", "rect": {"size": [50, 50]}}]})";

TEST_F(TextComponentsTest, ArabicTurnsLabelAndRowAroundAndOthersTurnThemBack) {
    assets.Write("data/Red.json", R"({"Material": {}})");
    assets.Write("data/Thai.json", R"({"Material": {}})");
    const auto xOf = [](const char* name) { return SceneObject::FindByName(name)->transform().LocalPosition().x; };
    setenv("LC_ALL", "ar_EG", 1);
    Start(CardAndRow);
    // The row's first frame comes later than the label's, so the turned positions need this second
    // step.
    Game::Step();
    const Label& label = LabelOf("Card");
    // A copy of the colour under Arabic, which Thai is expected to share. The label is held by
    // reference and so shows each later state.
    const Colour dark = label.GetColour();
    EXPECT_TRUE(label.ForcesRightToLeft());
    EXPECT_EQ(label.Alignment(), TextAlignment::TOP_RIGHT);
    EXPECT_EQ(label.GetStyle(), Label::Style::NORMAL);
    EXPECT_EQ(label.FontSize(), 50);
    EXPECT_EQ(label.GetColour().r, 1);
    // The Arabic colour replaces red, green and blue only. The alpha stays the label's own 80
    // hexadecimal, 128 / 255 or about 0.5.
    EXPECT_NEAR(label.GetColour().a, 0.5f, 0.01f);
    EXPECT_FALSE(label.FontMaterial()) << "the text has no Arabic letter";
    // The row is 300 wide around its middle, so its right edge is at 150. The first child, 50
    // wide, has its centre at 125 and the second at 75. Unturned, they mirror to -125 and -75.
    EXPECT_EQ(xOf("First"), 125);
    EXPECT_EQ(xOf("Second"), 75);

    Speak("TH");
    EXPECT_EQ(label.FontMaterial()->Name(), "Thai");
    EXPECT_EQ(label.GetColour(), dark);
    EXPECT_EQ(xOf("First"), 125);

    // Every override has to be undone from remembered values: left alignment, bold, size 40, and a
    // red of 2B hexadecimal, 43 / 255 or about 0.17.
    Speak("EN");
    EXPECT_FALSE(label.ForcesRightToLeft());
    EXPECT_EQ(label.Alignment(), TextAlignment::TOP_LEFT);
    EXPECT_EQ(label.GetStyle(), Label::Style::BOLD);
    EXPECT_EQ(label.FontSize(), 40);
    EXPECT_NEAR(label.GetColour().r, 0.17f, 0.01f);
    EXPECT_FALSE(label.FontMaterial());
    EXPECT_EQ(xOf("First"), -125) << "within the change, not a frame later";
    EXPECT_EQ(xOf("Second"), -75);
}

TEST_F(TextComponentsTest, TwoFlipsInAFrameChangeNothing) {
    Start(CardAndRow);
    auto* flipper = SceneObject::Find<LayoutFlipper>();
    const auto* row = SceneObject::Find<HorizontalLayout>();
    // A flip is only noted here and carried out in the next frame, so a second one before that
    // cancels the first.
    flipper->Flip();
    flipper->Flip();
    Game::Step();
    EXPECT_FALSE(row->IsReversed());
    flipper->Flip();
    EXPECT_FALSE(row->IsReversed());
    Game::Step();
    EXPECT_TRUE(row->IsReversed());
    // Reversing the order also mirrors the alignment, or the row would stay at the left side.
    EXPECT_EQ(row->ChildAlignment(), TextAlignment::RIGHT);
}

TEST_F(TextComponentsTest, LayersAgree) {
    // Both labels start empty, so the "3" can only have come from the component, which finds them
    // by their ids.
    Start(R"({"id": "a", "name": "Outline", "components": [{"Label": {}}]},
             {"id": "b", "name": "Face", "components": [{"Label": {}}]},
             {"name": "Count", "components": [
                 {"ThreeLayerText": {"_text": "3", "_txtOutline": "#a", "_txtNormal": "#b"}}]})");
    EXPECT_EQ(LabelOf("Outline").Text(), "3");
    SceneObject::Find<ThreeLayerText>()->_pText("2");
    EXPECT_EQ(LabelOf("Outline").Text(), "2");
    EXPECT_EQ(LabelOf("Face").Text(), "2");
}

}  // namespace
