// What developers see drawn into the world.
#include "debug/draw/Gizmos.h"

#include "Author.h"
#include "ai/navigation/LevelMap.h"
#include "ai/navigation/PathFindTester.h"
#include "ai/navigation/TestMap.h"
#include "debug/draw/DebugDraw.h"
#include "race/TestRace.h"
#include "race/runner/CharacterFoot.h"

namespace {

constexpr Colour White{1, 1, 1}, Green{0, 1, 0}, Magenta{1, 0, 1};

// Draws what the component Gizmos shows and sorts it by colour, since the colour is what tells one
// kind of line from another here.
struct GizmosTest : testing::Test {
    GizmosTest() {
        SceneObject::Create("Gizmos").Add<Gizmos>();
        DebugDraw::ShowsGizmos = true;
    }

    static Ref<Transform> Marker(Vec3 place) {
        Transform& marker = SceneObject::Create("Marker").transform();
        marker.SetPosition(place);
        return marker;
    }
    // Twelve rows of places; the way through the wall is far to the left.
    static TestMap MapWithAWall() {
        // Place x of row z has the index z * 12 + x and stands at (2x, 0, 2z). In row 6 the places
        // from x = 2 on get no way to the left or to row 5, so rows 5 and 6 are joined only at x =
        // 0 and 1.
        std::vector<Vec3> places;
        std::vector<TestMap::Way> ways;
        for (int z = 0; z < 12; ++z)
            for (int x = 0; x < 12; ++x) {
                const auto here = uint32_t(places.size());
                places.push_back({float(x) * 2, 0, float(z) * 2});
                const bool isWall = z == 6 && x > 1;
                if (x > 0 && !isWall) ways.push_back({here - 1, here});
                // Row 9 is tied to row 8 by jumps alone, so a way from the first row to the last
                // has a jump in it. Place 111, for example, is reached from 99.
                if (z > 0 && !isWall) ways.push_back({here - 12, here, z == 9 ? eLinkType::JUMP : eLinkType::WALK});
            }
        return {places, ways};
    }
    // Draws once more and returns what this call added, so lines from earlier in the same frame do
    // not count.
    static std::vector<DebugDraw::Shape> Lines(Colour colour) {
        const size_t before = DebugDraw::OfFrame().size();
        Gizmos().EachFrame();
        std::vector<DebugDraw::Shape> lines(DebugDraw::OfFrame().begin() + ptrdiff_t(before),
                                            DebugDraw::OfFrame().end());
        std::erase_if(lines, [&](const DebugDraw::Shape& shape) { return shape.colour != colour; });
        return lines;
    }

    // Built before the constructor's body runs, and so before the object "Gizmos" is created.
    TestRace race;
};

TEST_F(GizmosTest, ShowASearchAndTheWayItFound) {
    const TestMap map = MapWithAWall();
    while (map.maps->_pInitialisationState() != InitialisationState::FINISHED) Game::Step();
    auto& tester = SceneObject::Create("Tester").Add<PathFindTester>();
    // Start and end both lie in column 9, in rows 0 and 11. The straight way is shut, which makes
    // the search long enough to be watched.
    Author(tester, "_startPos", Marker({18, 0, 0}));
    Author(tester, "_endPos", Marker({18, 0, 22}));
    Author(tester, "_dirMarker", Marker({18, 0, 22}));
    Author(tester, "_maps", map.maps);
    Author(tester, "_actorTypeNameId", std::string("Hopper"));
    EXPECT_TRUE(Lines(Magenta).empty());
    tester._startNewPathFind = true;
    Game::Step();
    tester._autoFinish = true;
    // The search must still be at work after these steps, because its green lines vanish when it
    // ends. A much faster search would need fewer steps here.
    for (int i = 0; i < 80; ++i) Game::Step();
    EXPECT_FALSE(Lines(Magenta).empty());
    EXPECT_FALSE(Lines(Green).empty()) << "where it goes on";
    while (tester._pPathFinder()._pIsWorking()) Game::Step();
    EXPECT_TRUE(Lines(Green).empty());
    EXPECT_FALSE(Lines(White).empty());
    // The white lines are the found way; they stay after the search until this is turned off.
    tester._renderPath = false;
    EXPECT_TRUE(Lines(White).empty());
}

TEST_F(GizmosTest, ShowTheGridOfALevel) {
    TestRace::Build({0, -0.5f, 0}, {40, 1, 40}).Layer = 0;
    TestRace::Build({-9, 2, 6}, {14, 4, 14}).Layer = 0;
    TestRace::Build({8, 0.5f, 8}, {9, 1, 9}).Layer = 0;
    auto& map = SceneObject::Create("Map").Add<LevelMap>();
    Author(map, "_levelExtents", 24.f);
    // Plotting takes several frames. Even when it is done nothing is drawn until the map is told
    // to show itself.
    map.SwitchToState(LevelMap::eState::PLOTTING_POSIITONS);
    while (map._pIsWorking()) Game::Step();
    EXPECT_TRUE(Lines(Magenta).empty());
    map._showMap = map._showCoOrds = true;
    EXPECT_FALSE(Lines(Magenta).empty()) << "up to the terrace one jumps";
}

TEST_F(GizmosTest, ShowHowARunnerFeelsTheGround) {
    TestRace::Build({0, -0.5f, 0}, {40, 1, 40});
    race.LaunchPlayer({0, 0, 0});
    TestRace::Run(0.3f);
    const std::vector<DebugDraw::Shape> rays = Lines(Green);
    // Exactly one ray is expected, so a second green line from elsewhere would fail here before
    // its length is compared.
    ASSERT_EQ(rays.size(), 1u);
    EXPECT_NEAR(Distance(rays[0].corners[0], rays[0].corners[1]), CharacterFoot::GROUNDED_RAY_DISTANCE, 0.001f);
}

}  // namespace
