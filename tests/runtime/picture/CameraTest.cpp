/*
 * Checks that the camera's conversions between world, viewport and screen agree with one another
 * and with its matrices and planes. The fixture starts the game with one camera, which looks along
 * positive z, and stops it afterwards. World points are sent to the screen and back, in
 * perspective, in orthographic view and with the camera disabled. A new screen size is followed by
 * a game step before the camera is asked again.
 */
#include "runtime/picture/Camera.h"

#include <gtest/gtest.h>

#include "TestAssets.h"
#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/Screen.h"

namespace {

struct CameraTest : testing::Test {
    CameraTest() {
        Game::Start();
        camera = &SceneObject::Create("eye").Add<Camera>();
    }
    ~CameraTest() override { Game::Stop(); }
    static void ExpectNear(Vec3 a, Vec3 b, float tolerance = 1e-3f) {
        EXPECT_LT(Distance(a, b), tolerance) << ToText(a) << " is not " << ToText(b);
    }
    TestAssets assets;  // no scene
    Camera* camera;
};

TEST_F(CameraTest, RightIsRightAndOnlyTheCameraMirrors) {
    const Vec3 p = camera->WorldToViewport({1, 0, 5});
    EXPECT_GT(p.x, 0.5f);
    EXPECT_FLOAT_EQ(p.y, 0.5f);
    EXPECT_FLOAT_EQ(p.z, 5);
    ExpectNear(Quat::About(Vec3::Forward(), 90) * Vec3::Right(), Vec3::Up());  // anticlockwise in the picture
}

TEST_F(CameraTest, PointsBehindAreMirroredAndStayFinite) {
    // Dividing by a negative depth flips both axes, so a point up and to the right lands below 0.5
    // on both. At depth 0 the plain division would not be finite, hence the last check.
    const Vec3 p = camera->WorldToViewport({1, 2, -5});
    EXPECT_LT(p.z, 0);
    EXPECT_LT(p.x, 0.5f);
    EXPECT_LT(p.y, 0.5f);
    EXPECT_TRUE(camera->WorldToViewport({1, 2, 0}).IsFinite());
}

TEST_F(CameraTest, ScreenPointsLeadBack) {
    camera->transform().SetPose({3, 4, 5}, Quat::FromEuler({20, 130, 10}));
    const Vec3 point = camera->transform().PointToWorld({2, -1, 12});
    ExpectNear(camera->ScreenToWorld(camera->WorldToScreen(point)), point);
    const Vec3 screen = camera->WorldToScreen(point);
    const Ray ray = camera->ScreenRay({screen.x, screen.y});
    // Two unit vectors along one line have a zero cross product, however far along the ray the
    // point lies.
    ExpectNear(Cross(ray.direction, (point - ray.origin).Normalised()), {});
    camera->SetOrthographicHeight(10);
    ExpectNear(camera->ScreenToWorld(camera->WorldToScreen(point)), point);
    camera->SetEnabled(false);
    ExpectNear(camera->ScreenToWorld(camera->WorldToScreen(point)), point);
}

TEST_F(CameraTest, ANarrowScreenLosesNothingAtItsSides) {
    for (const float height : {0.f, 8.f}) {
        camera->SetOrthographicHeight(height);
        Screen::SetSize(800, 600);
        Game::Step();
        const Vec3 corner = camera->ScreenToWorld({800, 600, 10});
        Screen::SetSize(600, 900);
        Game::Step();
        const Vec3 seen = camera->WorldToScreen(corner);
        EXPECT_NEAR(seen.x, 600, 0.1f);
        // The width that filled 800 now fills 600, a scale of 0.75. The corner was 300 above the
        // middle and is now 300 * 0.75 = 225 above 450, which is 225 / 450 = 0.5 in clip space.
        EXPECT_NEAR(seen.y, 450 + 225, 0.1f);
        const Vec4 drawn = camera->Projection() * camera->View() * Vec4{corner.x, corner.y, corner.z, 1};
        EXPECT_NEAR(drawn.x / drawn.w, 1, 1e-3f);
        EXPECT_NEAR(drawn.y / drawn.w, 0.5f, 1e-3f);
    }
}

TEST_F(CameraTest, PlanesHoldWhatIsSeen) {
    const auto isInside = [&](Vec3 p) {
        for (const Plane& plane : camera->Planes())
            if (plane.DistanceTo(p) < 0) return false;
        return true;
    };
    for (const float height : {0.f, 8.f}) {
        camera->SetOrthographicHeight(height);
        EXPECT_TRUE(isInside(camera->ScreenToWorld({5, 5, 10})));
        EXPECT_FALSE(isInside(camera->ScreenToWorld({-5, 5, 10})));
        EXPECT_FALSE(isInside(camera->ScreenToWorld({5, float(Screen::Height()) + 5, 10})));
        EXPECT_FALSE(isInside({0, 0, -1}));
        EXPECT_FALSE(isInside({0, 0, 1001}));
    }
}

}  // namespace
