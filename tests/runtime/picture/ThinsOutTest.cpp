// Tall things before a ship.
#include "runtime/picture/ThinsOut.h"

#include <gtest/gtest.h>

#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/KeptInView.h"
#include "runtime/picture/MeshRenderer.h"
#include "runtime/picture/Model.h"
#include "runtime/picture/ParticleSystem.h"

TEST(ThinsOutTest, OnlyWhatHidesAShipDoesAndOnlyWhileItDoes) {
    Game::Start("Empty");
    Camera& camera = SceneObject::Create("Camera").Add<Camera>();
    camera.SetMain(true);
    camera.transform().SetPose({0, 27, -21}, Quat::FromEuler({52, 0, 0}));
    Transform& ship = SceneObject::Create("Ship").transform();
    ship.Object().Add<KeptInView>();
    const auto add = [](const std::string& model, Vec3 place) {
        SceneObject& island = SceneObject::Create("Island");
        island.transform().SetPosition(place);
        Model::AddParts(island, model);
        island.Add<ThinsOut>();
        return island.GetBelow<MeshRenderer>();
    };
    const auto *tall = add("islands/iceberg", {0, 0, -4}), *aside = add("islands/iceberg", {16, 0, -4});
    for (const auto& [place, low] : {std::pair{Vec3{0, 0, 0.5f}, 1.f}, {{0, 0, 14}, 0.f}, {{0, 0, -14}, 0.f}}) {
        ship.SetPosition(place);
        for (int i = 0; i < 100; ++i) ThinsOut::SimulateAll(0.1f);
        EXPECT_EQ(tall->Low(), low) << place.z;
        EXPECT_EQ(aside->Low(), 0);
    }
    // It neither vanishes nor comes back at once, and stays away from a ship that goes round it.
    ship.SetPosition({0, 0, 0.5f});
    ThinsOut::SimulateAll(0.1f);
    EXPECT_LT(tall->Low(), 0.2f);
    for (int i = 0; i < 60; ++i) {
        ship.SetPosition({i % 20 < 10 ? 0.f : 12.f, 0, 0.5f});
        ThinsOut::SimulateAll(0.1f);
    }
    EXPECT_EQ(tall->Low(), 1);
    ship.SetPosition({0, 0, -14});
    for (int i = 0; i < 20; ++i) ThinsOut::SimulateAll(0.1f);
    EXPECT_EQ(tall->Low(), 1);
    Game::Stop();
}

TEST(ThinsOutTest, ItOpensRoundTheShipsBehindItAlone) {
    Game::Start("Empty");
    Camera& camera = SceneObject::Create("Camera").Add<Camera>();
    camera.SetMain(true);
    camera.transform().SetPose({0, 27, -21}, Quat::FromEuler({52, 0, 0}));
    SceneObject& island = SceneObject::Create("Island");
    island.transform().SetPosition({0, 0, -4});
    Model::AddParts(island, "islands/iceberg");
    island.Add<ThinsOut>();
    Transform& ship = SceneObject::Create("Ship").transform();
    ship.Object().Add<KeptInView>();
    SceneObject& other = SceneObject::Create("Other");
    other.transform().SetPosition({0, 0, -14});
    other.Add<KeptInView>();
    const auto openings = [&] {
        for (int i = 0; i < 20; ++i) ThinsOut::SimulateAll(0.1f);
        std::vector<Vec4> open;
        for (const Vec4 opening : ThinsOut::Openings(camera.View(), camera.Projection()))
            if (opening.w > 0) open.push_back(opening);
        return open;
    };
    ship.SetPosition({0, 0, 0.5f});
    ASSERT_EQ(openings().size(), 1u);
    const Vec4 opening = openings().front(), middle = (camera.Projection() * camera.View()) * Vec4{0, 0, 0.5f, 1};
    EXPECT_LT(Distance(Vec2{opening.x, opening.y}, Vec2{middle.x, middle.y} / middle.w), opening.z / 2);
    ship.SetPosition({0, 0, -14});
    EXPECT_TRUE(openings().empty());  // while the island is still ready to open
    EXPECT_GT(island.GetBelow<MeshRenderer>()->Low(), 0);
    Game::Stop();
}

TEST(ThinsOutTest, SoDoesWhatStandsRightBeforeTheCamera) {
    Game::Start("Empty");
    Camera& camera = SceneObject::Create("Camera").Add<Camera>();
    camera.SetMain(true);
    camera.transform().SetRotation(Quat::FromEuler({52, 0, 0}));
    SceneObject& column = SceneObject::Create("Column");
    Model::AddParts(column, "islands/iceberg");
    column.Add<ThinsOut>();
    for (const auto& [from, low] : {std::pair{Vec3{0, 22, -13}, 1.f}, {{0, 40, -31}, 0.f}}) {
        camera.transform().SetPosition(from);
        for (int i = 0; i < 100; ++i) ThinsOut::SimulateAll(0.1f);
        EXPECT_EQ(column.GetBelow<MeshRenderer>()->Low(), low) << from.y;
    }
    Game::Stop();
}

TEST(ThinsOutTest, SmokeHidesAShipOnlyForAMoment) {
    Game::Start("Empty");
    Camera& camera = SceneObject::Create("Camera").Add<Camera>();
    camera.transform().SetPose({0, 27, -21}, Quat::FromEuler({52, 0, 0}));
    SceneObject::Create("Ship").Add<KeptInView>();
    const auto opacityAt = [&](Vec3 place, float size, float age) {
        SceneObject& object = SceneObject::Create("Smoke");
        object.transform().SetPosition(place);
        ParticleSystem& smoke = object.Add<ParticleSystem>();
        smoke._speed = smoke._rate = 0, smoke._burst = 1, smoke._lifetime = 100;
        smoke._startSize = smoke._endSize = size;
        smoke.Play();
        Game::RunFor(age);
        smoke.Simulate(age);
        std::vector<WorldQuads> things;
        ParticleSystem::AddSeen(camera, things);
        QuadBatch quads;
        things.back().add(quads);
        const float opacity = float(quads.Vertices().front().colour[3]) / 255;
        Destroy(object);
        Game::Step();
        return opacity;
    };
    const Vec3 before{0, 4, -2};
    EXPECT_GT(opacityAt(before, 3, 0.1f), 0.9f);
    EXPECT_LT(opacityAt(before, 3, 0.4f), 0.3f);
    EXPECT_GT(opacityAt(before, 0.5f, 0.4f), 0.9f) << "a splinter hides nothing";
    EXPECT_GT(opacityAt({8, 4, -2}, 3, 0.4f), 0.9f);
    EXPECT_GT(opacityAt({0, 0, 4}, 3, 0.4f), 0.9f) << "behind it";
    Game::Stop();
}
