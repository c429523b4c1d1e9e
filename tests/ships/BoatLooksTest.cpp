// What one sees of a ship: numbers that rise from it, how it goes down and comes back, sails, rocking.
#include <gtest/gtest.h>

#include <set>

#include "TestSea.h"
#include "actors/eDamageType.h"
#include "net/pools/PoolHubLocal.h"
#include "presentation/audio/SoundFacade.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/GameData.h"
#include "progression/eAbility.h"
#include "runtime/interface/Label.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/KeptInView.h"
#include "runtime/picture/MeshRenderer.h"
#include "runtime/picture/ParticleSystem.h"
#include "runtime/picture/Trail.h"
#include "ships/ActorVisualBoat.h"
#include "ships/BoatSinker.h"
#include "ships/ControllerDamageIndicators.h"
#include "ships/ShipSailWindBehaviour.h"
#include "ships/Wobbler.h"
#include "ships/abilities/AbilityInGame.h"
#include "weather/ControllerWindDirection.h"

namespace {

using DamageTypes = eDamageTypeProject;

// ---- numbers ----

struct DamageNumberTest : testing::Test {
    TestSea sea{"NONE", TestSea::Ships::REAL};

    // Numbers appear only where the camera sees them, so there has to be one, and one frame runs
    // before the tests begin.
    DamageNumberTest() {
        SceneObject& eye = SceneObject::Create("Eye");
        eye.Add<Camera>();
        eye.Add<ControllerCamera>().OnStartInitialising();
        TestSea::Run(0.02f);
    }
    // Of the numbers that are there.
    static std::vector<std::string> Shown() {
        std::vector<std::string> texts;
        // Numbers that have faded remain as inactive objects, so only active ones count.
        for (const DamageIndicator* number : SceneObject::FindAll<DamageIndicator>())
            if (number->Object().IsActive()) texts.push_back(number->Object().GetBelow<Label>()->Text());
        // The order in which objects are found is not what is tested. Texts sort by character, so
        // "12" comes before "7".
        std::ranges::sort(texts);
        return texts;
    }
    using Texts = std::vector<std::string>;
};

TEST_F(DamageNumberTest, TheyRiseOneAfterTheOther) {
    ControllerDamageIndicators numbers(SceneObject::Create("Place").transform());
    SceneObject::FindByName("Place")->transform().SetPosition({0, 0, 20});
    ASSERT_TRUE(ControllerCamera::IsInView({0, 0, 20}));
    // Update is called by hand after every frame, as the numbers belong to no object of the scene.
    // The 0.01 keeps rounding from adding a frame: 0.02 seconds make exactly one.
    const auto run = [&](float seconds) {
        for (float time = 0; time < seconds - 0.01f; time += 0.02f) {
            TestSea::Run(0.02f);
            numbers.Update();
        }
    };
    // All four come at once and wait their turn: 12 shows at once, and 7 between 0.46 and 0.56
    // seconds.
    for (const float amount : {12.9f, 7.f, 0.7f, 5.f}) numbers.TallyDamage(amount, int(DamageTypes::CANNON_BALL));
    run(0.02f);
    EXPECT_EQ(Shown(), Texts{"12"}) << "cut, not rounded";
    run(0.44f);
    EXPECT_EQ(Shown(), Texts{"12"});
    run(0.1f);
    EXPECT_EQ(Shown(), (Texts{"12", "7"}));
    // Now at 1.16 seconds: 12 has had its second and is gone, 7 is still there, and 0.7 brought no
    // number.
    run(0.6f);
    EXPECT_EQ(Shown(), Texts{"7"}) << "less than 1 is nothing, and each lives a second";

    // The 5 is still waiting; with the new 10 the death of the owner shows 15 as one number.
    numbers.TallyDamage(10, int(DamageTypes::CANNON_BALL));
    numbers.OnOwnerDeath();
    EXPECT_EQ(Shown(), (Texts{"15", "7"})) << "what is left, at once";
    // The controller follows the place, which is now behind the camera, so a third number must not
    // appear.
    SceneObject::FindByName("Place")->transform().SetPosition({0, 0, -20});
    numbers.SpawnDamageTally(3, 0);
    EXPECT_EQ(Shown().size(), 2u) << "behind the camera";
}

// ---- going down and coming back ----

struct BoatLooksTest : testing::Test {
    // The members are made in this order, and each needs the one before. The model is looked up by
    // name while this is the one ship at sea.
    TestSea sea{"NONE", TestSea::Ships::REAL};
    ActorLogicBoat& ship = sea.Launch({0, 0, -50}, 0, "Ship00_DeadReconing");
    ActorVisualBoat& looks = *ship._pActorVisBoat();
    SceneObject& model = *SceneObject::FindByName("Model");

