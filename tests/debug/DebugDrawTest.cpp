/*
 * Checks what the debug drawing leaves behind in a frame. Lines and floating texts are gathered
 * while a frame is prepared and must be gone after the next Game::Step, so the tests look at them
 * before and after a step. The tests that need a running game create their TestSaves before they
 * start it. The mesh creator and the profiler are tried on their own, without a game.
 */
#include <gmock/gmock.h>

#include <thread>

#include "Messages.h"
#include "TestAssets.h"
#include "TestSaves.h"
#include "debug/draw/DebugDraw.h"
#include "debug/draw/DebugFloatingText.h"
#include "debug/draw/DebugProfiler.h"
#include "debug/draw/FlatMeshCreator.h"
#include "runtime/picture/Camera.h"

TEST(DebugDrawTest, ShapesHaveTheirLinesForOneFrame) {
    const TestSaves saves;
    Game::Start("Empty");
    // Counts by how much the frame's list grows, so that several shapes can be measured one after
    // the other without a step between them.
    const auto lines = [](const auto& draw) {
        const size_t before = DebugDraw::OfFrame().size();
        draw();
        return DebugDraw::OfFrame().size() - before;
    };
    EXPECT_EQ(lines([] { DebugDraw::DrawCircle({}, 0.1f, 1, {}); }), 4u);
    EXPECT_EQ(lines([] { DebugDraw::DrawPlane({}, Vec3::Up(), 4, {}); }), 10u);
    // A normal parallel to the hint must add no line at all, rather than lines without a length.
    EXPECT_EQ(lines([] { DebugDraw::DrawPlane({}, Vec3::Forward(), 4, {}); }), 0u) << "along the hint";
    // One line for each of the 12 edges.
    EXPECT_EQ(lines([] { DebugDraw::DrawBox({}, {1, 1, 1}, {}); }), 12u);
    EXPECT_EQ(lines([] { DebugDraw::DrawStar({}, 1, 2, {}); }), 24u);
    Game::Step();
    EXPECT_TRUE(DebugDraw::OfFrame().empty());
}

TEST(DebugDrawTest, AnyNumberOfLinesCanBeDrawn) {
    const TestSaves saves;
    Game::Start("Empty");
    SceneObject::Create("Eye").Add<Camera>().SetMain(true);
    // 40,000 lines have 80,000 ends, more than an index of 16 bits can number.
    for (int i = 0; i < 40000; ++i) DebugDraw::DrawLine({-1, 0, 5}, {1, 0, 5}, {});
    Game::Step();
    EXPECT_TRUE(DebugDraw::OfFrame().empty());
}

TEST(DebugDrawTest, GizmosShowOnlyWhileTheyAreSwitchedOn) {
    const TestSaves saves;
    Game::Start("Empty");
    const Messages messages;
    const auto drawTwice = [] {
        for (int i = 0; i < 2; ++i) {
            // The choice holds for one shape, so it is made anew in each round.
            DebugDraw::_setOverrideDrawLineFunc(DebugDraw::EDrawLineFunc::Gizmos);
            DebugDraw::DrawCylinder({}, 0.1f, 1, 1, {});
        }
        return DebugDraw::OfFrame().size();
    };
    EXPECT_EQ(drawTwice(), 0u);
    DebugDraw::DrawLine({}, {}, {});
    EXPECT_EQ(DebugDraw::OfFrame().size(), 1u) << "the choice ends with its shape";
    DebugDraw::ShowsGizmos = true;
    // The plain line from above is still in this frame. Two cylinders of 12 lines each join it,
    // which makes 25.
    EXPECT_EQ(drawTwice(), 1u + 2 * 12);
    EXPECT_THAT(messages.problems, testing::IsEmpty());
    // No shape is drawn between the two calls, so the second finds the first choice still pending
    // and reports it. That the list was empty until here shows that a shape uses up its choice
    // even while gizmos are switched off.
    for (int i = 0; i < 2; ++i) DebugDraw::_setOverrideDrawLineFunc(DebugDraw::EDrawLineFunc::Gizmos);
    EXPECT_THAT(messages.problems, testing::ElementsAre("Override draw-line function already set"));
}

