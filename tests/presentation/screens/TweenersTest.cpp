// Screens that move, written as files.
#include <cmath>

#include "Messages.h"
#include "TestScreens.h"
#include "presentation/screens/ScreenAnimator.h"
#include "presentation/screens/ScreenTweens.h"

namespace {

// A screen whose opacity says where its animation stands.
struct TweenersTest : ScreensTest {
    TweenersTest() {
        // The machine blends between two still clips and takes as long as the moving ones, 0.5 s
        // in and 0.25 s out, so the same checks fit both.
        assets.Write("data/animations/fade.json", R"({
          "clips": {
            "In": { "length": 0.5, "tracks": [ { "value": "CanvasGroup._alpha", "keys": [ [0, 0], [0.5, 1] ] } ] },
            "Out": { "length": 0.25, "tracks": [ { "value": "CanvasGroup._alpha", "keys": [ [0, 1], [0.25, 0] ] } ] },
            "Hidden": { "length": 0, "tracks": [ { "value": "CanvasGroup._alpha", "keys": [ [0, 0] ] } ] },
            "Visible": { "length": 0, "tracks": [ { "value": "CanvasGroup._alpha", "keys": [ [0, 1] ] } ] } },
          "machine": { "parameters": { "SHOW": "bool" }, "layers": [ { "name": "Base", "start": "Hidden", "states": {
            "Hidden": { "clip": "Hidden", "next": [ { "to": "Visible", "when": ["SHOW"], "blend": 0.5 } ] },
            "Visible": { "clip": "Visible",
              "next": [ { "to": "Hidden", "when": ["!SHOW"], "blend": 0.25 } ] } } } ] } })");
    }

    // Writes a template and loads it through the facade. The components follow a comma and must
    // not be empty; the children may be. Tweens reach the screen's opacity through the id
    // "screen".
    TestScreen& Load(const std::string& components, const std::string& children = "") {
        // A new name for each call, Moving0, Moving1 and so on, so a template loaded earlier under
        // the same name cannot be returned.
        const std::string name = "Moving" + ToText(_loaded++);
        assets.Write("templates/" + name + ".json",
                     R"({ "id": "screen", "rect": {}, "components": [ { "TestScreen": {} }, { "CanvasGroup": {} }, )" +
                         components + R"(], "children": [)" + children + "] }");
        return *facade->LoadScreenTemplate(Resources::Load<ScreenBase>(name)).As<TestScreen>();
    }

private:
    int _loaded = 0;
};

// One way to animate a screen, as pieces of template text for Load.
struct Kind {
    std::string name, components, children;
};
// Found by the test library, which then prints the name in its reports.
void PrintTo(const Kind& kind, std::ostream* out) { *out << kind.name; }
struct EachTweenerTest : TweenersTest, testing::WithParamInterface<Kind> {};

TEST_P(EachTweenerTest, MovesTheScreenInAndOut) {
    Messages messages;
    TestScreen &moving = Load(GetParam().components, GetParam().children), &other = Make("Other");
    // The second round shows that the first leaves nothing behind that spoils the next arrival or
    // exit.
    for (int round = 0; round < 2; ++round) {
        Show(moving);
        Game::Step();
        EXPECT_LT(moving._pAlpha(), 0.1f);
        Game::RunFor(0.3f);
        EXPECT_TRUE(moving._pIsTweening());
        // 0.3 s of 0.5 s is 0.6 of the way. The tolerance leaves room for whole frames.
        EXPECT_NEAR(moving._pAlpha(), 0.6f, 0.15f);
        // 0.6 s in all, past the end at 0.5 s, so the opacity has to be exactly 1.
        Game::RunFor(0.3f);
        EXPECT_FALSE(moving._pIsTweening());
        EXPECT_EQ(moving._pAlpha(), 1);
        Show(other);
        // 0.1 s of the 0.25 s exit leaves 1 - 0.4 = 0.6. The other screen has to wait, because
        // this exit blocks.
        Game::RunFor(0.1f);
        EXPECT_FALSE(other._pIsShowing());
        EXPECT_NEAR(moving._pAlpha(), 0.6f, 0.15f);
        // 0.3 s in all, past the 0.25 s of the exit, so the screens have changed places.
        Game::RunFor(0.2f);
        EXPECT_FALSE(moving._pIsShowing());
        EXPECT_TRUE(other._pIsShowing());
    }
    EXPECT_THAT(messages.texts, testing::ElementsAre());
}

