// Tools that make a track of markers.
#include <gtest/gtest.h>

#include "TestAssets.h"
#include "race/TrackSegmentPlotter.h"
#include "race/WayPointPlot.h"
#include "race/WayPointPlotter.h"
#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"

namespace {

struct TrackPlottersTest : testing::Test {
    // The templates are written before the game starts. The plotter finds its markers by the id
    // within the cloned template.
    TrackPlottersTest() {
        assets.Write("templates/Marker.json", R"({"components": [{"WayPointPlot": {"_width": 20}}],
            "children": [{"name": "LeftBound"}, {"name": "RightBound"}]})");
        assets.Write("templates/Plotters.json", R"({"children": [
            {"id": "markers", "components": [{"WayPointPlotter": {"_wayPointPlotTemplate": "Marker"}}]},
            {"name": "Paths", "components": [{"TrackSegmentPlotter": {"_wayPointPlotter": "#markers"}}]}]})");
        Game::Start();
        const SceneObject& tools = *Clone(Resources::Load<SceneObject>("Plotters"));
        markers = tools.GetBelow<WayPointPlotter>();
        plotter = tools.GetBelow<TrackSegmentPlotter>();
    }
    ~TrackPlottersTest() override { Game::Stop(); }

    int FramesOfWork() const {
        int frames = 0;
        // The limit turns work that never ends into a failed test instead of a hanging one. The
        // step after the loop isn't counted.
        for (; plotter->_pIsWorking() && frames < 100; ++frames) Game::Step();
        Game::Step();
        return frames;
    }
    // Looked up anew each time, because reversing puts another path in place of the old. There has
    // to be one.
    const TrackPath& Path() const { return *plotter->Object().GetBelow<TrackPath>(); }

    TestAssets assets;
    Ref<WayPointPlotter> markers;
    Ref<TrackSegmentPlotter> plotter;
};

}  // namespace

TEST_F(TrackPlottersTest, MarkersBecomeATrackThatCanBeTurnedRound) {
    // The markers stand five metres apart along z: 119 gaps make the 595 metres expected below.
    for (int i = 0; i < 120; ++i) markers->CreateWayPointPlot();
    markers->transform().Child(60).SetRoll(10);  // its left edge is lower
    // The width is updated after the roll, before the markers are read.
    markers->transform().Child(60).Object().Get<WayPointPlot>()->UpdateWidth();
    plotter->TranslatePointsIntoSpline();
    EXPECT_EQ(FramesOfWork(), 10) << "fifty markers in a frame";
    ASSERT_EQ(Path()._pIndexWpMax(), 119);
    EXPECT_NEAR(Path()._pPathLength(), 595, 1);
    const WayPoint& wp = *Path().WayPointAt(60);
    EXPECT_NEAR(wp._pWidth(), 20, 0.01f);
    EXPECT_NEAR(wp._roll, 10, 0.1f);
    // A marker far from the rolled one stays level.
    EXPECT_NEAR(Path().WayPointAt(3)->_roll, 0, 0.01f);
    EXPECT_GT(Dot(wp._upNormal, Vec3::Up()), 0.9f);
    EXPECT_GT(wp._posEdgeRight.x, 0);

    plotter->ReverseWayPoints();
    FramesOfWork();
    EXPECT_EQ(plotter->transform().ChildCount(), 1) << "in place of the first path";
    // What was the last marker is now the first waypoint.
    EXPECT_LT(Distance(Path().EvaluatePosition(0), {0, 0, 595}), 0.1f);
    // Right is seen along the way, so it changes sides with the direction, while up stays up. Only
    // InvertNormals, below, turns up into down.
    EXPECT_LT(Path().WayPointAt(3)->_posEdgeRight.x, 0);
    EXPECT_LT(Angle(Path().EvaluateTangent(40), -Vec3::Forward()), 1);
    EXPECT_GT(Dot(Path().WayPointAt(3)->_upNormal, Vec3::Up()), 0.9f);
    plotter->InvertNormals();
    FramesOfWork();
    EXPECT_LT(Dot(Path().WayPointAt(3)->_upNormal, Vec3::Up()), -0.9f);
}

TEST_F(TrackPlottersTest, WhatIsNoMarkerEndsTheWork) {
    plotter->TranslatePointsIntoSpline();
    EXPECT_FALSE(plotter->_pIsWorking()) << "without markers";
    markers->CreateWayPointPlot();
    // A child of the markers without a WayPointPlot: the work has to end soon and leave no path,
    // though one proper marker stands before it.
    SceneObject& tree = SceneObject::Create("Tree", &markers->Object());
    plotter->TranslatePointsIntoSpline();
    EXPECT_LT(FramesOfWork(), 3);
    EXPECT_EQ(plotter->transform().ChildCount(), 0);

    // With a plot of its own the tree counts as a marker, so this time there are two and the work
    // succeeds.
    tree.Add<WayPointPlot>();
    plotter->TranslatePointsIntoSpline();
    FramesOfWork();
    SceneObject::Create("Another tree", &markers->Object());
    plotter->TranslatePointsIntoSpline();
    FramesOfWork();
    // The second stranger stops the work again, but the two waypoints of the last success are
    // kept.
    EXPECT_EQ(plotter->_pWps().size(), 2) << "the track of before can still be turned round";
}
