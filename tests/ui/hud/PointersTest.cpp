// Pointers to places out of sight.
#include <gtest/gtest.h>

#include "TestAssets.h"
#include "TestHud.h"
#include "ai/AvoidableIsland.h"
#include "net/UserData.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/core/Game.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/Screen.h"
#include "ships/ActorVisualBoat.h"
#include "ships/TestSea.h"
#include "ui/hud/HUDFlagPointer.h"
#include "ui/hud/HUDOffScreenMarker.h"
#include "weather/ControllerBattleArea.h"

namespace {

// Checks the pointers and edge markers that lead to places out of sight. The templates are written
// as JSON text by the two functions here, and the fixture stores them before the game starts, then
// fixes the camera at the origin with a known view. The tests put targets at places whose screen
// position can be worked out by hand, step the game, and compare position, angle, size and
// visibility. The pointers of the real HUD are tried as well.
std::string PointerTemplate(const std::string& members) {
    return R"({ "rect": { "size": [600, 400] }, "components": [ { "HUDPointer": {
        "_transArrowContainer": "#arrow", "_transIcon": "#icon")" +
           members + R"( } } ], "children": [
        { "id": "arrow", "name": "Arrow", "rect": {}, "children": [ { "id": "icon", "name": "Icon", "rect": {} } ] } ] })";
}

