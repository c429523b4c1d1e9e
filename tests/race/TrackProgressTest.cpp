// Who runs along the track: how far he is, how near to its edges, and where it leads him.
#include <gtest/gtest.h>

#include "TestTrack.h"
#include "ai/TestMinds.h"
#include "race/TrackDataCollector.h"
#include "runtime/core/Game.h"
#include "runtime/core/Random.h"

namespace {

// He looks 10 metres ahead.
struct TrackProgressTest : testing::Test {
    // The minds are written before the game starts, and the collector comes last, since it reads
    // the runner's visible actor. Any target will do as a runner: the tests place him by hand.
    TrackProgressTest() {
        WriteMinds(assets);
        Game::Start();
        runner = dynamic_cast<ActorLogicTarget*>(ActorDataBase::CreateActor("ThinkingRaft", {}));
        progress = std::make_unique<TrackDataCollector>(*runner->_pActorVis());
    }
    ~TrackProgressTest() override { Game::Stop(); }

    // Takes 61 frames, both ends included, whatever the distance. With the same place twice he
    // just stands there for 1.22 seconds. The collector is updated after the step, and the check
    // sees the result of that same frame.
    void Run(
        Vec3 from, Vec3 to, const std::function<void()>& inEachFrame = [] {}) {
        for (int i = 0; i <= 60; ++i) {
            runner->_pPosition(Lerp(from, to, float(i) / 60));
            Game::Step(0.02f);
            progress->Update();
            inEachFrame();
        }
    }

    // A lap of 0 lies at z = radius and 0.25 at x = radius, so he runs clockwise as seen from
    // above, with the inside on his right.
    static Vec3 At(float radius, float lap) { return Quat::About(Vec3::Up(), 360 * lap) * Vec3{0, 0, radius}; }
    TrackPath& DrawCircle() {
        std::vector<Vec3> circle;
        for (int i = 0; i < 24; ++i) circle.push_back(At(40, float(i) / 24));
        return track.Draw("Lap", circle, true);
    }

    TestAssets assets;
    TestTrack track;
    Ref<ActorLogicTarget> runner;
    std::unique_ptr<TrackDataCollector> progress;
};

}  // namespace

TEST_F(TrackProgressTest, CountsTheWayRoundALap) {
    // Only drawn, not opened: the collector has to bear a track without a manager and find it
    // later.
    DrawCircle();
    progress->Update();
    EXPECT_FALSE(progress->_pWayPointCurrent()) << "nobody has opened the track yet";
    track.Open();
    // Goes on past a whole lap to cross the seam, about a metre in each frame. The progress starts
    // again at 0 there, so it is compared as an angle, for which 1.01 laps and 0.01 are the same.
    for (float lap = 0.01f; lap < 1.3f; lap += 0.004f) {
        const bool isInside = lap > 0.6f;
        runner->_pPosition(At(isInside ? 38 : 42, lap));
        Game::Step(0.02f);
        progress->Update();
        EXPECT_LT(std::abs(DeltaAngle(progress->_pPathParametric() * 360, lap * 360)), 3) << lap;
        EXPECT_EQ(progress->_pOnRightSideOfTrack(), isInside) << lap;
        // Measured from the left edge, here the outer one at 45, over a width of 10: at 42 it is
        // 0.3, at 38 it is 0.7.
        EXPECT_NEAR(progress->_pPropPosOnWpLine(), isInside ? 0.7f : 0.3f, 0.1f) << lap;
        // Ten metres ahead are 10 / 251 of a lap, nearly 0.04.
        EXPECT_LT(Distance(progress->_pPosLookAhead(), At(40, lap + 10 / (40 * 2 * Pi))), 2) << lap;
    }
}

TEST_F(TrackProgressTest, TheLookAheadMovesSidewaysByAndByOrAtOnce) {
    track.Draw("Path", {{0, 0, 0}, {0, 0, 40}, {0, 0, 80}});
    track.Open();
    Run({0, 0, 10}, {0, 0, 10});
    progress->SetLookAheadOffset(1, true);
    Run({0, 0, 10}, {0, 0, 10});
    // An offset of 1 is the right edge, half the width of 10 from the middle.
    EXPECT_NEAR(progress->_pPosLookAhead().x, 5, 0.01f);
    progress->SetLookAheadOffset(-1, false);
    Game::Step(0.25f);
    progress->Update();
    // Without "at once" the offset moves by 1 a second: from 1 towards -1, a quarter of a second
    // brings it to 0.75.
    EXPECT_NEAR(progress->_pCentreOffsetActual(), 0.75f, 0.01f);
}

