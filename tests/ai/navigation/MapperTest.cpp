// Maps made from the shape of an island.
#include "ai/navigation/mapper/WpMapper.h"

#include <gtest/gtest.h>

#include <set>

#include "Messages.h"
#include "runtime/core/Game.h"
#include "runtime/core/Random.h"
#include "runtime/physics/BoxCollider.h"

namespace {

constexpr int Ground = 14;

// A beach of 12 by 8 metres, at the height of 1.
struct MapperTest : testing::Test {
    MapperTest() {
        Game::StartTool("EmptyScene");
        Random::Seed(4);
        island = SceneObject::Create("Islet");
        mapper = SceneObject::Create("Mapper").Add<WpMapper>();
        mapper->_pCollisionRoot(island->transform());
        Block("Beach", {0, 0.5f, 0}, {12, 1, 8});
    }
    ~MapperTest() override { Game::Stop(); }

    void Block(const char* name, Vec3 centre, Vec3 size, Quat turn = {}) {
        SceneObject& block = SceneObject::Create(name, island.Get());
        block.Layer = Ground;
        block.transform().SetPose(centre, turn);
        block.Add<BoxCollider>().SetSize(size);
    }
    // For commands that take several frames. A failed assertion ends this helper, not the test
    // that called it, which goes on.
    void Run(const char* command) {
        ASSERT_TRUE(mapper->Run(command));
        while (mapper->_pIsWorking()) Game::Step();
    }
    // Made, saved, and loaded as the game does it.
    WpMap& Make() {
        // The tag must be set first: without it the procedure finds no colliders and reports that.
        mapper->BlanketSetWaypointTag();
        Run("StartWholeProcedure");
        return Load(*mapper->SaveMapForUseInGame());
    }
    // Init works off a slice at each call and returns true when the map is ready, so the loop does
    // at once what can be spread over frames.
    static WpMap& Load(WpMap& map) {
        map.ResetForInit();
        while (!map.Init(1000)) {
        }
        return map;
    }
    // From the place next to one point to that next to the other, by links of those kinds.
    static bool Leads(WpMap& map, Vec3 from, Vec3 to, std::set<eLinkType> kinds) {
        const Wp* const end = map.FindClosestWpToPosition(to, false);
        std::set<const Wp*> seen{map.FindClosestWpToPosition(from, false)};
        std::vector<const Wp*> open(seen.begin(), seen.end());
        while (!open.empty()) {
            // Takes the newest place first, so this tells whether there is a way, not how long it
            // is. A place enters seen when it is put on the list, which keeps rings of links from
            // running forever.
            const Wp* const wp = open.back();
            open.pop_back();
            if (wp == end) return true;
            for (const WpLink& link : wp->_linkIterate)
                if (kinds.contains(link._type) && seen.insert(link._wplinked).second) open.push_back(link._wplinked);
        }
        return false;
    }

