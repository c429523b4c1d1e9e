// What buttons and their like do under a finger.
#include <thread>

#include "Messages.h"
#include "WidgetsParty.h"
#include "presentation/screens/ButtonEffects.h"
#include "presentation/screens/HyperlinkHandler.h"
#include "presentation/screens/PlayAnimOnButtonClick.h"
#include "presentation/screens/UIToggle.h"
#include "runtime/core/Time.h"

namespace {

using testing::ElementsAre;

struct ButtonEffectsTest : WidgetsParty {
    ButtonEffectsTest() {
        Add(R"({"name": "Go", "rect": {"size": [200, 100]}, "components": [{"Image": {}}, {"Button": {}}, {"ButtonEffects": {}}]})");
        Game::Step();
    }
    // Reads x alone, as the one measure of the button's size.
    float Scale() { return Find("Go").LocalScale().x; }
    Button& GoButton() { return *Find("Go").Object().Get<Button>(); }
};

TEST_F(ButtonEffectsTest, ShrinksUnderTheFingerAndComesBack) {
    Touch(1, PlaceOf("Go"), TouchPhase::Began);
    EXPECT_LT(Scale(), 1);
    Time::SetScale(0);  // also while the game is paused
    Game::RunFor(0.2f);
    EXPECT_FLOAT_EQ(Scale(), 0.9f);

    // The button reaches 100 to each side, so 400 is far outside. The finger is still down, yet
    // the button grows back.
    Touch(1, PlaceOf("Go") + Vec2{400, 0}, TouchPhase::Moved);  // off the button: let go once
    Game::RunFor(0.2f);
    EXPECT_FLOAT_EQ(Scale(), 1);
    // Lifting the finger out here must not set off a second change of size.
    Touch(1, PlaceOf("Go") + Vec2{400, 0}, TouchPhase::Ended);
    EXPECT_FLOAT_EQ(Scale(), 1);
    // The scale was set on Time and not on the fixture, so the test puts it back itself.
    Time::SetScale(1);
}

// At 0.9 the half width is 90, so a finger at 98 lies outside the shrunken picture. The press
// still has to count as a click.
TEST_F(ButtonEffectsTest, KeepsAFingerOnItsRimWhileItShrinks) {
    int clicks = 0;
    GoButton()._onClick.Add([&] { ++clicks; });
    const Vec2 rim = PlaceOf("Go") + Vec2{98, 0};
    // Lets go early in the shrinking, a little later, and after 0.2 s, when the full 0.9 is
    // reached.
    for (const float seconds : {0.02f, 0.05f, 0.2f}) {
        Touch(1, rim, TouchPhase::Began);
        Game::RunFor(seconds);
        EXPECT_LT(Scale(), 1);
        Touch(1, rim, TouchPhase::Ended);
        // Lets the button grow back, so each round starts from full size.
        Game::RunFor(0.2f);
    }
    EXPECT_EQ(clicks, 3);
    // 102 from the middle is outside even at full size, so the room given to a held finger does
    // not widen the button for a new one.
    Tap(rim + Vec2{4, 0});
    EXPECT_EQ(clicks, 3);
}

TEST_F(ButtonEffectsTest, IsHalfClearAndStillWhileItCannotBePressed) {
    // The text for "Go" lists no CanvasGroup, so one must have been added by the end of the
    // constructor.
    CanvasGroup& group = *Find("Go").Object().Get<CanvasGroup>();
    GoButton().SetInteractable(false);
    Touch(1, PlaceOf("Go"), TouchPhase::Began);
    EXPECT_EQ(group.Alpha(), 0.5f);
    EXPECT_EQ(Scale(), 1);
    // The finger is still down here; the opacity has to be back after one frame all the same.
    GoButton().SetInteractable(true);
    Game::Step();
    EXPECT_EQ(group.Alpha(), 1);
}

// The finger is not lifted before the button is switched off. The size is 1 as soon as it is on
// again, and the old press does not shrink it later.
TEST_F(ButtonEffectsTest, StartsAfreshWhenItIsSwitchedOnAgain) {
    Touch(1, PlaceOf("Go"), TouchPhase::Began);
    Game::RunFor(0.2f);
    Find("Go").Object().SetActive(false);
    Find("Go").Object().SetActive(true);
    EXPECT_EQ(Scale(), 1);
    Game::RunFor(0.2f);
    EXPECT_EQ(Scale(), 1);
}

TEST_F(ButtonEffectsTest, RemovesItselfWithoutAButton) {
    Messages messages;
    SceneObject& object =
        Add(R"({"name": "Picture", "rect": {}, "components": [{"Image": {}}, {"ButtonEffects": {}}]})");
    // The component is looked for after a frame has passed, not straight after the object was
    // made.
    Game::Step();
    EXPECT_EQ(object.Get<ButtonEffects>(), nullptr);
    EXPECT_THAT(messages.texts, ElementsAre("ButtonEffects - The object has no button: Picture(Clone)"));
}

using UIToggleTest = WidgetsParty;

// Follows the toggle from its first state, left, through a tap to the right, and checks which
// child shows and what listeners are told.
TEST_F(UIToggleTest, EachTapTakesItToTheOtherPlace) {
    Add(R"({"name": "Vibration", "rect": {"size": [300, 100]},
        "components": [{"Image": {}}, {"UIToggle": {"_goButtonLeft": "#on", "_goButtonRight": "#off"}}],
        "children": [{"id": "on", "name": "On", "rect": {}}, {"id": "off", "name": "Off", "rect": {}}]})");
    UIToggle& toggle = *Find("Vibration").Object().Get<UIToggle>();
    std::vector<UIToggle::eToggleState> states;
    toggle._OnToggleStateChanged.Add([&](UIToggle::eToggleState state) { states.push_back(state); });
    const auto shows = [&](const char* name) { return Find(name).Object().IsActive(); };
    EXPECT_TRUE(shows("On") && !shows("Off"));

