// How long abilities last and when they are ready again; turrets; power-ups that fly to whoever sank their ship.
#include <gtest/gtest.h>

#include "TestSea.h"
#include "progression/Ability.h"
#include "progression/GameData.h"
#include "runtime/picture/Outline.h"
#include "ships/ActorVisualBoat.h"
#include "ships/abilities/AbilityInGame.h"
#include "ships/captains/BrainBoat.h"
#include "ships/pickups/ControllerPowerUps.h"
#include "ships/pickups/PowerUpLook.h"
#include "ships/shots/ActorDataTurret.h"
#include "ships/shots/ActorLogicTurret.h"
#include "ships/shots/NetworkCannonBallSeeker.h"

namespace {

struct AbilitiesTest : testing::Test {
    // Ships do not fire of their own accord, so damage comes from what a test sets loose. A test
    // that needs volleys switches this back.
    AbilitiesTest() { GameData::_pInstance()->_noAttack = true; }

    // A ship that neither moves nor decides anything: it is held still and its brain is not
    // updated, so distances stay as the test set them.
    ActorLogicBoat& Anchor(Vec3 position, const char* crew = "Crew01_FinnOFish") {
        ActorLogicBoat& ship = sea.HoldStill(sea.Launch(position, 0, "Ship01_Huntmaster", crew));
        ship._pBrainBoat()->_pShouldUpdate(false);
        return ship;
    }
    static float Lost(const ActorLogicBoat& ship) { return ship._pHealthMax() - ship._pHealth(); }

