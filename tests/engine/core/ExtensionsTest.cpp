/*
 * Checks the free helper functions for the object tree, delayed calls, colours, text, lists and
 * the flat sea plane. Tests that need a scene share a fixture with a chain of three objects, A, B
 * and C, of which C is switched off. Delayed calls write letters into a string or raise a counter
 * while the game is stepped, so both their number and their order can be read afterwards. The
 * other tests call plain functions and need no running game.
 */
#include "engine/core/Extensions.h"

#include <gtest/gtest.h>

#include "Messages.h"
#include "TestAssets.h"
#include "engine/core/PlaneExtensions.h"
#include "runtime/core/Game.h"
#include "runtime/core/Time.h"

namespace {

using namespace Extensions;
namespace Lists = CollectionExtensions;

struct ExtensionsTest : testing::Test {
    ExtensionsTest() {
        assets.WriteScene("Sea", R"({"objects": [{"name": "A", "tag": "x", "children": [
            {"name": "B", "children": [{"name": "C", "tag": "x", "active": false}]}]}]})");
        Game::Start();
        root = SceneObject::FindByName("A");
    }
    ~ExtensionsTest() override { Game::Stop(); }

    TestAssets assets;
    SceneObject* root;
};

TEST_F(ExtensionsTest, ObjectsInTheTree) {
    // C is inactive and two levels down, and is found all the same.
    SceneObject& c = FindChildDeep(root->transform(), "C")->Object();
    EXPECT_EQ(GetFullName(c), "/A/B/C");
    EXPECT_FALSE(FindChildDeep(root->transform(), "D"));
    // The two are A, where the search begins, and the inactive C.
    EXPECT_EQ(FindChildrenWithTag(&root->transform(), "x").size(), 2u);
    SetLayerRecursively(*root, 4);
    EXPECT_EQ(c.Layer, 4);
    // The answer tells whether anything changed: C was off already, so only the second call
    // returns true.
    EXPECT_FALSE(SetActiveIfChanged(c, false));
    EXPECT_TRUE(SetActiveIfChanged(c, true));
    EXPECT_TRUE(c.IsActive());
    EXPECT_EQ(&EnsureComponent<Transform>(c), &c.transform());
    EXPECT_FALSE(IsSceneInBuild("Port"));
    EXPECT_TRUE(IsSceneInBuild("Sea"));
    Messages messages;
    EXPECT_FALSE(Instantiate<Transform>("Nothing"));
    EXPECT_FALSE(messages.texts.empty());
}

TEST_F(ExtensionsTest, CallsComeLater) {
    std::string calls;
    const auto note = [&](char c) { return [&calls, c] { calls += c; }; };
    Component& behaviour = root->transform();
    // Zero frames means at once, inside the call, while a delay of zero still waits for the next
    // frame.
    Invoke_AfterFrames(behaviour, note('0'), 0);
    EXPECT_EQ(calls, "0");
    DoWithDelay(behaviour, 0, note('d'));
    DoOnNextFrame(behaviour, note('n'));
    EXPECT_EQ(calls, "0");
    Game::Step();
    // Nothing fixes the order of two calls that fall due in the same frame.
    EXPECT_THAT(calls, testing::AnyOf("0dn", "0nd"));
    calls.clear();

    // Kept in a variable because CancelInvoke needs the same function again to find the
    // repetition.
    const DInvokedFunction repeated = note('r');
    InvokeRepeating(behaviour, repeated, 0.1f, 0.2f);
    Time::SetScale(2);
    // At double speed the calls fall due at 0.1, 0.3 and 0.5 s of game time, which makes three.
    Game::RunFor(0.26f);  // 0.52 s of game time
    EXPECT_EQ(calls, "rrr");
    CancelInvoke(behaviour, repeated);
    Invoke(behaviour, note('i'), 0.1f);
    Game::RunFor(0.26f);
    EXPECT_EQ(calls, "rrri");
    RoutineHandle wait = DoWithDelay(behaviour, 0.1f, note('x'));
    // Stopping also empties the handle that was passed in.
    StopRoutine(&behaviour, wait);
    EXPECT_FALSE(wait);
    root->SetActive(false);
    Messages messages;
    // A routine cannot begin on an inactive object: the handle comes back empty and one message is
    // reported.
    EXPECT_FALSE(DoWithDelay(behaviour, 0, note('x')));
    EXPECT_EQ(messages.texts.size(), 1u);
    Game::RunFor(0.2f);
    EXPECT_EQ(calls, "rrri");
}

TEST(ColourTest, ColoursFromALine) {
    const Colour colours[] = {{1, 0, 0}, {0, 1, 0}, {0, 0, 1}};
    EXPECT_EQ(GetColourFromArray(colours, 0), colours[0]);
    // Three colours make two spans, so 0.25 is halfway along the first, between red and green. The
    // position 1 is past the last span and gives a default colour.
    EXPECT_EQ(GetColourFromArray(colours, 0.25f), (Colour{0.5f, 0.5f, 0}));
    EXPECT_EQ(GetColourFromArray(colours, 0.5f), colours[1]);
    EXPECT_EQ(GetColourFromArray(colours, 1), Colour());
    // Half of 255 is 127.5, which is cut down to 127, or 7F.
    EXPECT_EQ(ToRGBHash({1, 0.5f, 0}), "#FF7F00");
}

