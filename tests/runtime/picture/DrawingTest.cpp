// What is drawn, without a window.
#include <SDL2/SDL.h>
#include <gtest/gtest.h>

#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Scenes.h"
#include "runtime/core/Time.h"
#include "runtime/interface/Canvas.h"
#include "runtime/interface/Image.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/MeshMaker.h"
#include "runtime/picture/MeshRenderer.h"
#include "runtime/picture/Outline.h"
#include "runtime/picture/Painter.h"
#include "runtime/picture/ParticleSystem.h"
#include "runtime/picture/SceneLighting.h"
#include "runtime/picture/Screen.h"
#include "runtime/picture/WaterSurface.h"
#include "runtime/picture/Window.h"

namespace {

// Runs a game in an empty scene behind a hidden window and judges it by the pixels of the finished
// picture. At 64 by 36, pixel (32, 18) is the middle, where things straight ahead of the camera
// appear. The blue background has no red or green, so those channels tell what was drawn over it.
struct DrawingTest : testing::Test {
    DrawingTest() {
        // The first test opens the window and later ones find it open, so the size is asked for
        // only once in a process.
        EXPECT_TRUE(Window::IsOpen() || Window::OpenHidden({64, 36}));
        Game::Start("Empty");
    }
    // The window stays: the graphics driver loses memory whenever its last one closes.
    ~DrawingTest() override { Game::Stop(); }
    // Members are initialised before the constructor's body runs, so the scene named "Empty"
    // exists when Game::Start asks for it. They are destroyed after the destructor's body, so the
    // bundle also outlasts Game::Stop.
    std::shared_ptr<AssetBundle> bundle = AssetBundle::Open(R"({"Empty": {"objects": []}})");