    TestSea sea{"NONE", TestSea::Ships::REAL};
};

TEST_F(AbilitiesTest, AnAbilityIsReadyAgainOnceItHasCooledDown) {
    ActorLogicBoat& ship = Anchor({});
    // Three levels shorten the cool-down by 15%, hence the 0.85 below.
    for (int i = 0; i < 3; ++i) ship.RegisterPowerUp(ePowerUp::COOLDOWN, true);
    auto& dive = static_cast<AbilityActive&>(*ship.GetAbilityTypeInstance(eAbility::DIVE_DIVE_DIVE));
    int timesReady = 0;
    dive._OnCanActivate.Add(Callback<void(AbilityActive&)>([&](AbilityActive&) { ++timesReady; }));
    const float active = dive._pData()->_pTimeActive(), coolDown = dive._pData()->_pTimeCoolDown() * 0.85f;

    ASSERT_TRUE(dive.Activate());
    // Looks 0.1 seconds before the end of the active time and 0.1 seconds after it, to catch the
    // change from active to cooling.
    sea.Run(active - 0.1f);
    EXPECT_TRUE(dive._pIsActive());
    sea.Run(0.2f);
    EXPECT_TRUE(dive._pIsCoolingDown());
    EXPECT_FALSE(dive.Activate());
    // Measured against the full cool-down, so the shortened one starts at 0.85 and not at 1.
    EXPECT_NEAR(dive._pTimeCooldownNorm(), 0.85f, 0.02f);
    // The cool-down has run for 0.1 seconds already, so this stops 0.2 before its end. Two seconds
    // later it must have called exactly once.
    sea.Run(coolDown - 0.3f);
    EXPECT_EQ(timesReady, 0);
    sea.Run(2);
    EXPECT_EQ(timesReady, 1);
    EXPECT_TRUE(dive.Activate());
}

TEST_F(AbilitiesTest, ATurretFiresAtEnemiesAndGoesUnderInTime) {
    // The turret lives as long as its ability is active.
    const float lifeTime = GameData::_pInstance()->GetAbilityDataByInternalId(eAbility::TURRET)->_pTimeActive();
    ActorLogicBoat &ship = Anchor({}), &enemy = Anchor({0, 0, -14});
    ship._pActorVisBoat()->SpawnTurret(true);
    const auto found = ActorDataTurret::GetNearestTurretToPos({});
    ASSERT_TRUE(found);
    EXPECT_NEAR(found->_dist, 3.5f, 0.01f);
    ActorLogicTurret& turret = *found->_actorLogicTurret;
    const int id = turret._pIdActor();
    // It is the only turret, so leaving out its number leaves none.
    EXPECT_FALSE(ActorDataTurret::GetNearestTurretToPos({}, {id}));
    // The flag decides whether height is ignored: seen from 50 above, the turret is 3.5 away on
    // the flat and within 5, but more than 50 away in space.
    EXPECT_EQ(ActorDataTurret::GetAllTurretsWithinRange({0, 50, 0}, 5, true).size(), 1u);
    EXPECT_TRUE(ActorDataTurret::GetAllTurretsWithinRange({0, 50, 0}, 5, false).empty());

    sea.Run(lifeTime - 0.1f);
    EXPECT_TRUE(turret._pIsAlive());
    EXPECT_GT(Lost(enemy), 0);
    // The enemy has been hit by now, while the ship that owns the turret, though nearer, is
    // unharmed.
    EXPECT_EQ(Lost(ship), 0);
    sea.Run(0.2f);
    EXPECT_FALSE(turret._pIsAlive());
    // A dead turret is not found any more; a second later its object is switched off too.
    EXPECT_FALSE(ActorDataTurret::GetNearestTurretToPos({}));
    sea.Run(1);
    EXPECT_FALSE(turret.Object().IsActive()) << "it is back in its pool";
}

TEST_F(AbilitiesTest, ATurretWhoseShipHasGoneDownFiresNoBlanks) {
    ActorLogicBoat& ship = Anchor({});
    Anchor({0, 0, -14});
    ship._pActorVisBoat()->SpawnTurret(true);
    ship._pIsInUse(false);  // it lies in its pool
    ship.Object().SetActive(false);
    // Looks after every step of 0.02 seconds, 4 seconds in all, so that even a short-lived ball
    // would be seen. The enemy lies where the turret of the test before hits it.
    for (int i = 0; i < 200; ++i) {
        sea.Run(0.02f);
        ASSERT_TRUE(SceneObject::FindAll<NetworkCannonBallSeeker>().empty());
    }
}

TEST_F(AbilitiesTest, WhoDivesFiresNoVolley) {
    // Attacks are needed here, as the test is about volleys that stop.
    GameData::_pInstance()->_noAttack = false;
    ActorLogicBoat& ship = Anchor({});
    ship.RegisterPowerUp(ePowerUp::RAMPAGE, true);
    sea.Run(0.5f);
    // Makes sure that there are volleys at all, or the zero at the end would prove nothing.
    EXPECT_GT(TestSea::BallsInTheAir(), 0);
    ASSERT_TRUE(static_cast<AbilityActive&>(*ship.GetAbilityTypeInstance(eAbility::DIVE_DIVE_DIVE)).Activate());
    // Leaves the balls that were already flying when the dive began time to come down.
    sea.Run(2);
    EXPECT_EQ(TestSea::BallsInTheAir(), 0);
}

TEST_F(AbilitiesTest, ATurretShowsThePlayerWhoseItIs) {
    ActorLogicBoat &own = sea.LaunchPlayer({}, 0, "Ship01_Huntmaster"), &enemy = Anchor({0, 0, 14});
    // Spawns a turret for the ship, reads the colour of its outline, and kills it so that it
    // returns to the pool.
    const auto lineOf = [&](ActorLogicBoat& ship) {
        ship._pActorVisBoat()->SpawnTurret(true);  // from its first picture on
        ActorLogicTurret& turret = *ActorDataTurret::GetNearestTurretToPos(ship._pPosition())->_actorLogicTurret;
        EXPECT_EQ(turret._pActorBoatOwner(), &ship);
        const Colour line = turret.Object().GetBelow<Outline>()->GetColour();
        turret.OnDeath(true, 0, -1);
        sea.Run(1);  // the next one is the same, out of the pool
        return line;
    };
    EXPECT_EQ(lineOf(own), Colour());
    const Colour hostile = lineOf(enemy);
    // Red by a wide margin: more than twice the green and twice the blue.
    EXPECT_GT(hostile.r, 2 * std::max(hostile.g, hostile.b));
    // The same pooled turret was the enemy's just before, so its colour must be set anew each time
    // it is used.
    EXPECT_EQ(lineOf(own), Colour());
}

TEST_F(AbilitiesTest, AShotHurtsOnlyShipsThatThisMachineSimulates) {
    ActorLogicBoat &ship = Anchor({}), &other = Anchor({0, 0, 12});
    other.OnActorHungUpInPool();  // it is another machine's now
    ASSERT_FALSE(other._pIsLocalActor());
    // Both a cannon shot and the other request are aimed at the foreign ship. The shots do fly, as
    // the look after one second shows, but neither damage nor burning may come of them here.
    ship._pActorVisBoat()->OnAbilityCannonShotRequest(other._pIdActor(), eAbility::BURN_EM);
    ship._pActorVisBoat()->OnMetorCallRequest(other._pIdActor());
    sea.Run(1);
    EXPECT_FALSE(SceneObject::FindAll<NetworkCannonBallSeeker>().empty());
    sea.Run(4);
    EXPECT_TRUE(SceneObject::FindAll<NetworkCannonBallSeeker>().empty());
    EXPECT_EQ(Lost(other), 0);
    EXPECT_FALSE(other._pActorDataBoat()->CheckFlagBoat(eBoatFlags::BURNING_DOT));
}

TEST_F(AbilitiesTest, PowerUpsFlyOneAfterTheOtherUnlessTheWinnerSinks) {
    // Counts the power-ups that are on their way at this moment.
    const auto flying = [] { return SceneObject::FindAll<MarkerBoatPowerUp>().size(); };
    ActorLogicBoat& winner = Anchor({});
    const auto level = [&](ePowerUp type) { return winner._pPowerUps()->Level(type); };
    // One place for each kind, holding the levels to be gained. HEALTH gains nothing by this list,
    // yet rises by one when the chain arrives, between 1.4 and 1.7 seconds.
    const char* const levels = "1|0|2|0|0|0|0|0|0|3";  // speed, damage, cool-down
    winner._pActorVisBoat()->OnPowerUpConkerGain({0, 0, 20}, levels);
    sea.Run(1.4f);
    EXPECT_EQ(level(ePowerUp::HEALTH), 0) << "the chain is not there yet";
    sea.Run(0.3f);
    EXPECT_EQ(level(ePowerUp::HEALTH), 1);
    EXPECT_EQ(flying(), 1u);
    // At 2.45 seconds the second has set out before the first has landed; at 3.2 the first has
    // given its speed, and the second is still on its way.
    sea.Run(0.75f);
    EXPECT_EQ(flying(), 2u);
    EXPECT_EQ(level(ePowerUp::SPEED), 0);
    sea.Run(0.75f);
    EXPECT_EQ(level(ePowerUp::SPEED), 1);
    EXPECT_EQ(level(ePowerUp::DAMAGE), 0);
    // At 5.2 seconds everything has landed, with as many levels as the list says.
    sea.Run(2);
    EXPECT_EQ(level(ePowerUp::DAMAGE), 2);
    EXPECT_EQ(level(ePowerUp::COOLDOWN), 3);
    EXPECT_EQ(flying(), 0u);

    winner._pActorVisBoat()->OnPowerUpConkerGain({0, 0, 20}, levels);
    // Waits until two are in the air again, so that there is something to lose when the winner
    // sinks.
    sea.Run(2.5f);
    EXPECT_EQ(flying(), 2u);
    winner.TakeDamage(1000, {}, Vec3::Up(), -1, false, 0);
    sea.Run(0.1f);
    EXPECT_EQ(flying(), 0u);
}

}  // namespace
