// Places, texts and values of elements.
#include <gtest/gtest.h>

#include "InterfaceParty.h"
#include "Messages.h"
#include "TestAssets.h"
#include "runtime/interface/Canvas.h"
#include "runtime/interface/Font.h"
#include "runtime/interface/Label.h"
#include "runtime/interface/LayoutGroup.h"
#include "runtime/interface/LetterPicture.h"
#include "runtime/interface/RectangleTransform.h"
#include "runtime/interface/RichLabel.h"
#include "runtime/interface/Slider.h"
#include "runtime/interface/TextLayout.h"
#include "runtime/picture/Quads.h"

namespace {

using ElementsTest = InterfaceParty;

// Sizes count from the span of the anchors. Filling is stretched over its parent of 400 x 200, so
// -40 and -20 leave 360 x 180. Corner hangs with its pivot in the upper right corner, which is
// (200, 100) from the parent's middle.
TEST_F(ElementsTest, RectanglesHangInTheirParents) {
    Add(R"({"name": "Outer", "rect": {"size": [400, 200], "position": [100, 0]}, "children": [
        {"name": "Filling", "rect": {"anchors": [0, 0, 1, 1], "size": [-40, -20]}},
        {"name": "Corner", "active": false, "rect": {"anchors": [1, 1, 1, 1], "pivot": [1, 1], "size": [50, 30]}}]})");
    const Rect filling = Find("Filling").GetRect();
    EXPECT_EQ(filling.width, 360);
    EXPECT_EQ(filling.height, 180);
    EXPECT_EQ(Find("Corner").LocalPosition(), Vec3(200, 100, 0));  // also while inactive
    Find("Outer").SetSize({600, 200});
    EXPECT_EQ(Find("Filling").GetRect().width, 560);
    Find("Corner").SetLocalPosition({0, 0, 0});
    // The parent is 600 wide now, so the anchor lies at (300, 100), and the parent's middle is
    // (-300, -100) away from it.
    EXPECT_EQ(Find("Corner").AnchoredPosition(), Vec2(-300, -100));
    Find("Corner").SetInset(RectangleTransform::Edge::LEFT, 10, 80);
    // The left edge is at -300 and the inset adds 10. The pivot is on the right side, so the whole
    // width of 80 is added too, which gives -210.
    EXPECT_EQ(Find("Corner").LocalPosition().x, -300 + 10 + 80);
    RectangleTransform* copy = Clone(&Find("Outer"), root);
    // The copy must have the size after the change, 600 - 40, not the one of the description.
    EXPECT_EQ(static_cast<RectangleTransform*>(copy->FindChild("Filling"))->GetRect().width, 560);
}

// Two screens lie in one plane; world units are interface units, and a place leads back from the screen.
TEST_F(ElementsTest, PlacesAgreeBetweenScreenAndWorld) {
    // A has a canvas of its own that names no camera. The canvas found from B must still tell the
    // camera mode and the camera of the root.
    Add(R"({"name": "A", "rect": {"position": [10, 20]}, "components": [{"Canvas": {}}], "children": [{"name": "B", "rect": {}}]})");
    SceneObject& second = SceneObject::Create("Second");
    second.UseTransform<RectangleTransform>();
    second.Add<Canvas>().SetCamera(camera);
    Game::Step();
    EXPECT_EQ(second.transform().Position(), root->transform().Position());
    const Vec3 place = Find("A").Position();
    EXPECT_LT(Distance(place, root->transform().Position() + Vec3{10, 20, 0}), 1e-3f);
    const Vec3 screen = camera->WorldToScreen(place);
    // The screen is 1920 pixels wide and the camera shows 1080 units over 1080 pixels. One unit is
    // therefore one pixel, and 10 units right of the middle is 970.
    EXPECT_NEAR(screen.x, 960 + 10, 0.01f);
    EXPECT_LT(Distance(camera->ScreenToWorld(screen), place), 1e-2f);
    const Canvas* nearest = Canvas::Of(Find("B"));
    EXPECT_EQ(nearest->GetMode(), Canvas::Mode::CAMERA);
    EXPECT_EQ(nearest->GetCamera(), camera);
}