    Ref<SceneObject> island;
    Ref<WpMapper> mapper;
};
using enum eLinkType;

TEST_F(MapperTest, LeadsWhereAPirateCanGo) {
    // Turned by 25 degrees, 4 metres of ramp rise by 4 * sin 25 = 1.7: its top runs from about 1.0
    // at the beach to 2.7 beside the terrace, whose top is at 1.7 + 0.9 = 2.6.
    Block("Ramp", {-3, 1.7f, 2.5f}, {4, 0.3f, 1.6f}, Quat::FromEuler({0, 0, 25}));
    Block("Terrace", {0, 1.7f, 2.5f}, {3, 1.8f, 2.4f});
    Block("Ledge", {3.5f, 1.5f, 2.5f}, {2.4f, 1, 2.4f});
    Block("Tower", {3.5f, 3, -2.5f}, {2.4f, 4, 2.4f});
    Block("Roof", {-3, 2.1f, -2.5f}, {3, 0.2f, 2});  // too low to stand below
    WpMap& map = Make();
    EXPECT_GT(map._pWpsIterate().size(), 30u);
    EXPECT_LT(map._pWpsIterate().size(), 500u);

    const Vec3 beach{0, 1, -1}, terrace{0, 2.6f, 2.5f}, ledge{3.5f, 2, 2.5f}, tower{3.5f, 5, -2.5f};
    EXPECT_TRUE(Leads(map, {-5.5f, 1, 0}, {5.5f, 1, 0}, {WALK}));
    EXPECT_TRUE(Leads(map, {-5, 1, 2.5f}, terrace, {WALK})) << "up the ramp";
    // The ledge ends at a height of 2, one metre above the beach: too high to walk, but within a
    // jump.
    EXPECT_FALSE(Leads(map, beach, ledge, {WALK}));
    EXPECT_TRUE(Leads(map, beach, ledge, {WALK, JUMP}));
    EXPECT_FALSE(Leads(map, beach, tower, {WALK, JUMP, DROP, FALL})) << "4 metres are too high";
    EXPECT_TRUE(Leads(map, tower, beach, {WALK, FALL}));
    for (const auto& wp : map._pWpsIterate()) {
        const Vec3 place = wp->_pPosition();
        // The box is 0.1 metres smaller on each side than the roof, so places right at its edge
        // don't count, and the limit of 2 in height spares those on top of it at 2.2.
        EXPECT_FALSE(std::abs(place.x + 3) < 1.4f && std::abs(place.z + 2.5f) < 0.9f && place.y < 2)
            << "below the roof";
        // 0.69 is the cosine of about 46 degrees, so the ramp at 25 degrees, with 0.91, passes
        // while walls don't.
        EXPECT_GT(wp->_pNormal().y, 0.69f);
    }
}

TEST_F(MapperTest, ASavedMapComesBackIntoTheToolAndCanBeSavedAgain) {
    const size_t count = Make()._pWpsIterate().size();
    // A copy, so that saving again can't change what the new data is compared with.
    const std::string stored =
        mapper->Object().Get<WpMaps>()->GetMapForActorType("Hopper")->_pWpListDataFile()->Bytes();
    Messages messages;
    // Started without stepping to its end, so that loading meets links still in the making. The
    // second load must replace the places of the first, or the count would double.
    mapper->Run("GenerateLinks");
    for (int round = 0; round < 2; ++round) mapper->LoadMapForActorType();
    EXPECT_FALSE(mapper->_pIsWorking()) << "on places that are gone";
    ASSERT_EQ(mapper->_pWpIterate().size(), count);
    Run("GenerateLinks");  // finds neighbours as before
    WpMap& again = Load(*mapper->SaveMapForUseInGame());
    // Compares the length alone, so the same entries in another order would pass.
    EXPECT_EQ(again._pWpListDataFile()->Bytes().size(), stored.size());
    ASSERT_EQ(again._pWpsIterate().size(), count);
    for (const auto& wp : again._pWpsIterate()) EXPECT_TRUE(wp->_go);
    EXPECT_TRUE(Leads(again, {-5, 1, -3}, {5, 1, 3}, {WALK}));
    EXPECT_THAT(messages.problems, testing::IsEmpty());

    mapper->LoadMapForActorType();
    // Empties the tool and not the saved map. After that there is nothing to save, which gives
    // null, and the list keeps its single map.
    mapper->ClearAllData(true);
    EXPECT_TRUE(again._pGoWpRoot()) << "what is saved stays";
    EXPECT_FALSE(mapper->SaveMapForUseInGame());
    EXPECT_EQ(mapper->Object().Get<WpMaps>()->_pMaps().size(), 1u);

    Make();
    EXPECT_EQ(mapper->Object().Get<WpMaps>()->_pMaps().size(), 1u) << "a new one takes its place";
}

TEST_F(MapperTest, CommandsRunAsFarAsTheySay) {
    Messages messages;
    Run("GenerateLinksWalkOnly");
    Run("StartWholeProcedure");  // nothing carries the tag
    EXPECT_THAT(messages.problems,
                testing::ElementsAre("WpMap - No Waypoints to use", "WpMap - No colliders found with waypoint tag"));
    mapper->BlanketSetWaypointTag();
    Run("CalculateCollisions");
    EXPECT_TRUE(mapper->_pWpIterate().empty());
    Run("GenerateWaypoints");
    EXPECT_FALSE(mapper->_pWpIterate().empty());
    EXPECT_TRUE(mapper->_pWpIterate().front()->_linkIterate.empty());
    // Called on the mapper itself, since the helper would step until nothing was left to cancel.
    mapper->Run("PopulateTables");
    mapper->CancelProcedure();
    EXPECT_FALSE(mapper->_pIsWorking());
    EXPECT_FALSE(mapper->Run("Anchor"));

    mapper->LoadCharacterDataByIndex(1);
    for (const bool isOn : {false, true}) mapper->SetEnabled(isOn);
    EXPECT_EQ(mapper->_pCurrentActorData()._name, "Default") << "what was chosen stays";
}

TEST_F(MapperTest, PlacesMayBeMergedAfterTheyWereLinked) {
    const auto countLinks = [this] {
        size_t count = 0;
        for (const auto& wp : mapper->_pWpIterate()) count += wp->_linkIterate.size();
        return count;
    };
    mapper->BlanketSetWaypointTag();
    for (const char* command : {"CalculateCollisions", "GenerateWpsOnly", "GenerateLinks"}) Run(command);
    const size_t before = mapper->_pWpIterate().size();
    EXPECT_GT(countLinks(), before) << "no table was filled for that";

    Run("GroupWpsPass1Only");
    // Has to stop here if nothing was merged, as the checks below would then prove nothing.
    ASSERT_LT(mapper->_pWpIterate().size(), before);
    std::set<uint32_t> places;
    for (const auto& wp : mapper->_pWpIterate()) places.insert(wp->_uId);
    // A link to a place merged away would hold an id that is no longer there, so merging must have
    // turned it to a place that remains or dropped it.
    for (const auto& wp : mapper->_pWpIterate())
        for (const WpLink& link : wp->_linkIterate) ASSERT_TRUE(places.contains(link._idWp));
    Run("RemoveGapLinksOnly");
    Run("GenerateLinksJumpOnly");
    EXPECT_GT(countLinks(), 0u);
}

}  // namespace