    static Camera& AddCamera() {
        Camera& camera = SceneObject::Create("eye").Add<Camera>();
        camera.SetBackground({0, 0, 1});
        return camera;
    }
    static MeshRenderer& AddBox(Vec3 place, Colour colour) {
        SceneObject& object = SceneObject::Create("box");
        object.transform().SetPosition(place);
        MeshMaker maker;
        MeshMaker::Style style;
        style.colour = colour;
        maker.Box(style, Vec3::One() * 4);
        // The meshes live until the process ends, since they are handed to renderers by reference.
        // Holding them by pointer keeps their addresses fixed when the vector grows.
        static std::vector<std::unique_ptr<Mesh>> meshes;
        meshes.push_back(maker.Finish());
        auto& renderer = object.Add<MeshRenderer>();
        renderer.SetMesh(*meshes.back());
        return renderer;
    }
    static void MakeCard(MeshRenderer& box, Texture& picture) {
        Material& material = DataAsset::Make<Material>();
        // The shader is set through the type's member table, so the text must match the name of
        // the field.
        TypeOf<Material>().FindMember("_shader")->Set({&TypeOf<Material>(), &material}, Value(Material::Shader::card));
        material.values.SetTexture(Material::Id("_Picture"), picture);
        material.values.SetColour(Material::Id("_Color"), {1, 1, 1});
        box.SetSharedMaterial(material);
    }
    // Steps the game before reading, so two calls look at two different frames. Tests that compare
    // several pixels of one frame step once and read the picture themselves.
    static Colour Pixel(int x, int y) {
        Game::Step();
        return Screen::ReadPicture()->Pixel(x, y);
    }
};

TEST_F(DrawingTest, AFaceSeenFromOutsideIsDrawn) {
    AddCamera();
    EXPECT_EQ(Pixel(32, 18), (Colour{0, 0, 1}));
    AddBox({0, 0, 10}, {1, 0, 0});
    const Colour middle = Pixel(32, 18);
    EXPECT_GT(middle.r, 0.2f);
    EXPECT_LT(middle.b, 0.2f);
    // The box must not fill the picture: a pixel near the corner still has the exact background
    // colour.
    EXPECT_EQ(Pixel(2, 2), (Colour{0, 0, 1}));
}

TEST_F(DrawingTest, ALineRoundAHiddenThingMayShowThrough) {
    AddCamera();
    Outline& line = AddBox({0, 0, 20}, {1, 0, 0}).Object().Add<Outline>();
    line.SetColour({0, 1, 0});
    line.SetWidth(0.05f);
    // Looks along the middle row for nearly pure green, which neither the red boxes nor the blue
    // background can give.
    const auto isSeen = [] {
        Game::Step();
        const auto picture = Screen::ReadPicture();
        for (int x = 0; x < 64; ++x)
            if (const Colour c = picture->Pixel(x, 18); c.g > 0.8f && c.r < 0.2f) return true;
        return false;
    };
    EXPECT_TRUE(isSeen());
    // This box is the same size but stands at depth 8 instead of 20, so it looks larger and covers
    // both the far box and its line.
    AddBox({0, 0, 8}, {1, 0, 0});
    EXPECT_FALSE(isSeen());
    line.SetShowsThrough(true);
    EXPECT_TRUE(isSeen());
}

TEST_F(DrawingTest, WhatHidesBehindThePlayersShipIsOutlinedUponIt) {
    AddCamera();
    MeshRenderer& ship = AddBox({0, 0, 8}, {0, 0, 1});
    // Widened fourfold, the ship hides the foe behind it completely, so green can appear only if
    // the foe's line is drawn over the ship.
    ship.transform().SetLocalScale({4, 4, 1});
    Outline& own = ship.Object().Add<Outline>();
    own.SetColour({1, 1, 1});
    MeshRenderer& foe = AddBox({0, 0, 10}, {1, 0, 0});
    Outline& line = foe.Object().Add<Outline>();
    line.SetColour({0, 1, 0});
    line.SetWidth(0.05f);
    const auto isSeen = [] {
        Game::Step();
        const auto picture = Screen::ReadPicture();
        int green = 0;
        for (int x = 0; x < 64; ++x)
            if (const Colour c = picture->Pixel(x, 18); c.g > 0.5f && c.r < 0.3f && c.b < 0.5f) ++green;
        return green > 0 && green < 16;  // a line, and no patch
    };
    EXPECT_FALSE(isSeen());
    // The switch is on the ship's own outline, not on the foe's: it lets the lines of things
    // behind the ship show upon it.
    own.SetShowsThrough(true);
    EXPECT_TRUE(isSeen());
}

TEST_F(DrawingTest, ManyCamerasFillTheirTexturesInOneFrame) {
    AddCamera();
    std::vector<RenderTexture*> textures;
    for (int i = 0; i < 11; ++i) {
        textures.push_back(&Resources::Make<RenderTexture>(8, 8));
        Camera& camera = AddCamera();
        camera.SetTarget(*textures.back());
        camera.SetBackground({float(i) / 10, 0, 0, 0});
    }
    Game::Step();
    // One step must have been enough for all eleven targets. The check after it makes sure that
    // the camera without a target still draws its own blue picture.
    for (const RenderTexture* texture : textures) EXPECT_TRUE(texture->drawn);
    EXPECT_EQ(Pixel(32, 18), (Colour{0, 0, 1}));
}

TEST_F(DrawingTest, AnOverlayIsDrawnOnlyInStacks) {
    Camera& base = AddCamera();
    Camera& overlay = AddCamera();
    overlay.SetKind(Camera::Kind::OVERLAY);
    // The overlay and its box stand 100 to the side, where the base camera does not see them. Red
    // in the middle can therefore come only through the overlay.
    overlay.transform().SetPosition({100, 0, 0});
    AddBox({100, 0, 10}, {1, 0, 0});
    EXPECT_EQ(Pixel(32, 18), (Colour{0, 0, 1}));
    base.Stack().push_back(overlay);
    EXPECT_LT(Pixel(32, 18).b, 0.2f);
    // A disabled overlay is passed over even while it remains in the stack.
    overlay.SetEnabled(false);
    EXPECT_EQ(Pixel(32, 18), (Colour{0, 0, 1}));
}

TEST_F(DrawingTest, NothingIsDrawnThatAScreenCoversWhole) {
    AddCamera();
    AddBox({0, 0, 10}, {1, 0, 0});
    Camera& flat = AddCamera();
    flat.SetOrthographicHeight(Canvas::Height);
    // This camera comes after the first, keeps what that one drew and has no layers of its own, so
    // it adds just the canvas.
    flat.SetOrder(1), flat.SetClears(false), flat.SetLayers(0);
    SceneObject& screen = SceneObject::Create("screen");
    screen.UseTransform<RectangleTransform>();
    screen.Add<Canvas>().SetCamera(flat);
    Image& cover = screen.Add<Image>();
    for (const float opacity : {0.5f, 1.f}) {
        cover.SetColour({0, 1, 0, opacity});
        // Both sides are truth values: at opacity 0.5 the red box must shine through and meshes
        // must be counted, at opacity 1 neither may happen.
        EXPECT_EQ(Pixel(32, 18).r > 0.1f, opacity < 1);
        EXPECT_EQ(Painter::OfFrame().meshes > 0, opacity < 1);
    }
}

TEST_F(DrawingTest, APictureIsReadWhenItComesIntoSight) {
    Camera& flat = AddCamera();
    flat.SetOrthographicHeight(Canvas::Height);
    SceneObject& screen = SceneObject::Create("screen");
    screen.UseTransform<RectangleTransform>();
    screen.Add<Canvas>().SetCamera(flat);
    SceneObject& card = SceneObject::Create("card", &screen);
    card.UseTransform<RectangleTransform>();
    const Ref<Sprite> picture = Resources::Load<Sprite>("loadout/sun");
    card.Add<Image>().SetSprite(picture);
    // The far place comes first, so that the picture is still unread when its absence is checked.
    for (const float place : {5000.f, 0.f}) {
        card.transform().SetLocalPosition({place, 0, 0});
        Game::Step();
        EXPECT_EQ(bool(picture->drawn), place == 0);
    }
}

// On Linux /dev/full can be opened, but writing to it fails for lack of space. Save must therefore
// notice failed writes, not just a failed opening.
TEST_F(DrawingTest, APictureIsNotSavedOnAFullDisk) { EXPECT_FALSE(Texture(8, 8).Save("/dev/full")); }

TEST_F(DrawingTest, ClearPixelsOfAPictureLendItNoColour) {
    AddCamera().SetBackground({1, 1, 1});
    Texture& picture = Resources::Make<Texture>(2, 1);  // white, and nothing: filtering mixes them across the box
    picture.SetPixel(0, 0, {1, 1, 1});
    picture.Upload();
    MakeCard(AddBox({0, 0, 5}, {1, 1, 1}), picture);
    Game::Step();
    const auto drawn = Screen::ReadPicture();
    // Halfway between the two texels, coverage is 0.5. If the empty one lent black to the mix, the
    // result over white would be 0.5 * 0.5 + 0.5 * 1 = 0.75, well under the limit.
    for (int x = 0; x < 64; ++x) EXPECT_GT(drawn->Pixel(x, 18).r, 0.98f) << x;
}

TEST_F(DrawingTest, ASailHidesNobodyOnFoot) {
    Camera& camera = AddCamera();
    Texture& picture = Resources::Make<Texture>(1, 1);
    picture.SetPixel(0, 0, {1, 1, 1});
    picture.Upload();
    MakeCard(AddBox({0, 0, 5}, {1, 1, 1}), picture);
    Time::SetScale(0);  // it is kept in sight for this moment
    for (const bool isOnFoot : {false, true}) {
        // The line from the eye to this point passes depth 5 at a height of -0.75, so it goes
        // through the card, which must then fade until little of its white is left.
        if (isOnFoot) camera.KeepInSight({0, -3, 20});
        Game::Step();
        EXPECT_EQ(Screen::ReadPicture()->Pixel(32, 18).r < 0.3f, isOnFoot);
    }
    Time::SetScale(1);
}

TEST_F(DrawingTest, AtItsEdgesAThingBlendsWithTheSkyBehindIt) {
    Camera& camera = AddCamera();
    camera.SetFieldOfView(4);  // the sky is pale near the horizon
    camera.transform().SetPosition({0, 5, 0});
    SceneObject& scene = SceneObject::Create("sea and sky");
    scene.Add<SceneLighting>();
    scene.Add<WaterSurface>();
    MeshRenderer& box = AddBox({0, 7, 100}, {1, 1, 1});
    // The tilt makes the edges cross the pixel grid at a slant, so that many pixels are covered
    // only in part.
    box.transform().SetEuler({0, 0, 20});
    Material& material = DataAsset::Make<Material>();
    TypeOf<Material>().FindMember("_shader")->Set({&TypeOf<Material>(), &material}, Value(Material::Shader::unlit));
    material.values.SetColour(Material::Id("_Color"), {1, 1, 1});
    box.SetSharedMaterial(material);
    Game::Step();
    const auto drawn = Screen::ReadPicture();
    int blended = 0;
    for (int x = 0; x < 64; ++x)
        for (int y = 20; y < 36; ++y) {
            const Colour pixel = drawn->Pixel(x, y);
            // Both the box and the pale sky are rich in red. An edge mixed with the camera's blue
            // background instead would fall to about 0.5 at half coverage.
            EXPECT_GT(pixel.r, 0.9f) << x << ", " << y;
            if (pixel.b > 0.8f && pixel.b < 0.95f) ++blended;
        }
    EXPECT_GT(blended, 10);
}

// Grey particles over a blue background, from above.
struct ParticleLooks {
    const char* name;
    float glow;
    ParticleSystem::Facing facing;
    float height;  // of the system; the sea lies at 0
    // Expected in the middle of the picture, within 0.06.
    float red, blue;
};
// GoogleTest prints a parameter through this operator, and would otherwise show the bytes of the
// struct.
std::ostream& operator<<(std::ostream& out, const ParticleLooks& looks) { return out << looks.name; }
class ParticleDrawingTest : public DrawingTest, public testing::WithParamInterface<ParticleLooks> {};

TEST_P(ParticleDrawingTest, ShowsInTheMiddle) {
    Camera& camera = AddCamera();
    camera.SetBackground({0, 0, 0.5f});
    camera.transform().SetPose({0, 10, 0}, Quat::FromEuler({90, 0, 0}));
    SceneObject& object = SceneObject::Create("effect");
    object.transform().SetPosition({0, GetParam().height, 0});
    auto& system = object.Add<ParticleSystem>();
    // One particle that neither moves nor soon dies, and is large enough to cover the middle.
    system._burst = 1, system._rate = 0, system._lifetime = 100, system._speed = 0;
    system._startSize = system._endSize = 40;
    system._startColour = system._endColour = {0.5f, 0.5f, 0.5f};
    system._shape = ParticleSystem::Shape::GLOW;
    system._glow = GetParam().glow, system._facing = GetParam().facing;
    const Colour middle = Pixel(32, 18);
    EXPECT_NEAR(middle.r, GetParam().red, 0.06f);
    EXPECT_NEAR(middle.b, GetParam().blue, 0.06f);
}
// The grey is 0.5 over a blue of 0.5. Covering gives 0.5 and 0.5, while adding light gives red 0 +
// 0.5 and blue 0.5 + 0.5 = 1. At height 20 the system is behind the eye, which looks down from 10,
// so only the background remains, unless the particle faces the water and is laid on the sea at 0.
INSTANTIATE_TEST_SUITE_P(, ParticleDrawingTest,
                         testing::Values(ParticleLooks{"Covers", 0, ParticleSystem::Facing::CAMERA, 0, 0.5f, 0.5f},
                                         ParticleLooks{"AddsLight", 1, ParticleSystem::Facing::CAMERA, 0, 0.5f, 1},
                                         ParticleLooks{"BehindTheEye", 1, ParticleSystem::Facing::CAMERA, 20, 0, 0.5f},
                                         ParticleLooks{"OnTheSea", 1, ParticleSystem::Facing::WATER, 20, 0.5f, 1}),
                         [](const auto& info) { return std::string(info.param.name); });

TEST_F(DrawingTest, AFrameWithMuchMoreThanTheOnesBeforeIsWhole) {
    AddCamera().transform().SetPosition({0, 0, -10});
    Game::RunFor(0.1f);
    // After some nearly empty frames, 8 * 500 = 4000 particles arrive at once. Pixel steps a
    // single time, so the first frame that holds them is the one judged.
    for (int i = 0; i < 8; ++i) {
        auto& system = SceneObject::Create("effect").Add<ParticleSystem>();
        system._burst = 500, system._rate = 0, system._lifetime = 100, system._speed = 0;
        system._startSize = system._endSize = 40;
        system._startColour = system._endColour = {1, 0, 0};
        system._shape = ParticleSystem::Shape::GLOW;
    }
    EXPECT_GT(Pixel(32, 18).r, 0.9f);
}

TEST_F(DrawingTest, EffectsInOnePlaceKeepTheirOrder) {
    AddCamera().transform().SetPosition({0, 0, -10});
    for (int i = 0; i < 40; ++i) {
        auto& system = SceneObject::Create("effect").Add<ParticleSystem>();
        system._burst = 1, system._rate = 0, system._lifetime = 100, system._speed = 0;
        system._startSize = system._endSize = 40;
        system._startColour = system._endColour = i % 2 ? Colour{1, 0, 0} : Colour{0, 1, 0};
        system._shape = ParticleSystem::Shape::CHIP;
        // All systems are equally far away, so distance cannot order them. The newest must lie on
        // top: green for even i, red for odd, checked again after each addition.
        const Colour middle = Pixel(32, 18);
        EXPECT_EQ(middle.r > middle.g, i % 2 == 1) << i;
    }
}

TEST_F(DrawingTest, TheWorldMayBeDrawnSmallerOrLargerThanThePicture) {
    AddCamera();
    AddBox({0, 0, 10}, {1, 0, 0});
    for (const float scale : {0.5f, 2.f}) {
        SCOPED_TRACE(scale);
        Quality::SetSceneScale(scale);
        const Colour middle = Pixel(32, 18);
        // Set back before the checks. No step follows, so the pictures read below are still of the
        // frame drawn at the other scale.
        Quality::SetSceneScale(1);
        EXPECT_GT(middle.r, 0.2f);
        EXPECT_EQ(Screen::ReadPicture()->Width(), 64);
        EXPECT_EQ(Screen::ReadPicture()->Pixel(2, 2), (Colour{0, 0, 1}));
    }
}

TEST_F(DrawingTest, SizesFollowTheResolution) {
    AddCamera();
    Screen::SetResolution(40, 20, false);
    // A new resolution takes effect with the next step, so the old width still holds here.
    EXPECT_EQ(Screen::Width(), 64);
    Game::Step();
    EXPECT_EQ(Screen::Width(), 40);
    EXPECT_EQ(Screen::ReadPicture()->Width(), 40);

    // The window takes another shape: the picture has as many lines as before, or as the window.
    const auto resize = [](int width, int height) {
        // SDL numbers its windows from 1, and the fixture's window is the first.
        SDL_SetWindowSize(SDL_GetWindowFromID(1), width, height);
        Game::Step();
        Game::Step();
        return Screen::Resolution();
    };
    // Lines are counted along the shorter side, 20 so far. A 2:1 window gives 40 by 20 and a 1:2
    // window 20 by 40. The last window is only 10 high, fewer than 20, so its own 30 by 10 is
    // used.
    EXPECT_EQ(resize(100, 50), (ScreenSize{40, 20}));
    EXPECT_EQ(resize(60, 120), (ScreenSize{20, 40}));
    EXPECT_EQ(resize(30, 10), (ScreenSize{30, 10}));
}

}  // namespace
