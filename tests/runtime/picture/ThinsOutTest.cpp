// Tall things before a ship.
#include "runtime/picture/ThinsOut.h"

#include <gtest/gtest.h>

#include "runtime/core/Game.h"
#include "runtime/core/Random.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/CloudWall.h"
#include "runtime/picture/KeptInView.h"
#include "runtime/picture/MeshRenderer.h"
#include "runtime/picture/Model.h"
#include "runtime/picture/ParticleSystem.h"

// Sets up an otherwise empty scene with a main camera for tests that put icebergs, ships or clouds
// before it.
class ThinsOutTest : public testing::Test {
protected:
    void SetUp() override {
        Game::Start("Empty");
        camera = SceneObject::Create("Camera").Add<Camera>();
        camera->SetMain(true);
        // From 27 up and 21 back, a view tilted by 52 degrees meets height 0 close to the origin,
        // as 27 / 21 is about the tangent of 52 degrees.
        camera->transform().SetPose({0, 27, -21}, Quat::FromEuler({52, 0, 0}));
    }
    void TearDown() override { Game::Stop(); }

    static const MeshRenderer& AddIceberg(Vec3 place) {
        SceneObject& island = SceneObject::Create("Island");
        island.transform().SetPosition(place);
        Model::AddParts(island, "islands/iceberg");
        island.Add<ThinsOut>();
        return *island.GetBelow<MeshRenderer>();
    }
    // Moves the thinning alone, without stepping the game, in steps of 0.1 s. GoOn(0.1f) is a
    // single step.
    static void GoOn(float seconds) {
        for (float time = 0; time < seconds; time += 0.1f) ThinsOut::SimulateAll(0.1f);
    }

    Ref<Camera> camera;
};

TEST_F(ThinsOutTest, WhatHidesAShipOpensRoundItAndClosesAgain) {
    const MeshRenderer &before = AddIceberg({0, 0, -4}), &aside = AddIceberg({16, 0, -4});
    KeptInView& ship = SceneObject::Create("Ship").Add<KeptInView>();
    SceneObject& other = SceneObject::Create("Other");
    // This ship lies nearer to the camera than the icebergs, so nothing hides it and its opening
    // must stay at 0 throughout.
    other.transform().SetPosition({0, 0, -14});
    other.Add<KeptInView>();
    // The iceberg stands at z = -4. The line from the camera to a ship at z = 0.5 passes there at
    // a height of about 5.7 and is blocked; to one at z = 14 it passes at about 13.9, over the
    // top. At -14 the ship lies before the ice.
    for (const auto& [z, opens] : {std::pair{0.5f, true}, {14.f, false}, {0.5f, true}, {-14.f, false}}) {
        ship.transform().SetPosition({0, 0, z});
        GoOn(0.1f);
        // Opens is true as soon as an opening begins and until it has closed entirely, so after
        // one step it holds in both directions.
        EXPECT_TRUE(before.Opens()) << "neither at once";
        GoOn(3);
        EXPECT_EQ(before.Opens(), opens) << z;
        EXPECT_FALSE(aside.Opens());
        const Vec3 eye = camera->transform().Position(), way = ship.Middle() - eye;
        const auto openings = ThinsOut::Openings(eye);
        // An opening holds the way from the eye to the middle of a ship in x, y and z, and in w
        // how far it is open, from 0 to 1.
        EXPECT_EQ(openings[0].w, opens ? 1 : 0) << z;
        EXPECT_EQ(openings[1].w, 0);
        if (opens) EXPECT_LT(Distance(Vec3{openings[0].x, openings[0].y, openings[0].z}, way), 0.01f);
    }
}

TEST_F(ThinsOutTest, NoPartShowsOtherwiseThanTheWhole) {
    using enum ThinsOut::Shown;
    AddIceberg({0, 0, -4});
    const KeptInView& ship = SceneObject::Create("Ship").Add<KeptInView>();
    GoOn(3);
    const Vec3 eye = camera->transform().Position(), way = ship.Middle() - eye;
    const auto openings = ThinsOut::Openings(eye);
    const auto shown = [&](Vec3 place, float radius) { return ThinsOut::ShownIn(openings, eye, place, radius); };
    // Four fifths of the way to the ship, a small ball lies wholly in the opening, one of radius 6
    // reaches over its rim, and one 12 to the side is outside.
    const Vec3 before = eye + way * 0.8f;
    EXPECT_EQ(shown(before, 0.5f), CLEAR);
    EXPECT_EQ(shown(before, 6), PARTLY);
    EXPECT_EQ(shown(before + Vec3{12, 0, 0}, 0.5f), WHOLE);
    for (int i = 0; i < 3000; ++i) {
        const float radius = LooksRandom::Float(0.5f, 4);
        const Vec3 place =
            eye + way * LooksRandom::Float(0.4f, 1.1f) + LooksRandom::OnSphere() * LooksRandom::Float(0, 14);
        // The part stays inside the ball: with the smallest radius of 0.5 its middle is at most
        // 0.475 away, and its own 0.01 brings that to 0.485.
        const Vec3 part = place + LooksRandom::OnSphere() * radius * LooksRandom::Float(0, 0.95f);
        const auto all = shown(place, radius), one = shown(part, 0.01f);
        // A ball found CLEAR may still hold parts that count as PARTLY, but all parts of a WHOLE
        // one must be WHOLE. Whoever asks about a large thing first can then skip asking about its
        // parts.
        if (all != PARTLY) EXPECT_TRUE(one == PARTLY || one == all) << place.x << ' ' << place.y << ' ' << place.z;
        if (all == WHOLE) EXPECT_EQ(one, WHOLE) << radius;
    }
}

