// The island race as it is packaged: all of it is there, and bots come through.
#include <gtest/gtest.h>

#include <regex>
#include <set>

#include "Programs.h"
#include "TestSaves.h"
#include "race/FinishLine.h"
#include "race/IslandRunTreasureChest.h"
#include "race/StartingGrid.h"
#include "race/TrackManager.h"
#include "race/cameras/IslandRaceFollowCam.h"
#include "race/cameras/IslandRaceSpecterCam.h"
#include "race/props/ObstacleInteractable.h"
#include "race/runner/ActorDataCharacter.h"
#include "race/runner/ActorLogicCharacter.h"
#include "race/spectators/ControllerSpecatorEngagement.h"
#include "runtime/animation/ClipPlayer.h"
#include "runtime/core/Game.h"
#include "runtime/physics/Collider.h"
#include "runtime/physics/Physics.h"
#include "runtime/rooms/NetView.h"

namespace {

// The saves are a member, so they are in place before SetUp starts the game.
struct TropicalSandsRunTest : testing::Test {
    void SetUp() override {
        Game::Start("TropicalSands_Run");
        Game::Step();
    }
    void TearDown() override { Game::Stop(); }

    static bool IsGroundBelow(Vec3 place) {
        // The ray starts a metre above the place and is 2.2 long, so it finds ground down to 1.2
        // below. Triggers are left out: nobody can stand on them.
        return Physics::Ray(place + Vec3::Up(), -Vec3::Up(), 2.2f, Physics::AllLayers, Triggers::Ignore).has_value();
    }

    TestSaves saves;
};

TEST_F(TropicalSandsRunTest, HasAllThatARaceNeeds) {
    std::set<const Transform*> starts;
    for (int i = 0; i < 16; ++i) {
        const Ref<Transform> start = StartingGrid::_pInstance()->GetSpawnPointFromPlayerIndex(i);
        ASSERT_TRUE(start) << i;
        // Inserting fails if two players are given the same start.
        EXPECT_TRUE(starts.insert(start.Get()).second);
        EXPECT_TRUE(IsGroundBelow(start->Position())) << "nothing to stand on at " << i;
    }
    const SceneObject& race = *SceneObject::FindByName("Race");
    EXPECT_TRUE(race.GetBelow<IslandRaceFollowCam>(true));
    EXPECT_TRUE(race.GetBelow<IslandRaceSpecterCam>(true));
    EXPECT_TRUE(FinishLine::_pExists());
    EXPECT_GT(SceneObject::FindAll<ObstacleInteractable>().size(), 5u);
    // Each obstacle's network id has to be known to the spectators' controller.
    for (const ObstacleInteractable* const obstacle : SceneObject::FindAll<ObstacleInteractable>())
        EXPECT_TRUE(
            ControllerSpecatorEngagement::_pInstance()->ValidateObstacleUniqueId(obstacle->_pIdUniqueOverNetwork()));
}

TEST_F(TropicalSandsRunTest, WhoArrivesFirstOpensTheTreasure) {
    const ClipPlayer& lid = *SceneObject::Find<IslandRunTreasureChest>()->Object().Get<ClipPlayer>();
    Game::RunFor(1);
    // The lid must still be at rest after a second of play, or the check after the arrival would
    // prove nothing.
    ASSERT_FALSE(lid.IsPlaying());
    // Nobody runs here: the finish is told directly that the first character's collider has
    // entered it.
    FinishLine::_pInstance()->OnTriggerEntered(
        *ActorDataCharacter::_pListCharacters().front()->Object().Get<Collider>());
    EXPECT_TRUE(lid.IsPlaying());
}

// Each way has ground under it, and leads on to the main one.
TEST_F(TropicalSandsRunTest, ItsWaysLieOnTheGround) {
    const std::vector<TrackPath*> paths = SceneObject::FindAll<TrackPath>();
    ASSERT_EQ(paths.size(), 3u);
    for (const TrackPath* const path : paths) {
        // The first path found is taken as the main one. The others have to end in a branch that
        // leads to a waypoint.
        const bool isMain = path == paths.front();
        if (!isMain)
            EXPECT_TRUE(path->_pWayPoints().back()._pathBranches.front()._pWaypointToBranchTo()) << path->_pName();
        for (const WayPoint& wp : path->_pWayPoints()) {
            EXPECT_TRUE(IsGroundBelow(wp._position))
                << path->_pName() << " at " << wp._position.x << ", " << wp._position.z;
            // This holds for forks in the middle of a path as well as for those at its end.
            for (const TrackPathBranch& branch : wp._pathBranches) EXPECT_TRUE(branch._pWaypointToBranchTo());
        }
    }
}

TEST(SimulatedRacesTest, AllComeThroughByEachWay) {
    // Runs the simulation as a program of its own and reads what it prints; its error output is
    // dropped.
    const std::string text = OutputOf(CommandOf("simulate_races") + " 4 11 2>/dev/null");
    int races = 0;
    // The first group is how many came, the second the winner's time. "seed 11: 15 came, the first
    // after 72.5 s" gives 15 and 72.5, and passes: all fifteen are through, and 72.5 lies between
    // 60 and 90.
    const std::regex race(R"(seed \d+: (\d+) came, the first after ([\d.]+) s)");
    for (auto found = std::sregex_iterator(text.begin(), text.end(), race); found != std::sregex_iterator();
         ++found, ++races) {
        EXPECT_EQ((*found)[1], "15") << found->str();
        EXPECT_GT(std::stof((*found)[2]), 60) << found->str();
        EXPECT_LT(std::stof((*found)[2]), 90) << found->str();
    }
    // Without this count a program that printed nothing would pass, as the loop above would have
    // nothing to check.
    EXPECT_EQ(races, 4) << text;
    // Each of the three ways has to be named in the output, colon included, so that "Track:" isn't
    // found within "TrackLeft:".
    for (const char* const way : {"Track:", "TrackLeft:", "TrackRight:"}) EXPECT_NE(text.find(way), text.npos) << text;
}

}  // namespace
