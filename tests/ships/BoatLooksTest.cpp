// What shows how a ship fares: numbers, rocking, sinking, sails, storm.
#include <gtest/gtest.h>

#include "TestSea.h"
#include "net/PoolHubLocal.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/interface/Label.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/MeshRenderer.h"
#include "runtime/picture/ParticleSystem.h"
#include "ships/ActorVisualBoat.h"
#include "ships/BoatSinker.h"
#include "ships/ControllerDamageIndicators.h"
#include "ships/ShipStormPFX.h"
#include "ships/Wobbler.h"

namespace {

// ---- numbers ----

struct DamageNumbersTest : testing::Test {
    DamageNumbersTest() {
        SceneObject& eye = SceneObject::Create("eye");
        eye.transform().SetPosition({0, 2, -20});
        eye.Add<Camera>();
        ControllerCamera& camera = eye.Add<ControllerCamera>();
        camera.OnStartInitialising();
        camera.SetEnabled(false);  // it stays there
        mast.transform().SetPosition({0, 2, 0});
    }
    std::string ShownAfter(float seconds) {
        for (int i = 0; i < int(seconds * 50 + 0.5f); ++i) {
            numbers.Update();
            sea.Run(0.02f);
        }
        std::string texts;
        for (const DamageIndicator* number : SceneObject::FindAll<DamageIndicator>())
            texts += number->Object().GetBelow<Label>()->Text() + " ";
        return texts;
    }

    TestSea sea{"BATTLE_ROYALE", TestSea::Ships::REAL};
    SceneObject& mast = SceneObject::Create("mast");
    ControllerDamageIndicators numbers{mast.transform()};
};

TEST_F(DamageNumbersTest, ComeOneByOneAndGo) {
    for (const float amount : {12.9f, 0.7f, 5.f}) numbers.TallyDamage(amount, int(eDamageTypeCore::DEFAULT));
    EXPECT_EQ(ShownAfter(0.02f), "12 ");
    EXPECT_EQ(ShownAfter(0.9f), "12 ") << "less than 1 is not worth a number, but takes its turn";
    EXPECT_EQ(ShownAfter(0.3f), "5 ");
    EXPECT_EQ(ShownAfter(1.1f), "");
}

TEST_F(DamageNumbersTest, ASinkingShipShowsAllThatIsLeftAtOnce) {
    numbers.TallyDamage(10, int(eDamageTypeCore::FIRE));
    numbers.TallyDamage(5.5f, int(eDamageTypeCore::FIRE));
    numbers.OnOwnerDeath();
    EXPECT_EQ(ShownAfter(0.6f), "15 ");
}

TEST_F(DamageNumbersTest, NobodySeesThoseBehindTheCamera) {
    mast.transform().SetPosition({0, 2, -40});
    numbers.TallyDamage(10, int(eDamageTypeCore::DEFAULT));
    EXPECT_EQ(ShownAfter(0.1f), "");
    mast.transform().SetPosition({0, 2, 0});
    EXPECT_EQ(ShownAfter(0.6f), "");
}

// ---- sinking ----

TEST(SinkingTest, TheModelGoesDownAndComesBackUpright) {
    TestSea sea;
    ActorLogicBoat& ship = sea.Launch({10, 0, 0}, 120);
    ship._pSpawnPointIndexAssigned(0);
    ship.SetRespawnTime(1);
    Transform& hull = ship.transform().Child(0);
    ship.TakeDamage(1000, {}, Vec3::Up(), -1, false, int(eDamageTypeProject::CANNON_BALL));
    sea.Run(0.5f);
    EXPECT_TRUE(hull.Object().IsActive());
    EXPECT_NEAR(hull.Position().y, -1.2f, 0.2f) << "2 metres in 0.8 seconds";
    sea.Run(0.4f);
    EXPECT_FALSE(hull.Object().IsActive());
    sea.Run(2);
    EXPECT_TRUE(hull.Object().IsActive());
    EXPECT_NEAR(Dot(hull.Forward(), ship._pForward()), 1, 0.001f);
    EXPECT_NEAR(hull.Up().y, 1, 0.001f);
}

TEST(SinkingTest, AShipWithoutATimeOfDeathSinksToo) {
    TestSea sea;
    ActorLogicBoat& ship = sea.Launch({});
    for (const float seconds : {0.f, -1.2f}) {
        BoatSinker& sinker = *ship._pActorVisBoat()->_pBoatSinker();
        int ends = 0;
        sinker.StartSinking(*ship._pActorVisBoat(), seconds, [&] { ++ends; });
        sea.Run(0.9f);
        EXPECT_EQ(ends, 0);
        sea.Run(0.2f);
        EXPECT_EQ(ends, 1);
    }
}

// ---- rocking ----

TEST(WobblerTest, AHitShakesTheShipAndPasses) {
    TestAssets assets;
    assets.Write("data/BoatWobbleNoise.json", R"({"NoiseProfile": {}})");
    assets.Write("data/Wild.json", R"({"NoiseProfile": {"_waves": [{"_perSecond": 0.5, "_move": [0, 1, 0]}]}})");
    assets.Write("templates/Hull.json", R"({"components": [{"Wobbler": {"_noiseSettingsRockOut": "Wild"}}]})");
    assets.WriteScene("Sea", R"({"objects": [{"name": "hull", "position": [0, 3, 0], "template": "Hull"}]})");
    Game::Start();
    Game::Step(0.02f);
    Wobbler& wobbler = *SceneObject::Find<Wobbler>();
    const auto furthest = [&](float seconds, float* step = nullptr) {
        float most = 0, was = wobbler.transform().Position().y;
        for (int i = 0; i < int(seconds * 50); ++i) {
            Game::Step(0.02f);
            const Vec3 is = wobbler.transform().Position();
            most = std::max(most, Distance(is, {0, 3, 0}));
            if (step) *step = std::max(*step, std::abs(is.y - was));
            was = is.y;
        }
        return most;
    };
    wobbler.CannonHitJolt();
    EXPECT_NEAR(furthest(2.1f), 0.28f, 0.1f);
    EXPECT_EQ(furthest(0.2f), 0);

    float step = 0;
    wobbler.TurnOnRockOutWobble(true);
    EXPECT_NEAR(furthest(3, &step), 1, 0.1f);
    EXPECT_LT(step, 0.12f) << "it glides from one rocking to the other";
    wobbler.TurnOnRockOutWobble(false);
    step = 0;
    furthest(1.1f, &step);
    EXPECT_LT(step, 0.12f);
    EXPECT_EQ(furthest(0.2f), 0);
    Game::Stop();
}

// ---- sails ----

TEST(SailTest, OpensToTheWind) {
    TestAssets assets;
    assets.WriteScene("Sea", R"({"objects": [{"id": "sail", "components": [{"MeshRenderer": {}},
        {"ShipSailWindBehaviour": {"_sailMesh": "#sail", "_shipTransform": "#sail"}}]}]})");
    Game::Start();
    Game::Step(0.02f);
    MeshRenderer& sail = *SceneObject::Find<MeshRenderer>();
    // Yaw, with a wind to the north, and how far it is after a second.
    for (const auto& [yaw, open] : std::vector<std::pair<float, float>>{{100, 50}, {170, 100}, {190, 100}, {-50, 0}}) {
        sail.transform().SetRotation(Quat::About(Vec3::Up(), yaw));
        for (int i = 0; i < 52; ++i) Game::Step(0.02f);
        EXPECT_EQ(sail.Blend(0), open) << yaw;
    }
    Game::Stop();
}

