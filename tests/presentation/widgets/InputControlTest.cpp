// Input that is blocked, replaced or simulated.
#include "Messages.h"
#include "WidgetsParty.h"
#include "presentation/screens/BackButtonHandler.h"
#include "presentation/screens/OverridableInput.h"
#include "presentation/screens/SimulateButtonPress.h"
#include "presentation/screens/UIInputBlocker.h"

namespace {

using namespace TovakEngine;
using testing::ElementsAre;

struct InputControlTest : WidgetsParty {
    // Puts one button on the screen and counts its clicks, so a test can tell whether a tap came
    // through.
    InputControlTest() {
        Add(R"({"name": "Go", "rect": {"size": [200, 100]}, "components": [{"Image": {}}, {"Button": {}}]})");
        Find("Go").Object().Get<Button>()->_onClick.Add([this] { ++clicks; });
        Game::Step();
    }
    int clicks = 0;
};

TEST_F(InputControlTest, StaysBlockedUntilTheLastRequestIsWithdrawn) {
    BooleanStateRequests::Context a("a"), b("b");
    Messages messages;
    const auto request = [](bool wantBlocked, BooleanStateRequests::Context& who) {
        UIInputBlocker::RequestInputBlocked(wantBlocked, who);
    };
    // Must not count against the requests that follow: the two blocks below still hold until both
    // are withdrawn.
    request(false, a);  // was never requested
    request(true, a);
    request(true, b);
    Tap(PlaceOf("Go"));
    // The request of b is still open, so the next tap is swallowed too.
    request(false, a);
    Tap(PlaceOf("Go"));
    EXPECT_TRUE(UIInputBlocker::_pIsInputBlocked());
    EXPECT_EQ(clicks, 0);

    // Another system has become the current one: the first is the one that comes back.
    EventSystem& other = SceneObject::Create("Other").Add<EventSystem>();
    // The last withdrawal brings back the system that was blocked. The newer one stays switched
    // on, and the tap below clicks once.
    request(false, b);
    EXPECT_FALSE(UIInputBlocker::_pIsInputBlocked());
    EXPECT_TRUE(other.IsEnabled());
    Tap(PlaceOf("Go"));
    EXPECT_EQ(clicks, 1);
    EXPECT_THAT(messages.texts, ElementsAre());
}

// The request fails with a message and leaves no block behind. Withdrawing it afterwards is
// silent, so there is one message, not two.
TEST_F(InputControlTest, WithoutAnEventSystemNothingIsBlocked) {
    BooleanStateRequests::Context a("a");
    EventSystem::Current()->SetEnabled(false);
    Messages messages;
    UIInputBlocker::RequestInputBlocked(true, a);
    EXPECT_FALSE(UIInputBlocker::_pIsInputBlocked());
    UIInputBlocker::RequestInputBlocked(false, a);
    EXPECT_THAT(messages.texts, ElementsAre("[UIInputBlocker] SetInputBlocked: There is no current event system"));
}

TEST_F(InputControlTest, TheBackKeyIsOffWhileASourceWantsIt) {
    SceneObject& events = EventSystem::Current()->Object();
    events.Add<BackButtonHandler>();
    int presses = 0;
    BackButtonHandler::_pOnDeviceBackButtonPressed.Add([&](bool&) { ++presses; });
    // Key down and key up, then a few frames in which the handler can see them.
    const auto press = [] {
        Input::InjectKey(Key::Escape, true);
        Input::InjectKey(Key::Escape, false);
        Game::RunFor(0.05f);
    };
    BooleanStateRequests::Context a("a"), b("b");
    for (const auto& source : {&a, &b}) BackButtonHandler::BlockBackButton(true, source);
    // Two sources asked and one has withdrawn, so the key is still off.
    BackButtonHandler::BlockBackButton(false, a);
    press();
    EXPECT_EQ(presses, 0);
    BackButtonHandler::BlockBackButton(false, b);
    press();
    EXPECT_EQ(presses, 1);

    Messages messages;
    // The second handler reports itself, and the key is still answered once per press: the count
    // goes from 1 to 2, not to 3.
    events.Add<BackButtonHandler>();  // one too many
    press();
    EXPECT_EQ(presses, 2);
    EXPECT_THAT(messages.texts, ElementsAre("[BackButtonHandler] Instance already exists"));
}

TEST_F(InputControlTest, APressIsSimulatedWithoutAFinger) {
    Button& button = *Find("Go").Object().Get<Button>();
    {
        // The messages are gathered within this block, so they cover just the attempt without a
        // replaceable input.
        Messages messages;
        SimulateButtonPress::SimulateButtonPressAttempt(button);
        EXPECT_THAT(messages.texts,
                    ElementsAre("[SimulateButtonPress] Cannot simulate button press without OverridableInput"));
    }
    SceneObject& events = EventSystem::Current()->Object();
    // The usual module makes way for the one whose input can be replaced.
    Destroy(events.Get<InputModule>());
    events.Add<OverridableInputModule>();
    Game::Step();
    SimulateButtonPress::SimulateButtonPressAttempt(button);
    Game::Step();
    // The simulated press needs two frames: after the first there is no click yet.
    EXPECT_EQ(clicks, 0);
    Game::Step();
    EXPECT_EQ(clicks, 1);
    Tap(PlaceOf("Go"));  // real fingers count again
    EXPECT_EQ(clicks, 2);

    // What lies above takes the press, but not a click that is only told.
    Add(R"({"name": "Curtain", "rect": {"size": [900, 900]}, "components": [{"Image": {}}]})");
    // The attempt goes through the hit test like a finger, so the curtain over the button gets it.
    SimulateButtonPress::SimulateButtonPressAttempt(button);
    Game::RunFor(0.1f);
    EXPECT_EQ(clicks, 2);
    // Told straight to the button, so the curtain does not matter and no frame has to pass.
    SimulateButtonPress::SimulateButtonPressSuccess(button);
    EXPECT_EQ(clicks, 3);
}

}  // namespace