TEST_F(ElementsTest, TextsAreMeasuredWithoutAPicture) {
    Label& label =
        Add(R"({"name": "L", "rect": {"size": [200, 100]}, "components": [{"Label": {"_text": "Ahoy", "_fontSize": 40}}]})")
            .Get<Label>()[0];
    // The size is asked for right after the label is made, without a step of the game, so
    // measuring must not wait for drawing.
    const Vec2 size = label.TextSize();
    // A line is 1.2 times the font size high, 40 * 1.2 = 48. More than 90 below therefore means at
    // least two lines.
    EXPECT_NEAR(size.y, 48, 1);
    EXPECT_GT(size.x, 60);
    label.SetText("Ahoy, all hands on deck");
    EXPECT_GT(label.TextSize().y, 90);  // breaks
    EXPECT_LE(label.TextSize().x, 200.5f);
    // Without wrapping the same long text has to go back to the height of one line.
    label.SetWraps(false);
    EXPECT_NEAR(label.TextSize().y, 48, 1);
    label.SetText("أهلا");
    // The text is returned as it was set, whatever order its letters are drawn in.
    EXPECT_EQ(label.Text(), "أهلا");
    EXPECT_TRUE(Label::HoldsRightToLeft(label.Text()));
    EXPECT_FALSE(Label::HoldsRightToLeft("Ahoy"));
}

TEST_F(ElementsTest, ThaiAndChineseBreakBetweenWords) {
    Label& label = *Add(R"({"name": "L", "rect": {"size": [200, 100]}, "components": [{"Label": {"_fontSize": 40}}]})")
                        .Get<Label>();
    // Neither text has a space, so a layout that breaks at spaces alone would leave one line wider
    // than 200.
    for (const char* text : {"ยินดีต้อนรับโจรสลัดทุกคนสู่ทะเล", "欢迎来到海盗船长的大海欢迎来到"}) {
        label.SetText(text);
        EXPECT_LE(label.TextSize().x, 200.5f) << text;
        EXPECT_GT(label.TextSize().y, 90) << text;
    }
}

TEST_F(ElementsTest, JapaneseAndKoreanWordsStayWhole) {
    // The language is a static setting of the layouts, so it is set before anything is measured.
    TextLayout::Language = "ja-JP";
    Label& label = *Add(R"({"name": "L", "rect": {"size": [210, 100]}, "components": [{"Label": {"_fontSize": 40}}]})")
                        .Get<Label>();
    // The widest line of the longer text must be as wide as the word alone, which shows that the
    // break came at the word's end. With letters about 40 wide, five of them would fit into 210.
    // Filling the line of the second text would give about 200, while a break after its third
    // letter gives about 120.
    for (const auto& [word, text] : {std::pair("가라앉다", "가라앉다 가라앉다"), std::pair("勝った", "勝ったほうを")}) {
        label.SetText(word);
        const float width = label.TextSize().x;
        label.SetText(text);
        EXPECT_NEAR(label.TextSize().x, width, 4) << text;
    }
}

TEST_F(ElementsTest, ALineThatBeginsWithAForeignNameGoesTheWayOfItsParagraph) {
    const std::u32string text = U"אבגדהוזחטי Bess אב";
    // Just wide enough for the last two words, so that in the narrow case a line begins with the
    // Latin name although the paragraph runs from right to left.
    const float narrow = TextLayout(U"Bess אב", {.font = &Font::Usual()}).Size().x + 1;
    for (const float width : {0.f, narrow}) {
        const TextLayout layout(text, {.font = &Font::Usual(), .width = width});
        const auto leftOf = [&](char32_t letter) {
            // Letters are looked up by their index in the text, as their order in the layout may
            // differ. The Hebrew letter also stands at the beginning of the text, so rfind picks
            // the one after the name. The letter must be in the layout, because the result is used
            // without a check for the end.
            return std::ranges::find(layout.Letters(), text.rfind(letter), &TextLayout::Letter::index)->place.x;
        };
        EXPECT_GT(leftOf(U'B'), leftOf(U'א')) << "it is read from the right, at width " << width;
    }
}

TEST_F(ElementsTest, ForeignNamesLeaveTheOtherWordsInOrder) {
    // The second name starts with U+202E, which turns the writing direction of what follows it.
    // Escape has to keep that effect, and the direction of Hebrew letters, within the name.
    for (const char* const name : {"אב", "\u202Eab"}) {
        const std::u32string text = ToCharacters(RichLabel::Escape(name) + " sank " + RichLabel::Escape("גד"));
        const TextLayout layout(text, {.font = &Font::Usual()});
        const auto leftOf = [&](size_t letter) {
            return std::ranges::find(layout.Letters(), letter, &TextLayout::Letter::index)->place.x;
        };
        // From left to right come the first name, the word between and the second name. The check
        // with "nk" makes sure that the word itself is not turned around.
        EXPECT_LT(leftOf(text.find(U' ') - 2), leftOf(text.find(U"sank"))) << name;
        EXPECT_LT(leftOf(text.find(U"sank")), leftOf(text.find(U"nk"))) << name;
        EXPECT_LT(leftOf(text.find(U"nk")), leftOf(text.find(U'ד'))) << name;
    }
}