    // The name must be that of a child with a ParticleSystem, as neither is checked.
    bool Plays(const char* name) const {
        return looks.transform().FindChild(name)->Object().Get<ParticleSystem>()->IsPlaying();
    }
};

TEST_F(BoatLooksTest, AShipGoesDownAskewAndComesBackUpright) {
    ship.TakeDamage(10000, {}, Vec3::Up(), -1, false, int(DamageTypes::CANNON_BALL));
    // Halfway down the ship is more than 1 below the water and leans: an upward part under 0.99
    // means more than about 8 degrees.
    TestSea::Run(1.5f);
    EXPECT_TRUE(looks._pIsSinking());
    EXPECT_LT(model.transform().Position().y, -1);
    EXPECT_LT(model.transform().Up().y, 0.99f);
    // After 2.9 seconds it is hidden altogether. Coming back must undo the hiding, the sinking and
    // the leaning.
    TestSea::Run(1.4f);
    EXPECT_FALSE(model.IsActiveSelf());
    looks.OnRespawn();
    EXPECT_TRUE(model.IsActiveSelf());
    EXPECT_FALSE(looks._pIsSinking());
    EXPECT_NEAR(model.transform().Up().y, 1, 0.001f);
}

TEST_F(BoatLooksTest, WhoBurnsDownAsleepSnoresNoMore) {
    // Without attacks the ship can only die of the fire.
    GameData::_pInstance()->_noAttack = true;
    ActorLogicBoat& teller = sea.HoldStill(sea.Launch({8, 0, -50}, 0, "", "Crew03_OlMcGuffin"));
    ASSERT_TRUE(static_cast<AbilityActive&>(*teller.GetAbilityTypeInstance(eAbility::TELL_TALE)).Activate());
    ship.TakeDamage(5, {}, Vec3::Up(), -1, false, int(DamageTypes::BURNEM));
    // One point of health is left, so the burning that the hit began sinks the ship while it
    // sleeps.
    ship._pHealth(1);
    TestSea::Run(0.2f);
    // The sleep has to show first, or its absence after the sinking would prove nothing.
    EXPECT_TRUE(Plays("Asleep"));
    TestSea::Run(1.8f);
    EXPECT_FALSE(ship._pIsAlive());
    EXPECT_FALSE(Plays("Asleep"));
}

TEST_F(BoatLooksTest, NothingShowsWhereAShipWentDownByABlast) {
    SceneObject& eye = SceneObject::Create("Eye");
    eye.Add<Camera>();
    eye.Add<ControllerCamera>().OnStartInitialising();
    const auto splashes = [] { return SceneObject::FindByName("Miss(Clone)") != nullptr; };
    // Into the view of the camera, at 20 before it.
    ship.Teleport({0, 0, 20}, Vec3::Forward());
    // The flag brings the curse and the knockback the splashes, so that both are there before the
    // ship goes down.
    ship._pActorDataBoat()->SetFlagBoat(eBoatFlags::IS_ZOMBIE, true);
    ship._pKnockbackPos({0, 0, 40});
    TestSea::Run(0.2f);
    EXPECT_TRUE(Plays("Cursed"));
    EXPECT_TRUE(splashes());
    const KeptInView& kept = *ship.Object().Get<KeptInView>();
    EXPECT_TRUE(kept.IsRunning());
    // Longer than the 6 seconds run below, so the ship is still sunk when it is looked at.
    ship.SetRespawnTime(20);
    ship.TakeDamage(10000, {}, Vec3::Up(), -1, false, int(DamageTypes::BLUNDERBUSS));
    // A knockback that comes after the death must not bring splashes or the rest back.
    ship._pKnockbackPos({0, 0, 40});
    TestSea::Run(6);
    EXPECT_FALSE(Plays("Cursed"));
    EXPECT_FALSE(splashes());
    EXPECT_FALSE(kept.IsRunning()) << "or what stands before it would open";
}

TEST_F(BoatLooksTest, TheWakeOfAShipThatSinksStaysBehind) {
    TestSea::Run(0.1f);
    Trail& wake = *ship.Object().GetBelow<Trail>();
    // Lays down some of the wake, so that there are points that could wrongly vanish.
    wake.Simulate(0.1f);
    ship.TakeDamage(10000, {}, Vec3::Up(), -1, false, int(DamageTypes::CANNON_BALL));
    TestSea::Run(0.2f);
    // It stops growing, but what was drawn stays on the water.
    EXPECT_FALSE(wake._emitting);
    EXPECT_FALSE(wake.Points().empty());
}

TEST_F(BoatLooksTest, AShipGivenBackWhileItSinksIsAfloatForTheNext) {
    ship.TakeDamage(10000, {}, Vec3::Up(), -1, false, int(DamageTypes::CANNON_BALL));
    TestSea::Run(1.5f);
    // Switched off and on again, as happens on the way through the pool, in the middle of sinking.
    ship.Object().SetActive(false);
    ship.Object().SetActive(true);
    // Looked at 0.5 and 3.5 seconds after the ship is back. An undisturbed sinking would have
    // hidden the model by the later one, so a sinking that went on unseen would be caught.
    for (const float seconds : {0.5f, 3.f}) {
        TestSea::Run(seconds);
        EXPECT_TRUE(model.IsActiveSelf());
        EXPECT_NEAR(model.transform().LocalPosition().y, 0, 0.001f);
        EXPECT_NEAR(model.transform().Up().y, 1, 0.001f);
        EXPECT_TRUE(looks.Object().GetBelow<Wobbler>()->IsEnabled());
    }
}

TEST_F(BoatLooksTest, NobodyListensWherePooledShipsLie) {
    SceneObject& camera = SceneObject::Create("Camera");
    // Two cases: a listener that follows the ship is let go when the ship is returned, so nothing
    // is followed; one that follows the camera stays with it.
    for (Transform* place : {&ship._pTargetTrans(), &camera.transform()}) {
        SoundFacade::MakeAudioListenerTrackTransform(*place);
        ship.ReturnActor();
        EXPECT_EQ(SoundFacade::_pAudioListenerFollowTransform(), place == &camera.transform() ? place : nullptr);
    }
}

TEST_F(BoatLooksTest, SinkingEndsWhateverTimeIsGiven) {
    // Neither zero nor a negative time ends it at once or keeps it from ending: it lasts between
    // 0.9 and 1.2 seconds and calls back once.
    for (const float time : {0.f, -1.2f}) {
        int ended = 0;
        looks._pBoatSinker()->StartSinking(looks, time, [&] { ++ended; });
        TestSea::Run(0.9f);
        EXPECT_EQ(ended, 0);
        TestSea::Run(0.3f);
        EXPECT_EQ(ended, 1);
    }
}

// ---- states ----

TEST_F(BoatLooksTest, EachStateHasItsLook) {
    // The kind of damage and the child whose particles show the state it brings.
    struct {
        DamageTypes type;
        const char* look;
    } static const cases[] = {
        {DamageTypes::DISCO, "Dancing"}, {DamageTypes::MEDICINE, "Poisoned"}, {DamageTypes::BURNEM, "Burning"}};
    TestSea::Run(0.1f);
    // The ship has its full health and so does not smoke.
    EXPECT_FALSE(Plays("DamageSmoke"));
    for (const auto& [type, look] : cases) {
        EXPECT_FALSE(Plays(look)) << look;
        // One point of damage is enough to bring the state, without putting the ship in danger.
        ship.TakeDamage(1, ship._pTargetPos(), Vec3::Up(), -1, false, int(type));
        TestSea::Run(0.1f);
        EXPECT_TRUE(Plays(look)) << look;
        // The state has passed 1.3 seconds after the hit, so the next case begins without it.
        TestSea::Run(1.2f);
        EXPECT_FALSE(Plays(look)) << look;
    }
}

// ---- sails ----

TEST_F(BoatLooksTest, SailsFillBeforeTheWindAndHangAgainstIt) {
    // The yaw is the angle to the wind, the fullness a percentage. 170 and 190 are the same
    // distance from dead against the wind and give the same; 300.5 is just 59.5 to the other side
    // and still full.
    struct {
        float yaw, fullness;
    } static const cases[] = {{0, 100}, {100, 60}, {170, 15}, {190, 15}, {300.5f, 100}};
    // A helm that steers nowhere, so the ship keeps the heading it is given.
    ship._pController(std::make_unique<TestHelm>(Vec2{}));
    const MeshRenderer& sail =
        *looks.transform().FindChild("Model/Rocking/hull/mainMast/sailRear")->Object().Get<MeshRenderer>();
    for (const auto& [yaw, fullness] : cases) {
        // The angle of the wind is added, so the cases hold whatever way the wind blows.
        ship.Teleport({0, 0, -50}, Quat::About(Vec3::Up(), yaw + ControllerWindDirection::_pAngleOfWindDegrees()));
        // The sails take time to swing to their new shape, so the ship is given a little over a
        // second.
        TestSea::Run(1.1f);
        EXPECT_NEAR(sail.Blend(0), fullness, 0.1f) << yaw;
    }
}

// ---- rocking ----

TEST_F(BoatLooksTest, ItLeansOutOfItsTurns) {
    const Transform& hull = looks.Object().GetBelow<Wobbler>()->transform();
    // A turn to the right and one to the left, each from the same place and heading.
    for (const float side : {1.f, -1.f}) {
        ship.Teleport({0, 0, -50}, Quat());
        ship._pController(std::make_unique<TestHelm>(Vec2{side, 0}));
        float lean = 0;  // to the right, the most
        for (int i = 0; i < 30; ++i) {
            TestSea::Run(0.04f);
            // The product is positive when the hull leans to the right. In a turn to the right it
            // should lean left, so multiplying by -side makes an outward lean positive either way.
            lean = std::max(lean, Dot(hull.Up(), looks.transform().Right()) * -side);
        }
        // A lean of 0.12 is about 7 degrees.
        EXPECT_GT(lean, 0.12f) << side;
    }
}

TEST_F(BoatLooksTest, ABallFlattensHullAndSailsForAMoment) {
    const Transform& hull = looks.Object().GetBelow<Wobbler>()->transform();
    const MeshRenderer& sail =
        *looks.transform().FindChild("Model/Rocking/hull/mainMast/sailRear")->Object().Get<MeshRenderer>();
    // Hull and sails come to rest first, so that the shape taken here is the one they must return
    // to.
    TestSea::Run(1.5f);
    const Vec3 shape = hull.LocalScale();
    const float fullness = sail.Blend(0);
    ship.TakeDamage(1, ship._pTargetPos(), Vec3::Up(), -1, false, int(DamageTypes::CANNON_BALL));
    // The blow is short, so the lowest height and the greatest change of the sail are gathered
    // over ten frames, 0.2 seconds.
    float height = shape.y, flap = 0;
    for (int i = 0; i < 10; ++i) {
        TestSea::Run(0.02f);
        height = std::min(height, hull.LocalScale().y);
        flap = std::max(flap, std::abs(sail.Blend(0) - fullness));
    }
    // The hull must lose more than a tenth of its height, and both it and the sail must be back
    // 1.5 seconds later.
    EXPECT_LT(height, shape.y * 0.9f);
    EXPECT_GT(flap, 20);
    TestSea::Run(1.5f);
    EXPECT_LT(Distance(hull.LocalScale(), shape), 0.01f);
    EXPECT_NEAR(sail.Blend(0), fullness, 0.1f);
}

TEST_F(BoatLooksTest, AHitShakesTheShipForTwoSeconds) {
    Wobbler& wobbler = *looks.Object().GetBelow<Wobbler>();
    // The greatest distance from the resting height in the given time, up or down. It also serves
    // just to let time pass.
    const auto farthest = [&](float seconds) {
        float far = 0;
        for (float time = 0; time < seconds; time += 0.02f) {
            TestSea::Run(0.02f);
            far = std::max(far, std::abs(wobbler.transform().LocalPosition().y));
        }
        return far;
    };
    // Ordinary rocking moves the hull too, so the shaking is measured against it.
    const float calm = farthest(3);
    wobbler.CannonHitJolt();
    EXPECT_GT(farthest(0.5f), calm + 0.1f);
    // The result is not used: this takes the time to 2.1 seconds after the hit, from when the hull
    // must be as calm as before.
    farthest(1.6f);
    EXPECT_LE(farthest(1), calm + 0.05f);
}

}  // namespace
