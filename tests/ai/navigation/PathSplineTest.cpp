/*
 * Lays nodes along a spline and moves its control points, checking what each change does to the
 * rest. A new spline is a straight line from (1, 0, 0) to (4, 0, 0), and the expected numbers rest
 * on that. After a change of spacing, loop or direction, PlotNodes is called again and the node
 * group is fetched anew.
 */
#include "ai/navigation/PathSpline.h"

#include <gtest/gtest.h>

#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"

namespace {

struct PathSplineTest : testing::Test {
    PathSplineTest() {
        Game::StartTool("EmptyScene");
        spline = SceneObject::Create("Spline").Add<PathSpline>();
        Game::Step();
    }
    ~PathSplineTest() override { Game::Stop(); }

    Ref<PathSpline> spline;
};
using Mode = PathSpline::ePointControlMode;

TEST_F(PathSplineTest, LaysNodesAtEvenDistances) {
    // 3 / 0.9 leaves room for three whole steps, which are stretched to 1 metre each: the nodes
    // lie at x = 1, 2 and 3.
    spline->_pNodeSpacing(0.9f);  // it is 3 metres long
    spline->PlotNodes();
    const PathNodeGroup& route = *spline->_pNodeGroup();
    EXPECT_EQ(route.GetWorldPos(0), (Vec3{1, 0, 0}));
    EXPECT_LT(Distance(route.GetWorldPos(2), {3, 0, 0}), 0.001f);
    EXPECT_EQ(route.GetNode(3), nullptr) << "none lies at the end";
    EXPECT_EQ(route.GetNode(0)->_nodeLinkData.size(), 1u);
    EXPECT_TRUE(route.GetNode(2)->_nodeLinkData.empty());

    spline->_pTwoWay(true);
    spline->_pLoop(true);
    spline->_pNodeSpacing(0.2f);
    spline->PlotNodes();
    EXPECT_EQ(spline->_pNodeGroup()->GetNode(0)->_nodeLinkData.size(), 2u);
    // Neither a spacing of nothing nor one longer than the spline gives nodes, and the group from
    // before is gone.
    for (const float spacing : {0.f, 100.f}) {
        spline->_pNodeSpacing(spacing);
        spline->PlotNodes();
        EXPECT_FALSE(spline->_pNodeGroup());
    }
}

TEST_F(PathSplineTest, HandlesFollowTheirEnds) {
    spline->AddCurve();
    // Point 3 joins the two curves, with 2 and 4 as its handles. Mirrored, 4 takes the place
    // opposite to 2 around (4, 0, 0): z = 2 gives -2. Aligned, they stay opposite but keep their
    // own lengths, so 2 remains 2 away when 4 goes out to 5.
    spline->SetControlPointMode(3, Mode::MIRRORED);
    spline->SetControlPoint(2, {4, 0, 2});
    EXPECT_EQ(spline->GetControlPoint(4), (Vec3{4, 0, -2}));
    spline->SetControlPointMode(3, Mode::ALIGNED);
    spline->SetControlPoint(4, {4, 0, -5});
    EXPECT_EQ(spline->GetControlPoint(2), (Vec3{4, 0, 2})) << "as long as it was";

    spline->_pLoop(true);
    EXPECT_EQ(spline->GetControlPoint(6), spline->GetControlPoint(0));
    const Vec3 first = spline->GetControlPoint(1), last = spline->GetControlPoint(5), up{0, 3, 0};
    // Points 6 and 0 are one in a loop. Moving it takes along the handles on both sides, 1 and 5,
    // by the same 3 upwards.
    spline->SetControlPoint(6, spline->GetControlPoint(6) + up);
    EXPECT_EQ(spline->GetControlPoint(0), (Vec3{1, 3, 0}));
    EXPECT_EQ(spline->GetControlPoint(1), first + up);
    EXPECT_EQ(spline->GetControlPoint(5), last + up);
}

}  // namespace
