// What the sea throws in: it is announced, it hurts who stays in it, and then it sleeps again.
#include <gtest/gtest.h>

#include "../ships/TestSea.h"
#include "hazards/BaseEnvironmentHazard.h"
#include "hazards/EnvVolcanicHazard.h"
#include "hazards/Env_BlizzardAOE.h"
#include "hazards/Env_KrakenAttack.h"
#include "hazards/KrakenAttackDamage.h"
#include "hazards/SharkPath.h"
#include "match/ControllerGameRules.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/camera/ControllerCamera.h"
#include "runtime/animation/Animated.h"
#include "runtime/animation/StateMachine.h"
#include "runtime/audio/AudioSource.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/ParticleSystem.h"

namespace {

// The mode is battle royale, where all damage is halved.
class HazardsTest : public testing::Test {
protected:
    // Damage to any ship is added up here, so the tests tell ships apart by placing them in or out
    // of reach, not by who was hit. The handler holds this fixture's address.
    HazardsTest() {
        sea.assets.UseOtherPackaged();
        ActorLogicBase::_OnActorDamageAny.Add([this](float amount, int, int) { damage += amount, ++hits; });
    }
    // The text has to be written before it is loaded by name. A template that names another needs
    // that one written first.
    SceneObject& Add(const std::string& name, const std::string& text) {
        sea.assets.Write("templates/" + name + ".json", text);
        return *Clone(Resources::Load<SceneObject>(name));
    }
    ActorLogicBoat& Lie(Vec3 place) { return sea.HoldStill(sea.Launch(place)); }
    // Steps the game by a length of the test's choosing, so that the same time can be played at
    // different frame rates. The last step may run a little past the end.
    static void RunInSteps(float seconds, float step) {
        for (float time = 0; time < seconds; time += step) Game::Step(step);
    }

    TestSea sea;
    float damage = 0;
    int hits = 0;
};

// ---- as they are in the arenas ----

struct PackagedHazardTest : HazardsTest, testing::WithParamInterface<const char*> {};

TEST_P(PackagedHazardTest, WarnsHurtsAndSleepsAgain) {
    // 15 ships, 24 degrees apart, make a full ring. Their distances go 12, 20, 28 and round again,
    // so a hazard that falls anywhere near finds somebody.
    for (int i = 0; i < 15; ++i) Lie(Quat::About(Vec3::Up(), float(i) * 24) * Vec3{0, 0, float(12 + i % 3 * 8)});
    SceneObject& hazard = *Clone(Resources::Load<SceneObject>(std::string("Hazards/") + GetParam()));
    const auto isAsleep = [&] {
        return hazard.GetAllBelow<ParticleSystem>().empty() && hazard.GetAllBelow<Animated>().empty();
    };
    // The second round shows that a hazard that has gone to sleep can be woken again, and that it
    // hurts no less.
    for (const int time : {1, 2}) {
        ASSERT_TRUE(isAsleep()) << time;
        hits = 0;
        BaseEnvironmentHazard::_pInstance()->StartHazard(-1);
        EXPECT_FALSE(isAsleep()) << time;
        // Nobody may be hurt in the first second and a half: that is the time to get away.
        sea.Run(1.5f);
        EXPECT_EQ(hits, 0) << time;
        sea.Run(45);
        EXPECT_GT(hits, 3) << time;
    }
    EXPECT_TRUE(isAsleep());
}
INSTANTIATE_TEST_SUITE_P(Hazards, PackagedHazardTest, testing::Values("Volcano", "Blizzard", "Kraken"));

// ---- blizzard ----

constexpr const char* Blizzard =
    R"({"components": [{"BlizzardHazardController": {"_blizzardAOE": "#area"}}], "children": [
    {"id": "area", "active": false, "components": [{"ParticleSystem": {"_duration": 9.5, "_lifetime": 0.1}},
        {"Env_BlizzardAOE": {"_pfxSnowFlakes": "#area", "_blizzardRadius": 10, "_damage": 8, "_checkFrequency": 2,
            "_speedModifier": 0.5}}]}]})";

// The ship at 5 is inside the radius of 10 and the one at 15 outside. Each bite is 8, halved to 4,
// and four of them make 16. The snow lasts 9.5 seconds, so there is no bite at 10, and the 12
// seconds let it end before the next round.
TEST_F(HazardsTest, TheColdBitesAsOftenOnEveryMachine) {
    Lie({5, 0, 0});
    Lie({15, 0, 0});
    Add("Blizzard", Blizzard);
    for (const float step : {0.01f, 0.1f}) {
        damage = 0;
        BaseEnvironmentHazard::_pInstance()->StartHazard(-1);
        RunInSteps(12, step);
        EXPECT_EQ(damage, 16) << step;  // after 2, 4, 6 and 8 seconds
    }
}