TEST(DebugFloatingTextTest, FacesItsCameraForOneFrame) {
    const TestSaves saves;
    Game::Start("Empty");
    Transform& camera = SceneObject::Create("Eye").transform();
    camera.SetYaw(90);
    DebugFloatingText::Draw({0, 0, 5}, {1, 2, 0}, "ahoy", {1, 0, 0}, camera);
    DebugFloatingText::Draw({7, 0, 0}, {1, 2, 0}, "avast", {}, nullptr);
    const auto texts = SceneObject::FindAll<DebugFloatingText>();
    ASSERT_EQ(texts.size(), 2u);
    EXPECT_EQ(texts[0]->Object().Get<Label>()->Text(), "ahoy");
    // The offset is meant in the camera's directions. At a yaw of 90 its right is the world's -z,
    // so 1 to the right and 2 up lead from (0, 0, 5) to (0, 2, 4).
    EXPECT_LT(Distance(texts[0]->transform().Position(), {0, 2, 4}), 0.001f);
    EXPECT_NEAR(texts[0]->transform().Yaw(), 90, 0.01f);
    EXPECT_EQ(texts[1]->transform().Position(), (Vec3{7, 0, 0})) << "an offset needs a camera";
    Game::Step();
    EXPECT_TRUE(SceneObject::FindAll<DebugFloatingText>().empty());
}

TEST(DebugFPSDisplayTest, WritesTheRateToALabel) {
    const TestSaves saves;
    TestAssets assets;
    assets.WriteScene("Rate", R"({"objects": [{"id": "rate", "components": [{"Label": {}},
        {"DebugFPSDisplay": {"_measurePeriod": 1, "_decimalPlaces": 1, "_uiLabelText": "#rate"}}]}]})");
    Game::Start("Rate");
    // 45 steps of 0.04 make 1.8 seconds: enough for one measuring period of a second, too few for
    // two. 25 such frames fit into a second, and the pattern leaves room for a frame or two more
    // at the edge of the period.
    for (int i = 0; i < 45; ++i) Game::Step(0.04f);
    EXPECT_THAT(SceneObject::Find<Label>()->Text(), testing::MatchesRegex("2[5-7]\\.0"));
}

TEST(FlatMeshCreatorTest, NeighboursShareTheirCorners) {
    FlatMeshCreator::Resolution quads;
    const auto mesh = FlatMeshCreator::CreateMesh({{5, 2}, {2, 1}}, quads);
    // A width of 5 in quads of 2 is rounded up to 3 quads. The mesh therefore becomes 6 wide and
    // reaches from -2.5 to 3.5, past the size asked for.
    EXPECT_EQ(quads.across, 3);
    EXPECT_EQ(quads.down, 2);
    // 4 by 3 corners. Six quads with corners of their own would need 24.
    ASSERT_EQ(mesh->Vertices().size(), 12u);
    EXPECT_EQ(mesh->Vertices()[0].position, (Vec3{-2.5f, 1, 0}));
    EXPECT_EQ(mesh->Vertices()[11].position, (Vec3{3.5f, -1, 0}));
    // Six quads of two triangles, three indices each.
    EXPECT_EQ(mesh->Slots()[0].size(), 36u);
}

TEST(DebugProfilerTest, SectionsFormATree) {
    DebugProfiler profiler(8);
    profiler.Reset();
    profiler.BeginSection("sea", "waves");
    // Gives the first split a time that cannot be rounded to 0.0, which the last check on this
    // dump relies on.
    std::this_thread::sleep_for(std::chrono::milliseconds(2));
    profiler.SplitSection("foam");
    profiler.Increment("drops");
    profiler.EndSection();
    // The same section is entered again in the same frame. The dump must list it once and keep the
    // time its splits already have.
    profiler.BeginSection("sea");
    profiler.EndSection();
    profiler.FinalizeFrame();
    EXPECT_THAT(profiler.Dump(), testing::MatchesRegex("root:[0-9.]+ms\n  sea:[0-9.]+ms\n    waves:[0-9.]+ms\n"
                                                       "    foam:[0-9.]+ms\n      drops:1"));
    EXPECT_THAT(profiler.Dump(), testing::Not(testing::HasSubstr("waves:0.0")));

    // A section with the label of a split, and splits of its own.
    profiler.Reset();
    profiler.BeginSection("sea", "waves");
    profiler.EndSection();
    profiler.BeginSection("sea");
    profiler.BeginSection("waves", "foam");
    profiler.EndSection();
    // This time the section is opened without a split, though it had one before. Its end must
    // close the section alone: if it also closed a level for the old split, the sea would end here
    // and wind would be listed beside it.
    profiler.BeginSection("waves");
    profiler.EndSection();
    profiler.BeginSection("wind");
    EXPECT_THAT(profiler.Dump(), testing::HasSubstr("\n    wind:")) << "the sea has not ended";
}