TEST_F(ElementsTest, ThereIsRoomForAnyNumberOfLetters) {
    const TextLayout first(U"Ahoy", {.font = &Font::Usual()});
    const Rect place = first.Letters().front().uv;
    // Asks for 1280 different letters, 64 at a time, to put the shared letter picture under
    // pressure. At 0x5000, after 576 of them, the first text must still have its old place.
    for (char32_t c = 0x4E00; c < 0x5300; c += 64) {
        std::u32string text;
        for (char32_t i = 0; i < 64; ++i) text += c + i;
        EXPECT_EQ(TextLayout(text, {.font = &Font::Usual()}).Letters().size(), text.size());
        if (c == 0x5000) EXPECT_EQ(first.Letters().front().uv, place) << "what is drawn already would show others";
    }
    EXPECT_EQ(first.Letters().size(), 4u);
    // Reading Letters again after its place was given away brings the letters back elsewhere.
    // Callers therefore have to ask again and not keep old uv values.
    EXPECT_NE(first.Letters().front().uv, place);  // it was asked for again
    // The uv values are pixels of the picture. The column at x + width is the first one right of
    // the letter and must be empty.
    for (const auto& [x, y, width, height] : {first.Letters()[0].uv, first.Letters()[1].uv})
        for (int row = 0; row < int(height); ++row)
            EXPECT_EQ(QuadBatch::Letters->Pixel(int(x + width), int(y) + row).a, 0) << "lines would show beside it";
}

TEST_F(ElementsTest, LettersTellHowFarTheirOutlineIs) {
    const Rect bar = TextLayout(U"|", {.font = &Font::Usual()}).Letters().front().uv;
    const Texture& picture = *QuadBatch::Letters;
    const auto at = [&](int x) { return picture.Pixel(int(bar.x) + x, int(bar.Centre().y)).a * 255; };
    // The alpha value is a distance to the outline: it rises by 128 / Spread from pixel to pixel
    // and passes 128 inside the bar. The outermost pixels are left out of the comparison.
    for (int x = 2; x < LetterPicture::Spread; ++x) EXPECT_NEAR(at(x) - at(x - 1), 128 / LetterPicture::Spread, 1) << x;
    EXPECT_GT(at(LetterPicture::Spread + 1), 128);
}

TEST_F(ElementsTest, NoWordIsWrittenInTwoFonts) {
    assets.Write("data/Fonts/Title.json", R"({"Font": {"_files": ["lobster.otf", "NotoSans-Bold.ttf"]}})");
    const auto widthIn = [&](const char* text, Font* font) {
        return TextLayout(ToCharacters(text), {.font = font}).Size().x;
    };
    Font* title = Resources::Load<Font>("Fonts/Title");
    // The same width as in the usual font means that the first file gave no letter to this phrase.
    // "Ahoy!" differs in width, so the first file is used where it can write the whole text.
    EXPECT_EQ(widthIn("Làm rồi!", title), widthIn("Làm rồi!", &Font::Usual()));
    EXPECT_NE(widthIn("Ahoy!", title), widthIn("Ahoy!", &Font::Usual()));
}

TEST_F(ElementsTest, ACanvasFillsThePictureThatItsCameraDraws) {
    camera->SetTarget(Resources::Make<RenderTexture>(400, 200));
    Game::Step();
    // The picture is twice as wide as high. The height of a canvas is fixed, so its width follows
    // as 2 * Canvas::Height, once a step has passed.
    EXPECT_EQ(static_cast<RectangleTransform&>(root->transform()).GetRect().width, 2 * Canvas::Height);
}

TEST_F(ElementsTest, TagsAreReadAndNamesAreNot) {
    // Makes a new label for each text and turns wrapping off, so the width is that of a single
    // line and depends on nothing measured before.
    const auto widthOf = [&](const std::string& text) {
        SceneObject& object = SceneObject::Create("text", root);
        object.UseTransform<RectangleTransform>();
        auto& label = object.Add<RichLabel>();
        label.SetWraps(false);
        label.SetText(text);
        return label.TextSize().x;
    };
    // Tags that are understood take no room, also when they are nested. Bold ones show that they
    // act, as the letters get wider.
    EXPECT_EQ(widthOf("<color=#FF0000>Bess</color>"), widthOf("Bess"));
    EXPECT_EQ(widthOf("<link=a><color=white>Be</color>ss</link>"), widthOf("Bess"));
    EXPECT_GT(widthOf("<b>Bess</b>"), widthOf("Bess"));
    // Escaped tags are shown as letters, which makes the text far longer than the four letters of
    // the name.
    EXPECT_GT(widthOf(RichLabel::Escape("<color=white>Bess</color>")), 2 * widthOf("Bess"));
    EXPECT_EQ(widthOf(RichLabel::Escape("4 Bess!")), widthOf("4 Bess!"));
    // A closing tag without its opening one and a single < do not swallow the name, and some of it
    // is shown as text.
    EXPECT_GT(widthOf("</color>Bess<"), widthOf("Bess"));
}