TEST_F(ThinsOutTest, SoDoesWhatTowersBeforeTheCamera) {
    const MeshRenderer& column = AddIceberg({});
    KeptInView& ship = SceneObject::Create("Ship").Add<KeptInView>();
    for (const auto& [from, opens] : {std::pair{Vec3{0, 22, -8}, true}, {{0, 60, -40}, false}}) {
        camera->transform().SetPosition(from);
        // Both times the ship lies at height 0 and in the same direction from the camera, which
        // leaves the camera's distance and height to make the difference. From 22 up and 8 away
        // the column opens, from 60 up and 40 away it does not.
        ship.transform().SetPosition(from + Vec3{from.y * 0.4f, -from.y, from.y * 0.78f});
        GoOn(5);
        EXPECT_EQ(column.Opens(), opens) << from.y;
    }
}

TEST(SightlinesTest, SmokeHidesAShipOnlyForAMoment) {
    Game::Start("Empty");
    Camera& camera = SceneObject::Create("Camera").Add<Camera>();
    camera.transform().SetPose({0, 27, -21}, Quat::FromEuler({52, 0, 0}));
    SceneObject::Create("Ship").Add<KeptInView>();
    const auto opacityAt = [&](Vec3 place, float size, float age) {
        SceneObject& object = SceneObject::Create("Smoke");
        object.transform().SetPosition(place);
        ParticleSystem& smoke = object.Add<ParticleSystem>();
        // One particle that neither moves nor nears the end of its 100 s keeps its own look from
        // changing, so a drop in opacity comes from the thinning.
        smoke._speed = smoke._rate = 0, smoke._burst = 1, smoke._lifetime = 100;
        smoke._startSize = smoke._endSize = size;
        smoke.Play();
        Game::RunFor(age);
        smoke.Simulate(age);
        std::vector<WorldQuads> things;
        ParticleSystem::AddSeen(camera, things);
        QuadBatch quads;
        // AddSeen lists what the camera sees, and the quads are made only when add is called. The
        // first vertex's fourth colour byte is the opacity, from 0 to 255.
        things.back().add(quads);
        const float opacity = float(quads.Vertices().front().colour[3]) / 255;
        // The smoke is gone before the next call, which would otherwise measure among leftovers.
        Destroy(object);
        Game::Step();
        return opacity;
    };
    // The line from the camera to the origin is about 2.6 high at z = -2, so a cloud of size 3
    // around height 4 lies across it.
    const Vec3 before{0, 4, -2};
    EXPECT_GT(opacityAt(before, 3, 0.1f), 0.9f);
    EXPECT_LT(opacityAt(before, 3, 0.4f), 0.3f);
    EXPECT_GT(opacityAt(before, 0.5f, 0.4f), 0.9f) << "a splinter hides nothing";
    EXPECT_GT(opacityAt({8, 4, -2}, 3, 0.4f), 0.9f);
    EXPECT_GT(opacityAt({0, 0, 4}, 3, 0.4f), 0.9f) << "behind it";
    Game::Stop();
}

TEST_F(ThinsOutTest, AStormOpensBitByBitBeforeWhoSailsIntoIt) {
    SceneObject::Create("Storm").Add<CloudWall>();  // 10 m from its middle
    KeptInView& ship = SceneObject::Create("Ship").Add<KeptInView>();
    QuadBatch before, now;
    for (float x = 0; x < 20; x += 0.2f) {
        ship.transform().SetPosition({x, 0, 0});
        // The swap below hands back the quads of an earlier round, and AddClouds adds to what is
        // there.
        now.Clear();
        CloudWall::AddClouds(*camera, now);
        // In the first round before is empty and nothing is compared. Later rounds compare by
        // index, which relies on AddClouds giving the same corners in the same order. The limit of
        // 40 is about a sixth of the full 255.
        for (size_t i = 0; i < before.Vertices().size(); ++i)
            ASSERT_NEAR(now.Vertices()[i].colour[3], before.Vertices()[i].colour[3], 40) << x;
        std::swap(before, now);
    }
}