// ---- storm ----

TEST(ShipStormTest, SurroundsThePlayerOutsideTheArea) {
    TestSea sea;
    sea.assets.Write("templates/Storm.json", R"({"id": "storm", "components": [
        {"ParticleSystem": {"_loops": true}}, {"ShipStormPFX": {"_stormPFX": "#storm"}}]})");
    sea.Rules().Data()._pIsBoundaryPain = true;
    ActorLogicBoat& ship = sea.LaunchPlayer({});
    SceneObject& storm = *Clone(Resources::Load<SceneObject>("Storm"));
    const ParticleSystem& clouds = *storm.Get<ParticleSystem>();
    // Distances from the middle; the area ends at 55.
    for (const auto& [distance, isStormy] :
         std::vector<std::pair<float, bool>>{{80, false}, {95, true}, {60, true}, {40, false}}) {
        ship.Teleport({0, 0, distance}, Vec3::Forward());
        sea.Run(0.1f);
        EXPECT_EQ(clouds.IsPlaying(), isStormy) << distance;
    }
    ship.Teleport({0, 0, 95}, Vec3::Forward());
    sea.Run(0.1f);
    EXPECT_LT(Distance(storm.transform().Position(), ship._pPosition()), 1);
    ship.TakeDamage(1000, {}, Vec3::Up(), -1, false, int(eDamageTypeProject::CANNON_BALL));
    sea.Run(0.1f);
    EXPECT_FALSE(clouds.IsPlaying());
}

}  // namespace