// One loop builds both the eight references and the eight arrows, so the ids on both sides agree.
// The root has an id too, as the marker component refers to the CanvasGroup on its own object.
std::string EdgeMarkerTemplate() {
    std::string members, arrows;
    for (const std::string name : {"L", "R", "T", "B", "TL", "TR", "BL", "BR"}) {
        members += Format(R"(, "_imgArrow{0}": "#{0}")", name);
        // A comma goes between arrows but not before the first, while the members can all begin
        // with one, since they follow a fixed entry.
        arrows += (arrows.empty() ? "" : ", ") +
                  Format(R"({ "id": "{0}", "name": "{0}", "rect": {}, "components": [ { "Image": {} } ] })", name);
    }
    return R"({ "id": "marker", "rect": { "size": [100, 60] }, "components": [ { "CanvasGroup": {} },
        { "HUDOffScreenMarker": { "_canvasGroup": "#marker")" +
           members + " } } ], \"children\": [" + arrows + "] }";
}

// The templates have to be written before Game::Start, and the camera is set after the HUD is
// made. A step at the end lets the new screen size take effect before the first check.
struct PointersTest : testing::Test {
    PointersTest() {
        assets.Write("templates/Pointer.json", PointerTemplate(""));
        assets.Write("templates/ShyPointer.json", PointerTemplate(R"(, "_hideWhenOnScreen": true)"));
        assets.Write("templates/EdgeMarker.json", EdgeMarkerTemplate());
        assets.WriteScene("Bay", R"({ "objects": [] })");
        assets.UseOtherPackaged();
        Game::Start();
        hud.emplace();
        eye = ControllerCamera::_pTransformCamera();
        eye->SetPose({}, Quat());
        ControllerCamera::_pCamera()->SetFieldOfView(90);  // a metre upwards at a metre's distance
        // At 4:3 the view reaches 13.3 metres to each side and 10 up or down at a distance of 10,
        // so targets 20 metres off are out of sight.
        Screen::SetSize(1440, 1080);
        Game::Step();
    }
    ~PointersTest() override { Game::Stop(); }

    TestAssets assets;
    std::optional<TestHud> hud;
    Ref<Transform> eye;
};

TEST_F(PointersTest, RunRoundTheScreenAndHangOverWhatIsSeen) {
    HUDPointer& pointer = *Clone(Resources::Load<SceneObject>("Pointer"), hud->canvas.Get())->Get<HUDPointer>();
    SceneObject& arrow = pointer.transform().FindChild("Arrow")->Object();
    const Transform& icon = *arrow.transform().FindChild("Icon");

    // The angle is clockwise from straight up. The place is measured from the middle of the
    // pointer's rectangle of 600 by 400.
    struct Case {
        Vec3 target;
        Vec2 place;
        float angle;
        const char* what;
    };
    // The arrow runs on an ellipse with half axes of 300 and 200. At 45 degrees that gives about
    // 212 across and 141 up. The target of that case lies beyond both edges and counts as a
    // corner, though its own direction is not 45 degrees.
    const float side = 300 * std::sin(45 * DegreesToRadians);
    for (const Case& c : {Case{{0, 20, 10}, {0, 200}, 0, "above the view"},
                          {{20, 0, 10}, {300, 0}, 90, "to the right"},
                          {{-20, 0, 10}, {-300, 0}, 270, "to the left"},
                          {{30, 20, 10}, {side, 200 * std::sin(45 * DegreesToRadians)}, 45, "to the corner"},
                          {{20, 0, -10}, {300, 0}, 90, "behind, to the right"},
                          {{1, 0, -10}, {300, 0}, 90, "behind, and near the middle"},
                          {{0, -5, -10}, {0, -200}, 180, "behind and below"},
                          {{0, 0, -10}, {0, -200}, 180, "straight behind"}}) {
        pointer._pWorldPositionToPointAt(c.target);
        Game::Step();
        const Vec3 place = arrow.transform().LocalPosition();
        EXPECT_NEAR(place.x, c.place.x, 0.1f) << c.what;
        EXPECT_NEAR(place.y, c.place.y, 0.1f) << c.what;
        // Roll runs against the clock and the angle with it, so their sum must be a whole turn: to
        // the right, 270 + 90 = 360, which leaves 0.
        EXPECT_NEAR(std::remainder(arrow.transform().LocalEuler().z + c.angle, 360), 0, 0.1f) << c.what;
        // The icon's roll in the world stays 0, so it must turn back by as much as the arrow that
        // holds it turns.
        EXPECT_NEAR(std::remainder(icon.Roll(), 360), 0, 0.1f) << c.what;
    }
    // The arrow hangs one metre over a target in view, so one at y = -1 puts it in the centre,
    // pointing down.
    pointer._pWorldPositionToPointAt({0, -1, 10});  // a metre below it: in the middle
    Game::Step();
    EXPECT_NEAR(arrow.transform().LocalPosition().Length(), 0, 0.1f);
    EXPECT_NEAR(arrow.transform().LocalEuler().z, 180, 0.1f);
    EXPECT_TRUE(arrow.IsActive());

    HUDPointer& shy = *Clone(Resources::Load<SceneObject>("ShyPointer"), hud->canvas.Get())->Get<HUDPointer>();
    const SceneObject& itsArrow = shy.transform().FindChild("Arrow")->Object();
    // The same place at which the other pointer stayed visible.
    shy._pWorldPositionToPointAt({0, -1, 10});
    Game::Step();
    EXPECT_FALSE(itsArrow.IsActive());
    shy._pWorldPositionToPointAt({0, -1, -10});
    Game::Step();
    EXPECT_TRUE(itsArrow.IsActive());
}

TEST_F(PointersTest, OfTheHudComeWithTheirIcons) {
    for (Transform* pointer : hud->pointers->transform().Children()) {
        pointer->Object().SetActive(true);
        Game::Step();
        EXPECT_TRUE(pointer->Object().Get<HUDPointer>()->_pArrowShowing()) << pointer->Object().Name;
        // One frame after being switched on, the arrow must still be small; starting at full size
        // would be a jump.
        EXPECT_LT(pointer->FindChild("Arrow")->LocalScale().x, 0.5f) << "before it grows";
        EXPECT_TRUE(pointer->FindChild("Arrow/Icon")->Object().Get<Image>()->GetSprite()) << pointer->Object().Name;
    }
    auto* const flag = hud->pointers->GetBelow<HUDFlagPointer>();
    const auto icon = [&] { return flag->transform().FindChild("Arrow/Icon")->Object().Get<Image>()->GetSprite(); };
    flag->SetTeamFlag(0);
    const Ref<Sprite> red = icon();
    flag->SetTeamFlag(1);
    // Which picture belongs to which team is left open; the two just have to differ.
    EXPECT_FALSE(icon() == red);
}

TEST_F(PointersTest, AreAsLargeAfterAGlimpseOfTheirGoal) {
    SceneObject& pointer = hud->pointers->transform().FindChild("Island")->Object();
    HUDPointer& island = *pointer.Get<HUDPointer>();
    pointer.SetActive(true);
    // The goal is in view for a single frame between two out of sight, so a change of size is
    // broken off as soon as it begins.
    for (const float ahead : {-10.f, 10.f, -10.f}) {
        island._pWorldPositionToPointAt({0, -1, ahead});
        Game::Step();
    }
    Game::RunFor(1);
    // The interruption must not leave the arrow stuck at a size in between.
    EXPECT_NEAR(pointer.transform().FindChild("Arrow")->LocalScale().x, 1, 0.01f);
}

// A target whose visibility the test can switch by itself, apart from where it is.
struct Keg : Component, IOffscreenMarkerTarget {
    DESCRIBED(Keg)
    bool _pIsVisible() const override { return isVisible; }
    Vec3 _pPositionWorld() const override { return transform().Position(); }
    bool isVisible = true;
};
DESCRIBE(Keg, Component)

TEST_F(PointersTest, AMarkerClingsToTheEdge) {
    SceneObject& object = *Clone(Resources::Load<SceneObject>("EdgeMarker"), hud->canvas.Get());
    HUDOffScreenMarker& marker = *object.Get<HUDOffScreenMarker>();
    const CanvasGroup& group = *object.Get<CanvasGroup>();
    Keg& keg = SceneObject::Create("Keg").Add<Keg>();
    marker._pTarget(Ref<IOffscreenMarkerTarget>(keg));
    struct Case {
        Vec3 target;
        Vec2 place;  // of a canvas of 1440 x 1080 units
        std::string arrow;
    };
    // Half the canvas less half the marker, which is 100 by 60: 720 - 50 = 670 across and 540 - 30
    // = 510 up. The last target is behind the camera and slightly to the right, and still goes all
    // the way to the right edge.
    for (const Case& c : {Case{{-30, 0, 10}, {-670, 0}, "L"},
                          {{30, 0, 10}, {670, 0}, "R"},
                          {{0, 30, 10}, {0, 510}, "T"},
                          {{0, -30, 10}, {0, -510}, "B"},
                          {{30, 30, 10}, {670, 510}, "TR"},
                          {{-30, -30, 10}, {-670, -510}, "BL"},
                          {{2, 0, -10}, {670, 0}, "R"}}) {
        keg.transform().SetPosition(c.target);
        // 0.6 s is enough to fade in fully.
        for (int i = 0; i < 30; ++i) Game::Step(0.02f);
        EXPECT_EQ(group.Alpha(), 1) << c.arrow;
        EXPECT_NEAR(object.transform().LocalPosition().x, c.place.x, 0.5f) << c.arrow;
        EXPECT_NEAR(object.transform().LocalPosition().y, c.place.y, 0.5f) << c.arrow;
        // Exactly the arrow named in the case may be on, so the one from the case before must have
        // gone off.
        for (const Transform* arrow : object.transform().Children())
            EXPECT_EQ(arrow->Object().IsActive(), arrow->Object().Name == c.arrow) << arrow->Object().Name;
    }
    // Straight ahead and in view, so the marker is not needed. It fades at about 2 a second: 13
    // steps are 0.26 s, which leaves close to a half.
    keg.transform().SetPosition({0, 0, 10});
    for (int i = 0; i < 13; ++i) Game::Step(0.02f);
    EXPECT_NEAR(group.Alpha(), 0.5f, 0.05f);
    keg.transform().SetPosition({30, 0, 10});
    // Out of view again, which alone would bring the marker back. As the target says it is not
    // visible, the fading must go on to zero instead.
    keg.isVisible = false;
    for (int i = 0; i < 13; ++i) Game::Step(0.02f);
    EXPECT_EQ(group.Alpha(), 0);
}

}  // namespace
