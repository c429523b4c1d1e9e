/*
 * Plots a level map over box colliders, saves it, loads it into a second map, and checks places
 * and links on the way. MapLevel or SwitchToState starts the work, and Finish steps the game until
 * none is left, so places are looked up after that. Stored data is copied from one map to another
 * or built by hand. The last test needs no map and checks the static rounding to cells and
 * directions.
 */
#include "ai/navigation/LevelMap.h"

#include <gtest/gtest.h>

#include "Messages.h"
#include "runtime/core/Game.h"
#include "runtime/physics/BoxCollider.h"

namespace {

struct LevelMapTest : testing::Test {
    ~LevelMapTest() override { Game::Stop(); }

    static void Block(Vec3 centre, Vec3 size) {
        SceneObject& block = SceneObject::Create("Block");
        block.transform().SetPosition(centre);
        block.Add<BoxCollider>().SetSize(size);
    }
    static void Finish(const LevelMap& map) {
        while (map._pIsWorking()) Game::Step();
    }
    static LevelMap& Map() { return SceneObject::Create("Map").Add<LevelMap>(); }
};

TEST_F(LevelMapTest, IsPlottedLinkedStoredAndRebuilt) {
    Game::StartTool("EmptyScene");
    Block({0, -0.5f, 0}, {30, 1, 12});
    // Its top is at a height of 4 and it covers x from -11.5 to -6.5. Cells lie 3 metres apart, so
    // the one at -6 is half a metre from its side and has no room; the link east from -9 has to
    // jump past it.
    Block({-9, 2, 0}, {5, 4, 12});     // a terrace
    Block({7.5f, 5, 0}, {1, 10, 12});  // a wall
    LevelMap& map = Map();
    map.MapLevel();
    Finish(map);
    ASSERT_GT(map._pNumPositions(), 20u);
    EXPECT_EQ(map.LookUpPosDataSafe({6, 0, 0}, 1), nullptr) << "beside the wall is no room";
    const PosData& below = *map.LookUpNearestPosData({-4, 0.3f, 1});
    EXPECT_EQ(below._pos, (Vec3{-3, 0, 0}));
    const PosData& above = *map.LookUpPosDataSafe({-9, 4, 0}, 0.1f);
    ASSERT_EQ(above._links[size_t(eLink::EAST)].size(), 1u) << "over the edge, where there is no room";
    EXPECT_TRUE(above._links[size_t(eLink::EAST)].front()._jumpLink);
    const PosData& open = *map.LookUpNearestPosData({0, 0, 0});
    EXPECT_FALSE(open._links[size_t(eLink::NORTH)].front()._jumpLink);
    EXPECT_TRUE(map.LookUpNearestPosData({3, 0, 0})->_links[size_t(eLink::EAST)].empty()) << "behind the wall";

    map.SwitchToState(LevelMap::eState::SAVING_DATA);
    Finish(map);
    LevelMap& copy = Map();
    auto stored = map._pStoredData();
    // With the links emptied, loading must rebuild them from the text in _linksList. In the first
    // entry that text names an id that nothing has and a word that is no number; the id is
    // reported, the word is not.
    for (StoredData& position : stored) position._links = {};
    stored.front()._linksList = R"({"NORTH": [9999, "x"]})";
    copy._pStoredData(stored);
    Messages messages;
    copy.SwitchToState(LevelMap::eState::LOADING_DATA);
    Finish(copy);
    EXPECT_THAT(messages.problems, testing::ElementsAre("LevelMap - WP not found: 9999"));
    EXPECT_EQ(copy._pNumPositions(), map._pNumPositions());
    EXPECT_EQ(copy.LookUpNearestPosData({0, 0, 0})->_links[size_t(eLink::NORTH)].size(), 1u);
}

TEST_F(LevelMapTest, BeginsAnewWhenItIsToMoveWhileItLoads) {
    Game::StartTool("EmptyScene");
    constexpr int Count = 120;
    std::vector<StoredData> stored(Count);
    for (int i = 0; i < Count; ++i) {
        stored[size_t(i)]._uId = i;
        stored[size_t(i)]._pos = {0, 0, 3.f * float(i)};
        // Makes a ring: each links to the next, and 119 links back to 0.
        stored[size_t(i)]._links[size_t(eLink::NORTH)] = {(i + 1) % Count};
        stored[size_t(i)].TranslateToSaveData();
    }
    LevelMap& map = Map();
    map._pStoredData(stored);
    map.SwitchToState(LevelMap::eState::SAVING_DATA);
    Finish(map);
    ASSERT_EQ(map._pStoredData().size(), size_t(Count)) << "there was nothing to put in its place";

    map.SwitchToState(LevelMap::eState::LOADING_DATA);
    Game::Step();
    map.transform().SetPosition({0, 5, 0});
    map._pGoMovableParent(map.Object());
    Finish(map);
    for (int i = 0; i < Count; ++i) {
        // Looked up by the stored position, although the map has moved up by 5, which shows in
        // _posRunTime. One link each means that beginning anew hasn't doubled any.
        const PosData* const position = map.LookUpPosDataSafe(stored[size_t(i)]._pos, 1);
        ASSERT_TRUE(position);
        EXPECT_EQ(position->_posRunTime.y, 5);
        EXPECT_EQ(position->_links[size_t(eLink::NORTH)].size(), 1u);
    }
}

TEST_F(LevelMapTest, RoundsToCellsAndDirections) {
    // Cells are 3 wide and an exact half goes towards zero: 4.5 lies between 3 and 6 and gives 3,
    // -1.5 gives 0, while 1.6 is past the half and gives 3.
    for (const auto& [value, rounded] : {std::pair(4.5f, 3.f), {-4.5f, -3.f}, {1.6f, 3.f}, {-1.5f, 0.f}, {7, 6}})
        EXPECT_EQ(LevelMap::RoundToNearestCoOrd(value), rounded);
    // 22 degrees to either side stay within the half width of 22.5. The direction climbs 7 for 1
    // ahead, to show that height has no say.
    for (int i = 0; i < 8; ++i)
        for (const float off : {-22.f, 22.f})
            EXPECT_EQ(
                LevelMap::GetLinkIndexClosestToDirection(Quat::About(Vec3::Up(), float(i) * 45 + off) * Vec3{0, 7, 1}),
                i);
}

}  // namespace
