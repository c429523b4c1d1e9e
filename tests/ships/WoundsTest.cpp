// What a captain is told to have been sunk by.
#include <gtest/gtest.h>

#include "TestSea.h"
#include "actors/eDamageType.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"

namespace {

struct WoundsTest : testing::Test {
    // The body runs after the members below are initialised, so the three ships already exist. The
    // sea has to stay declared before them, as they are launched from it.
    WoundsTest() {
        for (ActorLogicBoat* const each : {&ship, &foe, &other}) each->SetEnabled(false);  // they would fight
    }

    TestSea sea{"NONE", TestSea::Ships::REAL};
    ActorLogicBoat& ship = sea.Launch({0, 0, -50}, 0, "Ship00_DeadReconing");
    // Eight metres from the ship, within reach of a scream, whereas the other lies 60 metres off.
    ActorLogicBoat& foe = sea.Launch({8, 0, -50}, 1, "Ship00_DeadReconing");
    ActorLogicBoat& other = sea.Launch({-60, 0, -50}, 2, "Ship00_DeadReconing");

    void Hit(const ActorLogicBoat& by, float amount) {
        ship.TakeDamage(amount, {}, Vec3::Up(), by._pIdActor(), false, int(eDamageTypeProject::CANNON_BALL));
    }
};

}  // namespace

TEST_F(WoundsTest, AScreamIsToldFromGunsAndForgottenInTime) {
    foe._pActorVisBoat()->OnSirenScream();
    EXPECT_EQ(ship._pWounds()._pLast(), eHarm::SIREN_SCREAM);
    EXPECT_EQ(other._pWounds()._pLast(), eHarm::NONE) << "it was out of reach";
    Hit(foe, 5);
    EXPECT_EQ(ship._pWounds()._pLast(), eHarm::GUNS);
    TestSea::Run(Wounds::TIME_KEPT + 0.1f);
    EXPECT_EQ(ship._pWounds()._pLast(), eHarm::NONE);
}

TEST_F(WoundsTest, TheLastSparkIsNotBlamedForWhatABlastHasDone) {
    // The guns do 69 in all and the blunderbuss 30, yet the blast must count as the worst: the
    // heavy salvo came half of TIME_KEPT before it, and the last hit was only 9.
    Hit(foe, 60);
    TestSea::Run(Wounds::TIME_KEPT / 2);
    ship.TakeDamage(30, {}, Vec3::Up(), other._pIdActor(), false, int(eDamageTypeProject::BLUNDERBUSS));
    TestSea::Run(1);
    Hit(foe, 9);
    EXPECT_EQ(ship._pWounds()._pLast(), eHarm::GUNS);
    EXPECT_EQ(ship._pWounds()._pWorst(), eHarm::BLUNDERBUSS);
    // Storm damage names the ship itself as its source, and even as the latest blow it must not
    // displace the blast.
    ship.TakeDamage(20, {}, Vec3::Up(), ship._pIdActor(), false, int(eDamageTypeProject::STORM));
    EXPECT_EQ(ship._pWounds()._pWorst(), eHarm::BLUNDERBUSS) << "it was only finished off out there";
}

TEST_F(WoundsTest, TwoFoesNeedAFairShareEach) {
    // A share of 3 against 30 is too small to count as a second foe; 18 against 30 is enough.
    Hit(foe, 30);
    Hit(other, 3);
    EXPECT_FALSE(ship._pWounds()._pWasBetweenTwo());
    Hit(other, 15);
    EXPECT_TRUE(ship._pWounds()._pWasBetweenTwo());
    TestSea::Run(5);
    Hit(foe, 20);
    EXPECT_FALSE(ship._pWounds()._pWasBetweenTwo()) << "the other one has long gone";
}

TEST_F(WoundsTest, WhoWasFrozenWhenHitIsToldSo) {
    Hit(foe, 10);
    EXPECT_FALSE(ship._pWounds()._pWas(ePlight::IS_FROZEN));
    // Freezing alone is not what is asked about: a further hit follows, so that the plight is
    // noted along with it.
    ship.OnFrozenByPowerUp();
    Hit(foe, 10);
    EXPECT_TRUE(ship._pWounds()._pWas(ePlight::IS_FROZEN));
    ship.TakeDamage(20, {}, Vec3::Up(), ship._pIdActor(), false, int(eDamageTypeProject::STORM));
    EXPECT_EQ(ship._pWounds()._pLastDamager(), foe._pIdActor()) << "the storm is nobody's";
}