TEST_F(HazardsTest, ABlizzardLetsGoWhoLeavesItAndAllInTheEnd) {
    ActorLogicBoat &stays = Lie({5, 0, 0}), &leaves = Lie({-5, 0, 0});
    Add("Blizzard", Blizzard);
    BaseEnvironmentHazard::_pInstance()->StartHazard(-1);
    // The cold looks round every 2 seconds, so by 3 it has found both ships. The one that leaves
    // then is let go at the look at 4, before the check at 5.
    sea.Run(3);
    EXPECT_EQ(stays._pIceStormSpeedMultiplier(), 0.5f);
    EXPECT_EQ(leaves._pIceStormSpeedMultiplier(), 0.5f);
    leaves.Teleport({-15, 0, 0}, Vec3::Forward());
    sea.Run(2);
    EXPECT_EQ(stays._pIceStormSpeedMultiplier(), 0.5f);
    EXPECT_EQ(leaves._pIceStormSpeedMultiplier(), 1);
    // Now at 11 seconds, past the 9.5 that it lasts: the ship that stayed must have its speed back
    // though it never left.
    sea.Run(6);
    EXPECT_EQ(stays._pIceStormSpeedMultiplier(), 1);
}

TEST_F(HazardsTest, ABlizzardIsNotHeardAtHome) {
    const SoundFacade& sounds = *Clone(Resources::Load<SceneObject>("SoundFacade"))->Get<SoundFacade>();
    SceneObject& eye = SceneObject::Create("Eye");
    eye.Add<Camera>();
    eye.Add<ControllerCamera>().OnStartInitialising();
    SceneObject& blizzard = *Clone(Resources::Load<SceneObject>("Hazards/Blizzard"));
    sea.Run(0.1f);
    Env_BlizzardAOE& area = *blizzard.GetBelow<Env_BlizzardAOE>(true);
    area.SetPosition({0, 0, 30});
    // Started directly and not through the hazard's controller, so that it blows where the test
    // has put it.
    area.StartHazard();
    sea.Run(1);
    // Found while it still plays and held over the Destroy, so that the very same source can be
    // asked afterwards.
    const Ref<AudioSource> howling = sounds.GetPlayingAudioSourceByClipName("GAME_HAZARD_BLIZZARD");
    ASSERT_TRUE(howling && howling->IsPlaying());
    Destroy(blizzard);  // as the whole sea is
    sea.Run(0.1f);
    EXPECT_FALSE(howling->IsPlaying());
}

// ---- volcano ----

// Boulders that blow up a second after they have been thrown.
constexpr const char* Volcano = R"({"id": "v", "components": [{"VolcanicBarrageController": {"_fallFrequency": 2,
    "_bolders": ["#b0", "#b1", "#b2"], "_spawnCentre": [30, 0, 0]}}], "children": [
    {"active": false, "children": [{"id": "b0", "template": "Boulder"}]},
    {"active": false, "children": [{"id": "b1", "template": "Boulder"}]},
    {"active": false, "children": [{"id": "b2", "template": "Boulder"}]}]})";

TEST_F(HazardsTest, BouldersFallOneAfterTheOther) {
    sea.assets.Write("data/animations/fuse.json",
                     R"({"clips": {"Fall": {"length": 1, "events": [[1, "PlayExplosion"]]}}})");
    sea.assets.Write("templates/Boulder.json", R"({"components": [{"ClipPlayer": {"_animation": "fuse"}},
        {"EnvVolcanicHazard": {"_blastRadius": 5, "_damage": 20}}]})");
    Lie({33, 0, 0});
    Lie({36, 0, 0});
    Add("Volcano", Volcano);
    BaseEnvironmentHazard::_pInstance()->StartHazard(-1);
    for (const int landed : {1, 2, 3}) {
        sea.Run(landed == 1 ? 1.5f : 2);
        EXPECT_EQ(hits, landed);
        if (landed < 3) BaseEnvironmentHazard::_pInstance()->StartHazard(-1);  // ignored until the last is in the air
    }
    // Time enough for a barrage started by the ignored calls to show. Three hits of 20, halved,
    // are 30; any more would mean that a call had got through.
    sea.Run(5);
    EXPECT_EQ(damage, 30);
}