TEST_F(ElementsTest, LayoutsPlaceWhatIsActive) {
    Add(R"({"name": "Row", "rect": {"size": [10, 10]}, "components": [
            {"HorizontalLayout": {"_spacing": 10, "_padding": [5, 5, 0, 0], "_fitsContent": true, "_childAlignment": "LEFT"}}],
        "children": [{"name": "A", "rect": {"size": [50, 20]}}, {"name": "B", "active": false, "rect": {"size": [50, 20]}},
                     {"name": "C", "rect": {"size": [30, 40]}}]})");
    LayoutGroup::RebuildLayout(Find("Row"));
    // 5 + 50 + 10 + 30 + 5 = 100. B is off and adds neither its width nor a gap.
    EXPECT_EQ(Find("Row").GetRect().width, 100);
    EXPECT_EQ(Find("Row").GetRect().height, 40);
    // The row begins at -50 and the padding puts A from -45 to 5, so its middle is -20. After the
    // gap, C goes from 15 to 45 with its middle at 30.
    EXPECT_EQ(Find("A").LocalPosition(), Vec3(-20, 0, 0));
    EXPECT_EQ(Find("C").LocalPosition(), Vec3(30, 0, 0));
}

TEST_F(ElementsTest, LayoutsBeginNewLinesAndLeaveGuestsAlone) {
    Add(R"({"name": "Grid", "rect": {}, "components": [{"HorizontalLayout": {"_spacing": 10, "_perLine": 2, "_fitsContent": true}}],
        "children": [{"name": "A", "rect": {"size": [50, 20]}}, {"name": "B", "rect": {"size": [50, 20]}},
                     {"name": "Guest", "rect": {"size": [500, 500]}, "components": [{"OutsideLayout": {}}]},
                     {"name": "C", "rect": {"size": [50, 20]}}]})");
    LayoutGroup::RebuildLayout(Find("Grid"));
    // Two in a line make 50 + 10 + 50 = 110, and two lines make 20 + 10 + 20 = 50. The guest of
    // 500 x 500 counts for nothing, and C takes the place it would have had.
    EXPECT_EQ(Find("Grid").GetRect().Size(), Vec2(110, 50));
    EXPECT_EQ(Find("A").LocalPosition(), Vec3(-30, 15, 0));
    EXPECT_EQ(Find("B").LocalPosition(), Vec3(30, 15, 0));
    // The second line starts at the left again: -55 + 25 = -30 across and -25 + 10 = -15 down.
    EXPECT_EQ(Find("C").LocalPosition(), Vec3(-30, -15, 0));
    EXPECT_EQ(Find("Guest").LocalPosition(), Vec3());
}

TEST_F(ElementsTest, SlidersLimitTheirValue) {
    Slider& slider = *Add(R"({"name": "S", "rect": {}, "components": [{"Slider": {"_maximum": 10}}]})").Get<Slider>();
    std::vector<float> told;
    slider._onChanged.Add([&](float value) { told.push_back(value); });
    // The second 4 changes nothing and is not told. 99 is cut to the maximum of 10, and a value
    // that is no number becomes 0.
    for (const float value : {4.f, 4.f, 99.f, std::nanf("")}) slider.SetValue(value);
    EXPECT_THAT(told, testing::ElementsAre(4, 10, 0));
}

TEST(FontTest, ABrokenOneGivesOneLineAndTheUsualLetters) {
    TestAssets assets;
    assets.Write("data/Fonts/Broken.json", R"({"Font": {"_files": ["nowhere.ttf"]}})");
    const Font* font = Resources::Load<Font>("Fonts/Broken");
    ASSERT_TRUE(font);
    // Collects messages from here on, after the font was loaded, so the complaint has to come from
    // asking for the faces. Asking twice must give it once.
    Messages messages;
    for (int i = 0; i < 2; ++i) EXPECT_EQ(font->Faces(), Font::Usual().Faces());
    EXPECT_FALSE(font->Faces().empty());
    EXPECT_EQ(messages.texts, std::vector<std::string>{"The font nowhere.ttf is missing or broken"});
}

}  // namespace