// Three ways to the same movement, in over 0.5 s and out over 0.25 s. The numbers in the test
// above depend on these lengths, so change them together.
const Kind kinds[] = {
    {"Clips", R"({ "ScreenAnimations": { "_showScreenAnimID": "In", "_exitScreenAnimClip": "fade#Out" } },
                 { "ClipPlayer": { "_animation": "fade" } })",
     ""},
    {"Machine",
     R"({ "ScreenAnimator": { "_isAutoTweenIn": true, "_isAutoTweenOut": true, "_isAutoTweenOutBlocking": true } },
                   { "StateMachine": { "_animation": "fade" } })",
     ""},
    {"Tweens", R"({ "ScreenTweens": { "_showScreenTweens": ["#in"], "_exitScreenTweens": ["#out"] } })",
     R"({ "id": "in", "components": [ { "TweenPlayer": { "_kind": "Fade", "_target": "#screen:CanvasGroup",
            "_from": 0, "_seconds": 0.5 } } ] },
        { "id": "out", "components": [ { "TweenPlayer": { "_kind": "Fade", "_target": "#screen:CanvasGroup",
            "_value": 0, "_seconds": 0.25 } } ] })"},
};
// The kind's name becomes part of the test's name, so it must be unique and made of letters,
// digits or underscores.
INSTANTIATE_TEST_SUITE_P(Kinds, EachTweenerTest, testing::ValuesIn(kinds),
                         [](const auto& info) { return info.param.name; });

// The exit leaves the opacity at 0 and no arrival animation raises it again, so the next show has
// to restore it.
TEST_F(TweenersTest, WhatOnlyLeavesIsThereAgainAtTheNextShow) {
    TestScreen& other = Make("Other");
    const Kind leaving[] = {
        {"", R"({ "ScreenAnimations": { "_exitScreenAnimID": "Out" } }, { "ClipPlayer": { "_animation": "fade" } })",
         ""},
        {"", R"({ "ScreenTweens": { "_exitScreenTweens": ["#out"] } })",
         R"({ "id": "out", "components": [ { "TweenPlayer": { "_kind": "Fade", "_target": "#screen:CanvasGroup",
            "_value": 0, "_seconds": 0.25 } } ] })"}};
    for (const Kind& kind : leaving) {
        TestScreen& moving = Load(kind.components, kind.children);
        Show(moving);
        Show(other);
        // 0.2 s of 0.25 s leaves about 0.2, well under the 0.5 checked.
        Game::RunFor(0.2f);
        EXPECT_LT(moving._pAlpha(), 0.5f);
        Game::RunFor(0.2f);
        EXPECT_FALSE(moving._pIsShowing());
        Show(moving);
        Game::Step();
        // These kinds have no names, so a failure prints the components instead.
        EXPECT_EQ(moving._pAlpha(), 1) << kind.components;
        Destroy(moving.Object());
        Game::Step();
    }
}

// Its blend would take 5 s.
TEST_F(TweenersTest, AMachineCanTellTheEndItself) {
    // Two ways to tell the end: a hook on the state that is being left, or an event 0.1 s into the
    // clip that is being entered.
    const std::string hook = R"("hooks": [ { "ScreenAnimatorStateBehaviour": { "_animationType": "TWEEN_IN" } } ], )",
                      event = R"("events": [ [0.1, "ANIM_EVENT_EndTweenIn"] ], )";
    // Both pieces are put in front of further members, so each must be empty or end with a comma.
    const auto write = [&](const std::string& name, const std::string& ofState, const std::string& ofClip) {
        assets.Write("data/animations/" + name + ".json", R"({ "clips": { "Arrive": { )" + ofClip + R"("length": 1 } },
                     "machine": { "parameters": { "SHOW": "bool" }, 
                     "layers": [ { "name": "Base", "start": "Gone", "states": {
                     "Gone": { )" + ofState + R"("next": [ { "to": "There", "when": ["SHOW"], "blend": 5 } ] },
                     "There": { "clip": "Arrive" } } } ] } })");
    };
    write("hook", hook, "");
    write("event", "", event);
    for (const std::string name : {"hook", "event"}) {
        TestScreen& moving =
            Load(R"({ "ScreenAnimator": { "_isAutoTweenIn": true } }, { "StateMachine": { "_animation": ")" + name +
                 "\" } }");
        Show(moving);
        EXPECT_TRUE(moving._pIsTweening());
        // Later than the event at 0.1 s and far short of the 5 s blend, so the tween can be over
        // only because the machine said so.
        Game::RunFor(0.2f);
        EXPECT_FALSE(moving._pIsTweening()) << name;
        Destroy(moving.Object());
        Game::Step();
    }
}

}  // namespace
