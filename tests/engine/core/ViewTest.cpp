// Views, platform utilities, and behaviours that draw.
#include <gtest/gtest.h>

#include "TestAssets.h"
#include "engine/core/AndroidUtils.h"
#include "engine/core/ColorChanger.h"
#include "engine/core/ProjectSettings.h"
#include "engine/core/ViewExtensions.h"
#include "engine/core/XmlUtils.h"
#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"
#include "runtime/files/Files.h"
#include "runtime/picture/Drawing.h"
#include "runtime/picture/MeshMaker.h"
#include "runtime/picture/MeshRenderer.h"
#include "runtime/picture/Screen.h"

namespace {

using namespace Extensions;

struct ViewTest : testing::Test {
    ViewTest() {
        Game::Start();
        // The game has to run before objects are created. The camera belongs to its scene object,
        // and the pointer is only borrowed.
        camera = &SceneObject::Create("eye").Add<Camera>();
    }
    ~ViewTest() override { Game::Stop(); }
    Camera* camera;
};

TEST_F(ViewTest, BordersOfTheViewAreOutside) {
    // Turns a fraction of the 1920 pixel width, at half height, into a world point at depth z. For
    // example, 0.01 is 19.2 pixels inside the left edge and -0.01 as many outside.
    const auto at = [&](float x, float z) { return camera->ScreenToWorld({x * 1920, 540, z}); };
    EXPECT_TRUE(IsInView(*camera, at(0.01f, 10)));
    EXPECT_FALSE(IsInView(*camera, at(-0.01f, 10)));
    // The margin widens the view here: -0.05 lies within 0.1 of the edge. In IsPointInFrustrum it
    // narrows the view, so 0.05, though on the screen, counts as outside.
    EXPECT_TRUE(IsInView(*camera, at(-0.05f, 10), 0.1f));
    EXPECT_FALSE(IsPointInFrustrum(*camera, at(0.05f, 10), 0.1f));
    const Vec3 behind{0, 0, -5};
    EXPECT_FALSE(IsInView(*camera, behind));
    // IsOnScreen does not look at depth, so a point behind the camera passes as long as it
    // projects onto the screen. IsInView rejects the same point.
    EXPECT_TRUE(IsOnScreen(behind, camera));
    EXPECT_FALSE(IsOnScreen(behind, nullptr));
    // The centre is outside, but the box reaches into the view; at -0.5 it no longer does.
    EXPECT_TRUE(AreBoundsInView(*camera, {at(-0.02f, 10), Vec3::One()}));
    EXPECT_FALSE(AreBoundsInView(*camera, {at(-0.5f, 10), Vec3::One()}));
    const Box box = WorldToScreenBounds(*camera, {{0, 0, 10}, Vec3::One()});
    EXPECT_NEAR(box.centre.x, 960, 0.1f);
    EXPECT_GT(box.halfSizes.x, 90);
}

TEST_F(ViewTest, MeshBoundsReachTheOrigin) {
    SceneObject &ship = SceneObject::Create("ship"), &mast = SceneObject::Create("mast", &ship);
    ship.transform().SetPosition({100, 0, 0});
    mast.transform().SetLocalPosition({10, 0, 0});
    MeshMaker maker;
    maker.Box({}, {2, 2, 2});
    // Static, so that the mesh outlives its renderer: the fixture stops the game only after this
    // body has ended.
    static const std::unique_ptr<Mesh> mesh = maker.Finish();
    mast.Add<MeshRenderer>().SetMesh(*mesh);
    // The mesh reaches from 9 to 11 along x in the ship's space. The minimum is still 0 because
    // the origin is always included, and the ship's own position of 100 plays no part.
    EXPECT_EQ(GetLocalMeshBounds(ship).Minimum(), Vec3(0, -1, -1));
    EXPECT_EQ(GetLocalMeshBounds(ship).Maximum(), Vec3(11, 1, 1));
    Draw(ship, Mat4::Pose({5, 0, 0}, {}));
    ASSERT_EQ(Drawing::OfFrame().size(), 1u);
    // The given pose replaces the ship's position: 5 plus the mast's local 10 makes 15, not 115.
    EXPECT_EQ(Drawing::OfFrame()[0].matrix.Position(), Vec3(15, 0, 0));
    Game::Step();
    EXPECT_TRUE(Drawing::OfFrame().empty());

    mast.Add<ColorChanger>();
    // The colour is there without a step, so it is set as soon as the component is added.
    EXPECT_EQ(mast.Get<MeshRenderer>()->Override(0)->ColourOf(Material::Id("_Color")),
              ColorChanger::Of(ColorChanger::EColor::Red));
}

TEST_F(ViewTest, ElementsGoToTheScreenAndBack) {
    // With a view 1080 units high, one unit is one pixel, so 310 - 300 gives 10 in the element's
    // space.
    camera->SetOrthographicHeight(1080);
    MainUICamera = [this] { return camera; };
    SceneObject& element = SceneObject::Create("element");
    auto& rectangle = element.UseTransform<RectangleTransform>();
    SetScreenSpacePos(rectangle, {300, 200});
    EXPECT_LT(Distance(GetScreenSpacePos(rectangle), {300, 200}), 0.01f);
    EXPECT_LT(Distance(ScreenToLocalUISpace(rectangle, {310, 200, 0}), {10, 0}), 0.01f);
}

TEST_F(ViewTest, StartUpSettings) {
    SceneObject::Create("sleep").Add<SetScreenSleepTimeout>();
    EXPECT_EQ(Screen::SleepTimeout(), -2);
    SceneObject::Create("settings").Add<ProjectSettings>();
    // The first component acts when it is added, while these settings get some frames to start up
    // and then replace its value.
    Game::RunFor(0.1f);
    EXPECT_EQ(Screen::SleepTimeout(), -1);
    EXPECT_EQ(BootParams::ValidateURL("http%3a%2f%2fa/b"), "http://a/b");
    // Without a scheme the text is taken as a path in the data folder, and a plus stands for a
    // space.
    EXPECT_EQ(BootParams::ValidateURL("a+b"), "file:///" + Files::Data().string() + "/a b");
}

TEST(XmlUtilsTest, ChildrenAreFoundAndChanged) {
    using namespace TovakEngine::XmlUtils;
    const auto document = XmlDocument::Read("<root xmlns='u'><A>t<b><C/></b></A><x/><x/></root>");
    XmlElement root = document->Root();
    // Steps ignore case and may be parted by either slash. An empty step, as in the next check,
    // matches nothing.
    EXPECT_EQ(FindXmlElement(root, "a/B\\c").Name(), "C");
    EXPECT_FALSE(FindXmlElement(root, "a//c"));
    SetXmlChild(root, "x", [](XmlElement& x) { x.SetText("1"); });
    // Set and remove both take the first x, so the one that got the text is gone and the empty one
    // is left.
    RemoveXmlChild(root, "x");
    // A missing child is created, but outside the root's namespace, hence the empty xmlns in the
    // result. AddXmlChild adds another y although one exists, and puts it in the root's namespace.
    SetXmlChild(root, "y");
    AddXmlChild(root, "y");
    EXPECT_EQ(document->Text(), R"(<root xmlns="u"><A>t<b><C/></b></A><x/><y xmlns=""/><y xmlns="u"/></root>)");
    EXPECT_THROW(AddXmlChild(root, [] { return XmlElement(); }), std::runtime_error);
}

TEST(AndroidUtilsTest, ThePhoneAnswers) {
    using namespace TovakEngine::AndroidUtils;
    EXPECT_TRUE(IsPermissionGranted("x"));
    EXPECT_TRUE(AreNotificationsEnabled());
    EXPECT_EQ(GetMd5Hash(""), "");
    EXPECT_EQ(GetDeviceUniqueIdentifier_ReadPhoneState(true).size(), 32u);
    // Neither an empty list nor several names may throw; there is no result to compare.
    RequestPermissions({}, 1);
    RequestPermissions({"a", "b"}, 1);
}

}  // namespace
