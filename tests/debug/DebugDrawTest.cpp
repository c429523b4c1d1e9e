#include <gmock/gmock.h>

#include <thread>

#include "TestSaves.h"
#include "debug/draw/DebugDraw.h"
#include "debug/draw/DebugProfiler.h"

TEST(DebugDrawTest, ShapesHaveTheirLinesForOneFrame) {
    const TestSaves saves;
    Game::Start("Empty");
    const auto lines = [](const auto& draw) {
        const size_t before = DebugDraw::OfFrame().size();
        draw();
        return DebugDraw::OfFrame().size() - before;
    };
    EXPECT_EQ(lines([] { DebugDraw::DrawCircle({}, 0.1f, 1, {}); }), 4u);
    EXPECT_EQ(lines([] { DebugDraw::DrawPlane({}, Vec3::Up(), 4, {}); }), 10u);
    EXPECT_EQ(lines([] { DebugDraw::DrawPlane({}, Vec3::Forward(), 4, {}); }), 0u) << "along the hint";
    EXPECT_EQ(lines([] { DebugDraw::DrawBox({}, {1, 1, 1}, {}); }), 12u);
    EXPECT_EQ(lines([] { DebugDraw::DrawStar({}, 1, 2, {}); }), 24u);
    Game::Step();
    EXPECT_TRUE(DebugDraw::OfFrame().empty());
}

TEST(DebugProfilerTest, SectionsFormATree) {
    DebugProfiler profiler(8);
    profiler.Reset();
    profiler.BeginSection("sea", "waves");
    std::this_thread::sleep_for(std::chrono::milliseconds(2));
    profiler.SplitSection("foam");
    profiler.Increment("drops");
    profiler.EndSection();
    profiler.BeginSection("sea");
    profiler.EndSection();
    profiler.FinalizeFrame();
    EXPECT_THAT(profiler.Dump(), testing::MatchesRegex("root:[0-9.]+ms\n  sea:[0-9.]+ms\n    waves:[0-9.]+ms\n"
                                                       "    foam:[0-9.]+ms\n      drops:1"));
    EXPECT_THAT(profiler.Dump(), testing::Not(testing::HasSubstr("waves:0.0")));
}