    // It already stands on the left, so setting that again must not tell the listeners.
    toggle._pToggleState(UIToggle::eToggleState::LEFT);
    EXPECT_THAT(states, ElementsAre());
    Game::Step();
    Tap(PlaceOf("Vibration"));
    // The children change places at once; just their size is animated afterwards.
    EXPECT_TRUE(!shows("On") && shows("Off"));
    EXPECT_THAT(states, ElementsAre(UIToggle::eToggleState::RIGHT));
    // One single frame of 0.1 s, which lands in the middle of the animation. Both children shrink,
    // the hidden one too.
    Game::Step(0.1f);
    EXPECT_LT(Find("Off").LocalScale().x, 0.99f);
    EXPECT_LT(Find("On").LocalScale().x, 0.99f);
    // Both must end at exactly 1, or a child would show up at the wrong size after a later tap.
    Game::RunFor(0.3f);
    EXPECT_EQ(Find("Off").LocalScale().x, 1);
    EXPECT_EQ(Find("On").LocalScale().x, 1);

    // It is as pressable as the button beside it.
    toggle.Object().Add<Button>().SetInteractable(false);
    // A tap that counted would have added a second state.
    Tap(PlaceOf("Vibration"));
    EXPECT_EQ(states.size(), 1u);
}

// In place of the browser's starter: writes down how it was called.
class Browser {
public:
    // Puts a script called xdg-open into the folder, which notes its number of arguments and then
    // the arguments. One link passed whole gives "1: link"; a link split at a space would give
    // another count.
    explicit Browser(const Files::Path& folder) : _calls(folder / "calls") {
        const auto program = folder / "xdg-open";
        std::ofstream(program) << "#!/bin/sh\nprintf '%s: %s\\n' \"$#\" \"$@\" >> " << _calls.string() << "\n";
        std::filesystem::permissions(program, std::filesystem::perms::owner_all);
        // The folder goes in front, so the script is found before an installed program of that
        // name. The rest of PATH stays usable.
        setenv("PATH", (folder.string() + ":" + std::getenv("PATH")).c_str(), 1);
    }
    // The script runs in a process of its own, so its file may not be there yet. The file is
    // opened anew each time until a line can be read. There is no time limit: call it only when a
    // call is expected.
    std::string WaitForCall() const {
        std::string call;
        while (!std::getline(std::ifstream(_calls), call)) std::this_thread::sleep_for(std::chrono::milliseconds(1));
        return call;
    }

private:
    std::filesystem::path _calls;
};