TEST_F(HazardsTest, BattleRoyaleIsMilder) {
    sea.assets.Write("templates/Boulder.json", R"({"components": [{"EnvVolcanicHazard": {"_damage": 10}}]})");
    const EnvVolcanicHazard& boulder = *Clone(Resources::Load<SceneObject>("Boulder"))->Get<EnvVolcanicHazard>();
    EXPECT_EQ(boulder._pDamage(), 5);
    // The same boulder gives both numbers, so the mode must be looked up when the damage is asked
    // for, not kept from when the boulder was made.
    ControllerGameRules::_pInstance()->_pCurrentGameMode(eGameModes::EVENTS);
    EXPECT_EQ(boulder._pDamage(), 10);
}

// ---- kraken ----

TEST_F(HazardsTest, ATentacleStrikesEachShipOnce) {
    // The points are at z = 0 and z = 3. The second ship is 6 from the nearer one, while the first
    // is within 4 of both: a reach that gets the second gets the first twice over, yet it may
    // count once. The third is far out of reach.
    Lie({2, 0, 0});
    Lie({0, 0, 9});
    Lie({0, 0, 30});
    SceneObject& tentacle = Add("Arm", R"({"components": [{"KrakenAttackDamage": {"_collisionPoints": ["#a", "#b"]}}],
        "children": [{"id": "a"}, {"id": "b", "position": [0, 0, 3]}]})");
    tentacle.Get<KrakenAttackDamage>()->CheckForCollisions();
    EXPECT_EQ(hits, 2);
    EXPECT_EQ(damage, 25);
}

TEST_F(HazardsTest, AnArmOfTheKrakenHurtsWhoeverItFallsOnAndNobodyBesideIt) {
    SceneObject& tentacle = *Clone(Resources::Load<SceneObject>("Hazards/Tentacle"));
    // The count starts afresh with each strike, and 2.3 seconds bring the arm down. The rest of 4
    // seconds lets it rise again, so that strikes don't run into each other.
    const auto strike = [&] {
        hits = 0;
        tentacle.Get<StateMachine>()->SetBool(Env_KrakenAttack::DO_ATTACK, true);
        sea.Run(2.3f);
    };
    const auto rest = [&] { sea.Run(4); };
    strike();
    // The first strike hits empty water and is there to measure: the joints are read while the arm
    // lies down, before it rests.
    std::vector<Vec3> fallen;
    for (const char* const joint : {"Arm/a/b", "Arm/a/b/c/d", "Arm/a/b/c/d/e/f/g"})
        fallen.push_back(tentacle.transform().FindChild(joint)->Position());
    EXPECT_GT(fallen.back().z, 10);
    rest();
    ActorLogicBoat& ship = Lie({});
    for (const Vec3 place : fallen)
        for (const auto& [aside, expected] : {std::pair{0.f, 1}, std::pair{9.f, 0}}) {
            // At each joint the ship lies once right under the arm and once 9 units beside it,
            // which must give one hit and none.
            ship.Teleport({place.x + aside, 0, place.z}, Vec3::Forward());
            strike();
            EXPECT_EQ(hits, expected) << place.z << ", " << aside;
            rest();
        }
}

// ---- creatures ----

TEST_F(HazardsTest, ACreatureSwimsRoundAsFastOnEveryMachine) {
    std::vector<Vec3> places;
    for (const float step : {0.01f, 0.05f}) {
        const SceneObject& shark = Add("Shark", R"({"components": [{"SharkPath": {"movePoints": ["#a", "#b", "#c"],
                "animal": "#fish", "speed": 10, "rotationSpeed": 90}}], "children": [{"id": "fish"},
            {"id": "a", "position": [0, 0, 40]}, {"id": "b", "position": [40, 0, 0], "rotation": [0, 130, 0]},
            {"id": "c", "position": [-40, 0, 0], "rotation": [0, 270, 0]}]})");
        // The fish has to stay the first child in the template, as it is found by its order and
        // not by its id.
        const Transform& fish = *shark.transform().Children().front();
        RunInSteps(7, step);
        // 130 is the yaw given to the second point: the fish takes on the heading of the point, at
        // the fine step as at the coarse one.
        EXPECT_NEAR(fish.Yaw(), 130, 1) << step;
        RunInSteps(10, step);
        places.push_back(fish.Position());
    }
    // At speed 10, two units are a fifth of a second's way: that much the two frame rates may
    // differ after 17 seconds.
    EXPECT_LT(Distance(places[0], places[1]), 2);
}

}  // namespace
