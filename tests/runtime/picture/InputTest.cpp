/*
 * Injects touches and keys, steps the game and checks what a frame reports about them. Injected
 * events wait for the next Game::Step, so a test alternates between injecting, stepping and
 * asking. A press and its release injected together are spread over successive frames, which keeps
 * even the shortest tap visible to code that looks once a frame.
 */
#include "runtime/picture/Input.h"

#include <gtest/gtest.h>

#include "TestAssets.h"
#include "runtime/core/Game.h"

namespace {

struct InputTest : testing::Test {
    // As a member it is built before the constructor's body starts the game, and destroyed after
    // the destructor's body has stopped it.
    TestAssets assets;  // no scene
    InputTest() { Game::Start(); }
    ~InputTest() override { Game::Stop(); }
    // Joins the phases in the order of the touches, with a space after each. One comparison thus
    // checks number, order and phase, and an empty text means that there is no touch.
    static std::string Phases() {
        std::string phases;
        for (int i = 0; i < Input::TouchCount(); ++i) phases += ToText(Input::GetTouch(i).phase) + " ";
        return phases;
    }
};

TEST_F(InputTest, AQuickTapShowsItsBeginningAndItsEnd) {
    Input::InjectTap({10, 20});
    EXPECT_EQ(Phases(), "");
    Game::Step();
    EXPECT_EQ(Phases(), "Began ");
    EXPECT_TRUE(Input::PointerPressed());
    EXPECT_EQ(Input::PointerPosition(), Vec2(10, 20));
    Game::Step();
    EXPECT_EQ(Phases(), "Ended ");
    Game::Step();
    EXPECT_EQ(Phases(), "");
    // Two units beside the first tap and a few frames later, this one still counts as its second.
    Input::InjectTap({12, 20});
    Game::Step();
    EXPECT_EQ(Input::GetTouch(0).tapCount, 2);
}

TEST_F(InputTest, FingersKeepTheirOrder) {
    Input::InjectTouch(7, {1, 1}, TouchPhase::Began);
    Game::Step();
    Input::InjectTouch(3, {5, 5}, TouchPhase::Began);
    // Finger 9 never began, so its move adds no touch. Finger 7 stays ahead of 3 because it began
    // earlier, although 3 has the lower number and its event was injected first.
    Input::InjectTouch(9, {5, 5}, TouchPhase::Moved);  // came from nowhere
    Input::InjectTouch(7, {2, 1}, TouchPhase::Moved);
    Game::Step();
    EXPECT_EQ(Phases(), "Moved Began ");
    Game::Step();
    EXPECT_EQ(Phases(), "Stationary Stationary ");
    Input::InjectTouch(7, {2, 1}, TouchPhase::Ended);
    Game::Step();
    EXPECT_EQ(Phases(), "Ended Stationary ");
}

TEST_F(InputTest, WhatIsLetGoAndPressedAgainBetweenTwoFramesComesInOrderAndNeverPilesUp) {
    for (const Vec2 place : {Vec2{1, 1}, Vec2{5, 5}}) {
        Input::InjectTouch(7, place, TouchPhase::Began);
        Input::InjectTouch(7, place, TouchPhase::Ended);
    }
    Game::Step();
    EXPECT_EQ(Phases(), "Began ");
    Game::Step();
    // The end of the first press and the beginning of the second share a frame, as two touches
    // with ids of their own, although both came from finger 7.
    EXPECT_EQ(Phases(), "Ended Began ");
    EXPECT_EQ(Input::GetTouch(1).start, Vec2(5, 5));
    EXPECT_NE(Input::GetTouch(1).id, Input::GetTouch(0).id) << "or it would go on with the press of before";

    Input::InjectKey(Key::Left, true);
    Game::Step();
    // A key makes one change per frame: this step shows the release, the next one the new press.
    Input::InjectKey(Key::Left, false);
    Input::InjectKey(Key::Left, true);
    Game::Step();
    EXPECT_FALSE(Input::KeyHeld(Key::Left));
    Game::Step();
    EXPECT_TRUE(Input::KeyPressed(Key::Left));

    // The last i is 98, so the key ends with a release but the touch with a Began, hence the extra
    // Ended below. At one change per frame 99 changes would need 99 frames. Eight are enough only
    // if the backlog is cut short without losing the final release.
    for (int i = 0; i < 99; ++i) {
        Input::InjectKey(Key::Left, i % 2);
        Input::InjectTouch(7, {}, i % 2 ? TouchPhase::Ended : TouchPhase::Began);
    }
    Input::InjectTouch(7, {}, TouchPhase::Ended);
    for (int i = 0; i < 8; ++i) Game::Step();
    EXPECT_FALSE(Input::AnyHeld());
}

TEST_F(InputTest, Keys) {
    Input::InjectKey(Key::Left, true);
    Game::Step();
    EXPECT_TRUE(Input::KeyPressed(Key::Left) && Input::KeyHeld(Key::Left) && Input::AnyPressed());
    EXPECT_EQ(Input::Axis("Horizontal"), -1);
    Game::Step();
    EXPECT_FALSE(Input::KeyPressed(Key::Left));
    Input::InjectKey(Key::Left, false);
    Input::InjectKey(Key::P, true);
    Input::InjectKey(Key::P, false);
    Game::Step();
    EXPECT_TRUE(Input::KeyReleased(Key::Left));
    EXPECT_TRUE(Input::KeyPressed(Key::P));
    Game::Step();
    EXPECT_TRUE(Input::KeyReleased(Key::P));
    // An axis of an unknown name reads as 0.
    EXPECT_EQ(Input::Axis("Sideways"), 0);
}

}  // namespace
