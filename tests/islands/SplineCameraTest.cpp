// Places on islands where the camera follows the player's pirate in another way.
#include <gtest/gtest.h>

#include "TestShore.h"
#include "islands/cameras/CamModFollowSpline.h"
#include "islands/cameras/CamModIslandHop.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/GameData.h"
#include "race/TrackPath.h"
#include "runtime/picture/Camera.h"

namespace {

struct SplineCameraTest : testing::Test, TestShore {
    // TestShore has landed him before this body runs, when there was no camera yet. The landing is
    // therefore told once more after the rig is there, at the place where the tests begin.
    SplineCameraTest() {
        SceneObject& rig = SceneObject::Create("Rig");
        rig.Add<Camera>();
        rig.Add<ControllerCamera>().OnStartInitialising();
        PutAt({-15, 1, 18.5f});
        hopper->OnLandOnIsland(Place());
        Run(0.1f);
    }
    using TestShore::Run;
};

}  // namespace

TEST_F(SplineCameraTest, RidesBesideHimFromOneEndOfThePlaceToTheOther) {
    const auto& ride = *island->GetBelow<TrackPath>();
    EXPECT_EQ(ControllerCamera::_pCurrentModType(), eCameraMods::ISLAND_HOPPER_FOLLOW_V2);
    Steer({1, 0});
    float time = 0;
    for (; Place().x < 11.5f && time < 20; time += 0.1f) {
        Run(0.1f);
        // Up to here he may still be on his way into the place, so neither view is demanded. From
        // -11 to 11.5 each sample must show the ride.
        if (Place().x < -11) continue;
        EXPECT_EQ(ControllerCamera::_pCurrentModType(), eCameraMods::FOLLOW_SPLINE) << Place().x;
        const Vec3 wanted = ControllerCamera::_pCurrentMod()->_pPosCamDesired();
        // The wanted position is compared with the point of the path closest to it, so a small
        // distance means that the camera is on the path.
        EXPECT_LT(Distance(wanted, ride.EvaluatePosition(ride.FindClosestPoint(wanted, 0, -1, 20))), 0.1f);
        EXPECT_NEAR(wanted.x, Place().x, 1.5f);
        EXPECT_TRUE(ControllerCamera::IsInView(Place())) << Place().x;
    }
    EXPECT_LT(time, 20) << "he got stuck at " << Place().x;
    Run(0.5f);
    EXPECT_EQ(ControllerCamera::_pCurrentModType(), eCameraMods::ISLAND_HOPPER_FOLLOW_V2);
}

TEST_F(SplineCameraTest, StepsBackWhileHeIsBesideATreasure) {
    const auto distance = [this] {
        // Eight seconds let the camera come to rest before it is measured. Height is left out, so
        // that a steeper view does not pass for a farther one.
        Run(8);
        const Vec3 way = ControllerCamera::_pPosCamera() - Place();
        return Vec2{way.x, way.z}.Length();
    };
    PutAt({0, 1, 0});
    const float usual = distance();
    Clone(Resources::Load<SceneObject>("Islands/Pieces/Prize"), {2.5f, 1, 0}, Quat());
    EXPECT_GT(distance(), usual + 1);
    // He is now 10.5 metres from the prize, which still stands there, and the view must come in
    // again.
    PutAt({-8, 1, 0});
    EXPECT_NEAR(distance(), usual, 0.2f);
}

TEST_F(SplineCameraTest, TheOtherViewKeepsUpWithHim) {
    GameData::_pInstance()->_useIslandCameraV2 = true;
    PutAt({-8, 1, 0});
    ControllerCamera::SwitchToMod(IslandCameras::Following());
    Steer({1, 0});
    Run(2);
    // He starts at -8, so this proves that he ran more than 8 metres and the camera had something
    // to keep up with.
    EXPECT_GT(Place().x, 0);
    EXPECT_LT(Distance(ControllerCamera::_pPosCamera(), Place()), 8);
}

TEST_F(SplineCameraTest, APathWithoutWaypointsIsNone) {
    ControllerCamera::SwitchToMod(eCameraMods::FOLLOW_SPLINE);
    const auto view = ControllerCamera::_pCurrentMod().As<CamModFollowSpline>();
    const Vec3 before = view->_pPosCamDesired();
    // The view gets a path with no points to evaluate, and has to keep the position it wanted
    // before.
    view->_pPath(SceneObject::Create("Path").Add<TrackPath>());
    Run(0.2f);
    EXPECT_EQ(view->_pPosCamDesired(), before);
}