TEST(TextTest, Searching) {
    EXPECT_EQ(StringJoin(std::vector<int>{1, 2, 3}, ", "), "1, 2, 3");
    EXPECT_EQ(SafeIndexOf("abc", "bc", 1), 1);
    EXPECT_EQ(SafeIndexOf("abc", "bc", 2), -1);
    EXPECT_EQ(SafeIndexOf("abc", "bc", -1), -1);
}

// Every item has to move. A plain shuffle of five leaves at least one in place in about 63 of 100
// runs, so fifty rounds would show it.
TEST(ListTest, NothingKeepsItsPlaceInAShuffle) {
    for (int i = 0; i < 50; ++i) {
        std::vector<int> list{0, 1, 2, 3, 4};
        Shuffle(list);
        for (int k = 0; k < 5; ++k) EXPECT_NE(list[size_t(k)], k);
    }
}

TEST(ListTest, ChoosingAndSizing) {
    for (int i = 0; i < 20; ++i) {
        EXPECT_EQ(Lists::GetRandomExcluding(std::vector<char>{'a', 'b'}, 'a'), 'b');
        EXPECT_NE(Lists::GetRandomExcluding(std::vector<char>{'a', 'b', 'c'}, 'b'), 'b');
    }
    EXPECT_EQ(Lists::GetRandomExcluding(std::vector<int>{7}, 7), 0);
    std::vector<int> fives{5, 5};
    // True takes the drawn item out of the list; the third draw finds it empty and gives 0.
    for (const int drawn : {5, 5, 0}) EXPECT_EQ(Lists::GetRandom(fives, true), drawn);

    std::string calls;
    const auto note = [&](char c) { return [&calls, c](int i) { calls += c + std::to_string(i); }; };
    std::vector<int> list;
    Lists::SetCountAtLeast(list, 2, 9, note('p'), note('a'));
    Lists::SetCountAtMost(list, 0, note('q'), note('r'));
    // One callback runs before and one after each change, with the index concerned. Growing goes
    // upwards, shrinking from the end.
    EXPECT_EQ(calls, "p0a0p1a1q1r1q0r0");
    EXPECT_THROW(Lists::SetCount(list, -1), std::out_of_range);

    int four[4] = {};
    // Ten are asked for, but from index 3 the source has only 4 and 5 left. They land from index 1
    // on, and the rest of the target is untouched.
    Lists::SafeCopyTo(std::vector<int>{1, 2, 3, 4, 5}, 3, std::span<int>(four), 1, 10);
    EXPECT_THAT(four, testing::ElementsAre(0, 4, 5, 0));
}

TEST(PlaneTest, TheSeaIsFlat) {
    EXPECT_EQ(XYtoXZ(Vec2(3, 4)), Vec3(3, 0, 4));
    EXPECT_EQ(XZtoXY({3, 7, 4}), Vec2(3, 4));
    EXPECT_EQ(DistXZSqr({0, 5, 0}, {3, -2, 4}), 25);
    // The length is an open limit: a point exactly 2 away is outside.
    EXPECT_FALSE(IsPointInsideCone({0, 0, 2}, {}, Vec3::Forward(), 10, 2));
    EXPECT_TRUE(IsPointInsideCone({0, 0, 1.9f}, {}, Vec3::Forward(), 10, 2));
    EXPECT_EQ(Combine({0, 0, 1, 1}, {2, -1, 1, 1}), (Rect{0, -1, 3, 2}));
    // The 30 degrees are the full opening, so no direction is more than 15 from the axis; the rest
    // is for rounding.
    for (int i = 0; i < 50; ++i) EXPECT_LE(Angle(Vec3::Up(), RandomInUnitCone(Vec3::Up(), 30)), 15.01f);
}

TEST_F(ExtensionsTest, TimedCallsKeepTheirRateAndGoOnWhileSwitchedOff) {
    int calls = 0, onces = 0;
    Component& behaviour = root->transform();
    InvokeRepeating(
        behaviour, [&] { ++calls; }, 0.01f);
    Invoke(
        behaviour, [&] { ++onces; }, 0.5f);
    root->SetActive(false);
    for (int frame = 0; frame < 10; ++frame) Game::Step(0.1f);
    // Ten frames of 0.1 s hold a hundred intervals of 0.01 s, so one frame has to make about ten
    // calls. Unlike a routine, these calls go on while the object is inactive; destroying it ends
    // them.
    EXPECT_NEAR(calls, 100, 1);
    EXPECT_EQ(onces, 1);
    Destroy(root);
    calls = 0;
    Game::RunFor(0.1f);
    EXPECT_EQ(calls, 0);
}

}  // namespace