struct HyperlinkTest : WidgetsParty {
    HyperlinkTest() {
        Add(R"({"name": "Text", "rect": {"size": [600, 100]}, "components": [
            {"RichLabel": {"_text": "<link=terms>wwwwwwwwwww</link>", "_takesHits": true}}, {"HyperlinkHandler": {}}]})");
        Game::Step();
    }
    TovakEngine::HyperlinkHandler& Handler() { return *Find("Text").Object().Get<TovakEngine::HyperlinkHandler>(); }
};

// The static function gets the link while the handler has no listener of its own. Once one is
// added, that one gets it and the static function does not, so each tap is noted once.
TEST_F(HyperlinkTest, ATappedLinkGoesToTheFirstWhoWantsIt) {
    std::string calls;
    TovakEngine::HyperlinkHandler::SetOpenURLFunction(
        [&](const std::string& link) { calls += "static " + link + ","; });
    Tap(PlaceOf("Text"));
    Handler()._OnHandleLink.Add([&](const std::string& link) { calls += "own " + link + ","; });
    Tap(PlaceOf("Text"));
    // 290 is still within the label, which reaches 300 to each side, but past the text, so no link
    // is hit.
    Tap(PlaceOf("Text") + Vec2{290, 0});  // beside the letters
    EXPECT_EQ(calls, "static terms,own terms,");
    // The function is static and holds a reference to the local calls, so it must be taken away
    // before this test ends.
    TovakEngine::HyperlinkHandler::SetOpenURLFunction(nullptr);
}

// Texts can come from outside.
TEST_F(HyperlinkTest, OnlyPagesAreOpenedAndNeverThroughAShell) {
    const Browser browser(folder);
    Messages messages;
    // None of these is a web address: two have other schemes, one looks like an option, one is
    // empty and one is a bare word. Each is turned down with one message.
    for (const char* link : {"file:///etc/passwd", "javascript:alert(1)", "--help", "", "terms"})
        Handler().HandleLink(link);
    EXPECT_EQ(messages.texts.size(), 5u);
    // A shell would split this at the space and the semicolon and run what stands in the brackets.
    // It has to arrive as one unchanged argument.
    Handler().HandleLink("https://example.org/?a=1&b=$(id) ;x");
    EXPECT_EQ(browser.WaitForCall(), "1: https://example.org/?a=1&b=$(id) ;x");
}

using ButtonClipTest = WidgetsParty;

// The player does not start by itself, so just the click can set the clip going. The button finds
// the method to call by its name in the text.
TEST_F(ButtonClipTest, PlaysWhenTheButtonIsClicked) {
    assets.Write("data/animations/Button.json", R"({"clips": {"BtnClicked": {"length": 1,
        "tracks": [{"value": "scale", "keys": [[0, [1, 1, 1]], [1, [3, 3, 3]]]}]}}})");
    Add(R"({"name": "Chest", "rect": {}, "components": [{"Image": {}}, {"PlayAnimOnButtonClick": {}},
        {"Button": {"_onClick": [{"on": "PlayAnimOnButtonClick", "call": "OnBtnClick"}]}},
        {"ClipPlayer": {"_animation": "Button", "_playOnActivation": false}}]})");
    Game::Step();
    Tap(PlaceOf("Chest"));
    // Halfway from 1 to 3 is about 2; the check at 1.5 leaves room for frames.
    Game::RunFor(0.5f);
    EXPECT_GT(Find("Chest").LocalScale().x, 1.5f);
}

}  // namespace
