// What buttons and their like do under a finger.
#include "Messages.h"
#include "TestSaves.h"
#include "presentation/screens/ButtonEffects.h"
#include "presentation/screens/UIToggle.h"
#include "runtime/core/Time.h"
#include "runtime/interface/InterfaceParty.h"

namespace {

using testing::ElementsAre;

struct ButtonEffectsTest : InterfaceParty {
    ButtonEffectsTest() {
        Add(R"({"name": "Go", "rect": {"size": [200, 100]}, "components": [{"Image": {}}, {"Button": {}}, {"ButtonEffects": {}}]})");
        Game::Step();
    }
    float Scale() { return Find("Go").LocalScale().x; }
    Button& GoButton() { return *Find("Go").Object().Get<Button>(); }

    TestSaves saves;  // holds whether the phone may shake
};

TEST_F(ButtonEffectsTest, ShrinksUnderTheFingerAndComesBack) {
    Touch(1, PlaceOf("Go"), TouchPhase::Began);
    EXPECT_LT(Scale(), 1);
    Time::SetScale(0);  // also while the game is paused
    Game::RunFor(0.2f);
    EXPECT_FLOAT_EQ(Scale(), 0.9f);

    Touch(1, PlaceOf("Go") + Vec2{400, 0}, TouchPhase::Moved);  // off the button: let go once
    Game::RunFor(0.2f);
    EXPECT_FLOAT_EQ(Scale(), 1);
    Touch(1, PlaceOf("Go") + Vec2{400, 0}, TouchPhase::Ended);
    EXPECT_FLOAT_EQ(Scale(), 1);
    Time::SetScale(1);
}

TEST_F(ButtonEffectsTest, IsHalfClearAndStillWhileItCannotBePressed) {
    CanvasGroup& group = *Find("Go").Object().Get<CanvasGroup>();
    GoButton().SetInteractable(false);
    Touch(1, PlaceOf("Go"), TouchPhase::Began);
    EXPECT_EQ(group.Alpha(), 0.5f);
    EXPECT_EQ(Scale(), 1);
    GoButton().SetInteractable(true);
    Game::Step();
    EXPECT_EQ(group.Alpha(), 1);
}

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
    Game::Step();
    EXPECT_EQ(object.Get<ButtonEffects>(), nullptr);
    EXPECT_THAT(messages.texts, ElementsAre("ButtonEffects - The object has no button: Picture(Clone)"));
}

using UIToggleTest = InterfaceParty;

TEST_F(UIToggleTest, EachTapTakesItToTheOtherPlace) {
    Add(R"({"name": "Vibration", "rect": {"size": [300, 100]},
        "components": [{"Image": {}}, {"UIToggle": {"_goButtonLeft": "#on", "_goButtonRight": "#off"}}],
        "children": [{"id": "on", "name": "On", "rect": {}}, {"id": "off", "name": "Off", "rect": {}}]})");
    UIToggle& toggle = *Find("Vibration").Object().Get<UIToggle>();
    std::vector<UIToggle::eToggleState> states;
    toggle._OnToggleStateChanged.Add([&](UIToggle::eToggleState state) { states.push_back(state); });
    const auto shows = [&](const char* name) { return Find(name).Object().IsActive(); };
    EXPECT_TRUE(shows("On") && !shows("Off"));

    toggle._pToggleState(UIToggle::eToggleState::LEFT);
    EXPECT_THAT(states, ElementsAre());
    Game::Step();
    Tap(PlaceOf("Vibration"));
    EXPECT_TRUE(!shows("On") && shows("Off"));
    EXPECT_THAT(states, ElementsAre(UIToggle::eToggleState::RIGHT));
    Game::Step(0.1f);
    EXPECT_LT(Find("Off").LocalScale().x, 0.99f);
    EXPECT_LT(Find("On").LocalScale().x, 0.99f);
    Game::RunFor(0.3f);
    EXPECT_EQ(Find("Off").LocalScale().x, 1);
    EXPECT_EQ(Find("On").LocalScale().x, 1);

    // It is as pressable as the button beside it.
    toggle.Object().Add<Button>().SetInteractable(false);
    Tap(PlaceOf("Vibration"));
    EXPECT_EQ(states.size(), 1u);
}

}  // namespace
