// A stick as four buttons, and buttons that are pressed more and more.
#include <gtest/gtest.h>

#include "TestAssets.h"
#include "engine/core/AnalogButton.h"
#include "engine/core/AnalogDpad.h"
#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/Input.h"

// A direction counts as pressed from 0.9 on: 0.89 is not enough. Each axis is judged alone, so a
// stick in the corner holds two buttons, and a negative y is down.
TEST(AnalogInputTest, AStickPressesFourButtons) {
    TestAssets assets;
    Game::Start();
    AnalogDpad dpad;
    // The dpad belongs to no scene object, so it is updated by hand, after the step. The "just"
    // answers compare one push with the push before.
    const auto push = [&](Vec2 stick) {
        Input::InjectStick(stick);
        Game::Step();
        dpad.OnUpdate();
    };
    push({0.89f, 0});
    EXPECT_FALSE(dpad._pIsPressedRight());
    push({0.9f, -1});
    EXPECT_TRUE(dpad._pIsJustPressedRight() && dpad._pIsJustPressedDown());
    EXPECT_FALSE(dpad._pIsPressedLeft() || dpad._pIsPressedUp());
    push({1, 0});
    EXPECT_TRUE(dpad._pIsPressedRight() && !dpad._pIsJustPressedRight() && dpad._pIsJustReleasedDown());
    push({-1, 1});
    EXPECT_TRUE(dpad._pIsJustReleasedRight() && dpad._pIsJustPressedLeft() && dpad._pIsJustPressedUp());
    Game::Stop();
}

// Both curves rise in a straight line from 0 to 4, so a value follows from the share of the time
// that has passed.
TEST(AnalogInputTest, AHeldButtonRisesAndAFreeOneFalls) {
    TestAssets assets;
    const std::string params = R"("_params": {"_downTime": 0.5, "_downCurve": {"keys": [[0, 0, 4, 4], [1, 4, 4, 4]]},
                                              "_upTime": 1, "_upCurve": {"keys": [[0, 0, 4, 4], [1, 4, 4, 4]]}})";
    assets.Write("templates/Buttons.json", R"({"children": [
        {"name": "Left", "components": [{"AnalogButton": {"_oppositeButton": "#right", )" +
                                               params + R"(}}]},
        {"id": "right", "components": [{"AnalogButton": {)" +
                                               params + R"(}}]},
        {"name": "Toggle", "components": [{"AnalogButton": {"_isToggle": true, )" +
                                               params + R"(}}]}]})");
    Game::Start();
    const auto buttons = Clone(Resources::Load<SceneObject>("Buttons"))->GetAllBelow<AnalogButton>();
    ASSERT_EQ(buttons.size(), 3);
    const auto run = [](int steps) {
        for (int i = 0; i < steps; ++i) Game::Step(0.025f);
    };
    AnalogButton &left = *buttons[0], &right = *buttons[1], &toggle = *buttons[2];
    run(1);
    // Ten steps of 0.025 s are 0.25 s, half of _downTime, which gives 2. The toggle gets there
    // too, since letting go does not switch it off.
    left.OnPressed();
    toggle.OnPressed();
    toggle.OnReleased();
    run(10);
    EXPECT_NEAR(left._pValue(), 2, 0.01f);
    EXPECT_NEAR(toggle._pValue(), 2, 0.01f);
    // Falling takes _upTime, 1 s, so 0.25 s takes off a quarter of 4 and leaves 1. For the toggle
    // it is the second press that starts the fall.
    left.OnReleased();
    toggle.OnPressed();
    run(10);
    EXPECT_NEAR(left._pValue(), 1, 0.01f);
    EXPECT_NEAR(toggle._pValue(), 1, 0.01f);
    right.OnPressed();
    run(1);
    EXPECT_EQ(left._pValue(), 0) << "at once, while the other one is held";
    Game::Stop();
}
