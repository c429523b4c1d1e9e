// Paths of the race: places on them in all units, and the nearest one.
#include "race/TrackPath.h"

#include <gtest/gtest.h>

#include "TestTrack.h"
#include "runtime/core/Game.h"

namespace {

using Units = TrackPath::PositionUnits;

// The game runs before a test draws anything, and stops before the track lets go of its root.
struct TrackPathTest : testing::Test {
    TrackPathTest() { Game::Start(); }
    ~TrackPathTest() override { Game::Stop(); }

    TestTrack track;
};

}  // namespace

TEST_F(TrackPathTest, PlacesGoRoundALapAndStopAtTheEndsOfAnOpenPath) {
    const std::vector<Vec3> square{{0, 0, 0}, {0, 0, 10}, {10, 0, 10}, {10, 0, 0}};
    // A native position counts waypoints: 1.5 is halfway between the second and the third. The lap
    // has a fourth stretch back to its start, so 4 is 0 again, while the open path ends at 3.
    const TrackPath &lap = track.Draw("Lap", square, true), &open = track.Draw("Open", square);
    struct Case {
        const TrackPath& path;
        float pos, expected;
    };
    // On the lap whole rounds are taken off, 9.5 - 2 * 4 = 1.5, and what lies a hair before the
    // seam counts as 0. The open path clamps instead.
    for (const auto& [path, pos, expected] :
         {Case{lap, 4, 0}, {lap, 3.99995f, 0}, {lap, -0.5f, 3.5f}, {lap, 9.5f, 1.5f}, {open, 5, 3}, {open, -1, 0}})
        EXPECT_FLOAT_EQ(path.StandardizePos(pos), expected) << path._pName() << " " << pos;
    // A circle through the four corners has a radius of 7.07 and so a length of 44.4. Its lowest
    // point is at z = 5 - 7.07, which is why the middle of the last side bulges to about -2.
    EXPECT_NEAR(lap._pPathLength(), 44, 1) << "nearly a circle";
    EXPECT_LT(Distance(lap.EvaluatePosition(3.5f), {5, 0, -2}), 0.5f);
    EXPECT_EQ(open.ToNativePathUnits(100, Units::Distance), 3);
}

TEST_F(TrackPathTest, DistancesAreEvenHoweverFarWaypointsLieApart) {
    // The gap of 80 has one native unit just like those of 10, so 50 metres are position 1.5. The
    // path is straight and 100 long, so z is the distance itself and metres / 100 the share.
    const TrackPath& path = track.Draw("Path", {{0, 0, 0}, {0, 0, 10}, {0, 0, 90}, {0, 0, 100}});
    for (float metres = 0; metres <= 100; metres += 5) {
        EXPECT_NEAR(path.EvaluatePositionAtUnit(metres, Units::Distance).z, metres, 0.7f);
        const float place = path.ToNativePathUnits(metres / 100, Units::Normalized);
        EXPECT_NEAR(path.FromPathNativeUnits(place, Units::Normalized), metres / 100, 0.01f);
    }
}

TEST_F(TrackPathTest, WaypointsInOnePlaceGiveNoNonsense) {
    // No place, one place, and doubles alone, at the end and at the start: in the first three the
    // whole length is zero, in the others that of one stretch, and neither may end in a division
    // by zero.
    const std::vector<std::vector<Vec3>> paths{
        {}, {{3, 0, 0}}, {{3, 0, 0}, {3, 0, 0}}, {{0, 0, 0}, {3, 0, 0}, {3, 0, 0}}, {{0, 0, 0}, {0, 0, 0}, {3, 0, 0}}};
    for (const std::vector<Vec3>& places : paths) {
        const TrackPath& path = track.Draw("Path", places);
        for (const float share : {0.f, 0.4f, 0.9f, 1.f}) {
            const float place = path.ToNativePathUnits(share, Units::Normalized);
            EXPECT_TRUE(place >= 0 && place <= path._pMaxPos()) << places.size() << ": " << place;
            EXPECT_TRUE(path.EvaluatePosition(place).IsFinite());
            EXPECT_TRUE(path.EvaluateOrientation(place).IsFinite());
            EXPECT_TRUE(std::isfinite(path.FromPathNativeUnits(place, Units::Normalized)));
        }
        EXPECT_TRUE(std::isfinite(path.FindClosestPoint({1, 0, 1}, 0, TrackPath::WHOLE_PATH, 2)));
    }
}

TEST_F(TrackPathTest, FindsTheNearestPlaceOfTheNearestPath) {
    track.Draw("Far", {{0, 0, 50}, {90, 0, 50}});
    const TrackPath& near = track.Draw("Near", {{0, 0, 0}, {30, 0, 0}, {60, 0, 0}, {90, 0, 0}});
    // The near path is about 8.5 away, the far one 58. The height of 3 must not shift the place
    // found.
    const TrackPath::Closest found = TrackPath::FindClosestTrackPath({40, 3, -8});
    EXPECT_EQ(found.path, &near);
    EXPECT_LT(Distance(found.point, {40, 0, 0}), 0.05f);
    EXPECT_LT(Angle(found.rotation.Forward(), Vec3::Right()), 1);
    // Around a segment only so far as asked.
    EXPECT_LT(near.FindClosestPoint({85, 0, 0}, 0, 1, 5), 2.3f);
}

TEST_F(TrackPathTest, BanksWithTheGroundOrAsRolled) {
    TrackPath& path = track.Draw("Path", {{0, 0, 0}, {0, 0, 10}});
    std::vector<WayPoint> wayPoints = path._pWayPoints();
    // The first waypoint isn't rolled, so halfway between them the roll is 30.
    wayPoints[1]._roll = 60;
    path.SetWayPoints(wayPoints, false, 20);
    EXPECT_NEAR(Angle(path.EvaluateOrientation(0.5f).Up(), Vec3::Up()), 30, 0.1f);
    // The roll of 60 is still set: an up normal goes before it.
    for (WayPoint& wp : wayPoints) wp._upNormal = Vec3::Right();
    path.SetWayPoints(wayPoints, false, 20);
    EXPECT_LT(Angle(path.EvaluateOrientation(0.5f).Up(), Vec3::Right()), 0.1f);
}