TEST_F(TrackProgressTest, WhereTheTrackForksHeGoesOnWhereHeLooks) {
    TrackPath& path = track.Draw("Main", {{0, 0, 0}, {0, 0, 30}, {0, 0, 60}, {0, 0, 90}});
    TrackPath& side = track.Draw("Side", {{4, 0, 36}, {30, 0, 60}, {30, 0, 90}});
    TestTrack::Branch(path, 1, side, 0);
    track.Open();
    std::map<std::string, int> ways;
    for (uint64_t seed = 0; seed < 12; ++seed) {
        Random::Seed(seed);
        // A new collector for each seed, so that nothing is left of the way chosen before.
        progress = std::make_unique<TrackDataCollector>(*runner->_pActorVis());
        // From 28 he looks to about 38, past the fork at 30, so the way ahead is chosen before he
        // gets there.
        Run({0, 0, 5}, {0, 0, 28});
        // As a runner does: towards the point ahead.
        for (int i = 0; i < 300; ++i) {
            // At most 0.2 in each of 300 steps, 60 metres in all, enough to pass z = 75 by either
            // way.
            runner->_pPosition(MoveTowards(runner->_pPosition(), progress->_pPosLookAhead(), 0.2f));
            Game::Step(0.02f);
            progress->Update();
            ASSERT_TRUE(progress->_pPosLookAhead().IsFinite());
            // He looks 10 metres ahead; the wider limit allows for the jump to the side path but
            // not for a point on some other stretch.
            ASSERT_LT(Distance(progress->_pPosLookAhead(), runner->_pPosition()), 20);
        }
        ++ways[progress->_pTrackPathCurrent()->_pName()];
        EXPECT_GT(runner->_pPosition().z, 75);
        EXPECT_GT(progress->_pPathParametric(), 0.6f);
    }
    EXPECT_GT(ways["Side"], 2);
    EXPECT_GT(ways["Main"], 2);
}

TEST_F(TrackProgressTest, WhoRunsAnotherWayThanHeLookedIsFoundThere) {
    TrackPath& path = track.Draw("Main", {{0, 0, 0}, {0, 0, 30}, {0, 0, 60}, {0, 0, 90}});
    TestTrack::Branch(path, 1, track.Draw("Side", {{4, 0, 36}, {30, 0, 60}, {30, 0, 90}}), 0);
    track.Open();
    for (uint64_t seed = 0; seed < 8; ++seed)
        for (const bool isAside : {false, true}) {
            Random::Seed(seed);
            progress = std::make_unique<TrackDataCollector>(*runner->_pActorVis());
            Run({0, 0, 5}, {0, 0, 34});
            // Where he runs is set by the test, not by where he looked. Each seed is tried with
            // both ways, so a choice made at the fork is wrong in one of the two.
            Run({0, 0, 34}, {isAside ? 30.f : 0, 0, 60});
            Run({isAside ? 30.f : 0, 0, 60}, {isAside ? 30.f : 0, 0, 75});
            EXPECT_EQ(progress->_pTrackPathCurrent()->_pName(), isAside ? "Side" : "Main") << seed;
            EXPECT_LT(Distance(progress->_pPosLookAhead(), runner->_pPosition()), 12) << seed;
        }
}

TEST_F(TrackProgressTest, WhoIsPutBackBeforeAForkRunsThereAgain) {
    TrackPath& path = track.Draw("Main", {{0, 0, 0}, {0, 0, 30}, {0, 0, 60}, {0, 0, 90}});
    TestTrack::Branch(path, 1, track.Draw("Side", {{4, 0, 36}, {30, 0, 60}, {30, 0, 90}}), 0);
    track.Open();
    // Before the fork at 30, just short of it and beyond it, but each time with the look ahead
    // already past it.
    for (const float reached : {22.f, 28.f, 34.f}) {
        Run({0, 0, 5}, {0, 0, reached});
        Run({0, 0, 2}, {0, 0, 2});
        // Put back to 2, he has to look to 12 again, on the stretch before the fork.
        EXPECT_LT(Distance(progress->_pPosLookAhead(), {0, 0, 12}), 1) << reached;
    }
}

TEST_F(TrackProgressTest, ABranchRightBehindTheSeamIsNoLapAway) {
    // The branch leaves from the first waypoint, where the lap closes.
    TestTrack::Branch(DrawCircle(), 0, track.Draw("Side", {{5, 0, 42}, {40, 0, 60}, {90, 0, 60}}), 0);
    track.Open();
    bool hasTakenIt = false;
    for (uint64_t seed = 0; seed < 8; ++seed) {
        Random::Seed(seed);
        progress = std::make_unique<TrackDataCollector>(*runner->_pActorVis());
        // He runs from 10 metres before the seam to 2.5 before it, so the look ahead crosses it on
        // the way. A mistake there would put the point most of a lap of 251 metres off.
        Run(At(40, 0.96f), At(40, 0.99f),
            [&] { EXPECT_LT(Distance(progress->_pPosLookAhead(), runner->_pPosition()), 26); });
        // One seed of the eight that looks into the side path is enough; without one, the test
        // would have shown nothing about the branch.
        hasTakenIt |= progress->_pWayPointLookAhead()->_pathOwner->_pName() == "Side";
    }
    EXPECT_TRUE(hasTakenIt);
}

// Runners are ordered by their progress: it has to be a number.
TEST_F(TrackProgressTest, ATrackWithoutLengthOrWidthGivesNoNonsense) {
    // Both waypoints share one place, so there is neither a length to divide by nor a direction to
    // lay the edges across.
    TrackPath& path = track.Draw("Path", {{0, 0, 0}, {0, 0, 0}});
    path.GenWpsFromManualSpline();
    track.Open();
    Run({3, 0, 0}, {3, 0, 5});
    EXPECT_EQ(progress->_pPathParametric(), 0);
    EXPECT_EQ(progress->_pPropPosOnWpLine(), 0);
    EXPECT_TRUE(progress->_pPosLookAhead().IsFinite());
}
