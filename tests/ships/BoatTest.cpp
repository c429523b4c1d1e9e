// Ships at work: how they sail, what stops them, what hurts them.
#include <gtest/gtest.h>

#include "Messages.h"
#include "TestSea.h"
#include "actors/eDamageType.h"
#include "net/NetworkConnectionManager.h"
#include "net/UserData.h"
#include "progression/GameData.h"
#include "ships/ActorMessagesBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/abilities/AbilityInGame.h"
#include "ships/pickups/ControllerPowerUps.h"
#include "ships/pickups/PickupBoat.h"
#include "ships/shots/Cannon.h"
#include "weather/ControllerBattleArea.h"

namespace {

using DamageTypes = eDamageTypeProject;

// A pickup whose kind the test can choose and whose Return() only sets a flag, so a test can tell
// a chest that was sold or thrown overboard from one still in the hold.
class TrialChest : public PickupBase {
    DESCRIBED(TrialChest)
public:
    TrialChest() { _type = ePickupType::CHEST_SEA; }
    // Overwrites the kind the constructor set, so it has to be called before the pickup is banked.
    void Be(ePickupType type) { _type = type; }
    bool _pIsLandBased() const override { return false; }
    void Return() override { returned = true; }

    bool returned = false;
};
DESCRIBE(TrialChest, PickupBase)

struct BoatTest : testing::Test {
    // A bot's ship that sails straight ahead, wherever that is.
    ActorLogicBoat& LaunchAhead(Vec3 position, float yaw = 0) {
        ActorLogicBoat& ship = sea.Launch(position, yaw);
        const Vec3 ahead = ship._pForward();
        Steer(ship, {ahead.x, ahead.z});
        return ship;
    }
    static void Steer(ActorLogicBoat& ship, Vec2 course) { ship._pController(std::make_unique<TestHelm>(course)); }
    // The default attacker, -1, belongs to no ship, so power-ups that strike back find nobody
    // unless the test passes an id.
    static void Hit(ActorLogicBoat& ship, float amount, DamageTypes type = DamageTypes::CANNON_BALL, int by = -1) {
        ship.TakeDamage(amount, ship._pTargetPos(), Vec3::Up(), by, false, int(type));
    }
    static bool Has(const ActorLogicBoat& ship, eBoatFlags flag) { return ship._pActorDataBoat()->CheckFlagBoat(flag); }
    // Registers one level per turn of the loop. Zero or fewer levels register nothing, which lets
    // the gun test pass a difference of 0.
    static void PowerUp(ActorLogicBoat& ship, ePowerUp type, int levels = 1) {
        for (int i = 0; i < levels; ++i) ship.RegisterPowerUp(type, true);
    }

    // gtest builds the fixture anew for each test, so ships, power-ups and areas are set up from
    // scratch every time.
    TestSea sea;
};

// ---- sailing ----

TEST_F(BoatTest, TheSpeedComesCloserToWhatIsWantedAndNeverPasses) {
    ActorLogicBoat& ship = LaunchAhead({});
    sea.Run(1);
    EXPECT_NEAR(ship._pSpeed(), 10 * (1 - std::exp(-1.f)), 0.1f);  // an e-th of the gap is left
    sea.Run(9);
    // After ten seconds the gap is 10 * e^-10, about 0.0005, so the tight tolerance still holds.
    EXPECT_NEAR(ship._pSpeed(), 10, 0.01f);
    // The ship started at the origin and sailed straight along z, so its z is also the length of
    // its way.
    EXPECT_NEAR(ship._pActorDataBoat()->_pDistanceTraveled(), ship._pPosition().z, 0.1f);

    Steer(ship, {});
    sea.Run(1);
    // An empty course wants speed 0, and the same law applies on the way down: about 3.7 is left
    // after one second.
    EXPECT_NEAR(ship._pSpeed(), 10 * std::exp(-1.f), 0.1f);
}

TEST_F(BoatTest, ItTurnsTheShortWayAndLeansOver) {
    // Multiplying x by side mirrors the second pass onto the first, so one set of checks covers
    // both turns. The ships start 80 apart and turn away from each other, so they never meet.
    for (const float side : {1.f, -1.f}) {
        ActorLogicBoat& ship = LaunchAhead({40 * side, 0, -20});
        sea.Run(6);
        Steer(ship, {side, 0});
        // Short enough to catch the ship in the middle of its turn, with the bow already moving to
        // the wanted side and the mast leaning to the other.
        sea.Run(0.3f);
        EXPECT_GT(ship._pForward().x * side, 0.02f);
        EXPECT_GT(ship._pUp().x * -side, 0.02f) << "outward";
        sea.Run(5);
        // Once the turn is done the lean has to be gone as well, or the ship would sail on tilted.
        EXPECT_NEAR(ship._pForward().x * side, 1, 0.01f);
        EXPECT_NEAR(ship._pUp().y, 1, 0.001f);
    }
}

TEST_F(BoatTest, AShipThatStandsStillDoesNotTurn) {
    ActorLogicBoat& ship = sea.Launch({});
    // The lock keeps the speed at 0, and turning depends on speed, so a course a quarter turn away
    // leaves the yaw untouched.
    sea.Rules().LockBoats(true);
    Steer(ship, {1, 0});
    sea.Run(2);
    EXPECT_EQ(ship._pSpeed(), 0);
    EXPECT_EQ(ship.transform().Yaw(), 0);
}

// Before the wind the record's highest factor counts, against it the lowest.
TEST_F(BoatTest, TheWindPushesAndHolds) {
    // Yaw divided by 3 also sets the ships apart, at x = 0, 30 and 60. Abeam, the factor lies
    // halfway between the highest and the lowest: (1 + 0.5) / 2 = 0.75.
    for (const auto& [yaw, factor] : {std::pair{0.f, 1.f}, {90.f, 0.75f}, {180.f, 0.5f}}) {
        ActorLogicBoat& ship = LaunchAhead({yaw / 3, 0, 0}, yaw);
        // Only the record is exchanged after the launch. The top speed stays at the plain 10, not
        // the 11 of a ship launched as "Fine", so the factor is measured alone.
        ship._pShipData(GameData::_pInstance()->GetShipDataByInternalId("Fine"));
        sea.Run(4);
        // After four seconds 98% of the final speed is reached: about 9.8, 7.4 and 4.9 for the
        // three headings.
        EXPECT_NEAR(ship._pSpeed(), 10 * factor * (1 - std::exp(-4.f)), 0.05f) << yaw;
    }
}

TEST_F(BoatTest, TheLoadoutMakesAShipFasterStrongerAndTougher) {
    const ActorDataBoat& plain = *sea.Launch({})._pActorDataBoat();
    const ActorDataBoat& fine = *sea.Launch({30, 0, 0}, 0, "Fine")._pActorDataBoat();
    EXPECT_FLOAT_EQ(plain._pSpeedMax(), 10);
    EXPECT_FLOAT_EQ(fine._pSpeedMax(), 11);
    EXPECT_FLOAT_EQ(fine._pAngVelDeg(), 1.1f);
    EXPECT_FLOAT_EQ(fine._pHealthMax(), 125);
    EXPECT_FLOAT_EQ(fine._pDamagePerProjectile(), 12);
    // The ship starts with its raised maximum already filled, not with the 100 of a plain one.
    EXPECT_FLOAT_EQ(fine.Object().Get<ActorLogicBoat>()->_pHealth(), 125);
}

TEST_F(BoatTest, AShipWithoutALoadoutIsWeakButSinks) {
    // An unknown loadout name must still give a ship that can be hit. With health 1 and no damage
    // of its own, the first real hit sinks it.
    ActorLogicBoat& ship = sea.Launch({}, 0, "NoSuchShip");
    EXPECT_EQ(ship._pHealth(), 1);
    EXPECT_EQ(ship._pActorDataBoat()->_pDamagePerProjectile(), 0);
    Hit(ship, 10);
    EXPECT_TRUE(ship._pIsDead());
}

// ---- what holds a ship, and what it is safe from ----

TEST_F(BoatTest, StatesLockHideAndProtect) {
    // The four answers are independent of each other. A diving ship can move but neither be hit
    // nor fire, a sleeping one is held fast yet can be hit, and a burning one is hindered in
    // nothing.
    struct {
        eBoatFlags flag;
        bool locked, targetable, immune, mayFire;
    } static const cases[] = {{eBoatFlags::DOCKED_WITH_ISLAND, true, false, true, false},
                              {eBoatFlags::DIVING, false, false, true, false},
                              {eBoatFlags::ASLEEP, true, true, false, false},
                              {eBoatFlags::ROCKING_OUT, true, true, false, false},
                              {eBoatFlags::BURNING_DOT, false, true, false, true}};
    ActorLogicBoat& ship = sea.Launch({});
    for (const auto& expected : cases) {
        // Assigns the whole set of flags, so the state of the case before is gone. SetFlagBoat
        // would leave it standing beside the new one.
        ship._pActorDataBoat()->_pFlagsBoat(int(expected.flag));
        EXPECT_EQ(ship._pIsLockedInPlace(), expected.locked) << int(expected.flag);
        EXPECT_EQ(ship._pIsTargetable(), expected.targetable) << int(expected.flag);
        EXPECT_EQ(ship._pIsImmuneToDamage(), expected.immune) << int(expected.flag);
        EXPECT_EQ(ship._pIsAllowedToFireCannons(), expected.mayFire) << int(expected.flag);
    }
}

TEST_F(BoatTest, AThrownShipObeysNobodyUntilItArrives) {
    ActorLogicBoat& ship = LaunchAhead({});
    // Gives the ship way along z first, so that a throw along x can be told from its own sailing.
    sea.Run(3);
    const Vec3 start = ship._pPosition();
    ship._pKnockbackPos(start + Vec3{15, 1.5f, 0});  // a point as high as what others aim at
    sea.Run(0.8f);
    // After 0.8 seconds it has covered 12 of the 15 units, and z has not changed although the helm
    // still says ahead.
    EXPECT_NEAR(ship._pPosition().x, start.x + 12, 0.5f);
    EXPECT_NEAR(ship._pPosition().z, start.z, 0.01f);
    sea.Run(1);
    EXPECT_NEAR(ship._pPosition().x, start.x + 15, 0.2f);
    // The throw ends within the second run, and the rest of that time is enough to sail more than
    // 3 units on the old course.
    EXPECT_GT(ship._pPosition().z, start.z + 3);

    // A zero vector stands for no throw, so this clears the target before the ship is moored.
    ship._pKnockbackPos({});
    ship._pActorDataBoat()->SetFlagBoat(eBoatFlags::DOCKED_WITH_ISLAND, true);
    // Lets the ship come to rest first, so that the 0.1 below measures the throw and not leftover
    // way.
    sea.Run(5);
    const Vec3 dock = ship._pPosition();
    ship._pKnockbackPos(dock + Vec3{15, 0, 0});
    sea.Run(1);
    EXPECT_LT(Distance(ship._pPosition(), dock), 0.1f) << "it is moored";
}

TEST_F(BoatTest, ShipsOfOthersStayWhereTheyAreTold) {
    ActorLogicBoat& ship = LaunchAhead({});
    ship.OnActorHungUpInPool();  // nobody here sails it any more
    // The helm still asks for full speed. A ship sailed from here would be 10 * e^-1, about 3.7
    // units, ahead after this second.
    sea.Run(1);
    EXPECT_FALSE(ship._pIsLocalActor());
    EXPECT_EQ(ship._pPosition(), Vec3());
}

// ---- hits ----

TEST_F(BoatTest, SomeHitsLastInsteadOfCostingHealth) {
    struct {
        DamageTypes type;
        eBoatFlags state;
    } static const cases[] = {{DamageTypes::DISCO, eBoatFlags::ROCKING_OUT},
                              {DamageTypes::MEDICINE, eBoatFlags::TAKEN_MEDICINE},
                              {DamageTypes::BURNEM, eBoatFlags::BURNING_DOT}};
    ActorLogicBoat& ship = sea.Launch({});
    for (const auto& [type, state] : cases) {
        // For these types the amount is a length of time in seconds, not health. An amount of 0
        // therefore starts no state.
        Hit(ship, 0, type);
        EXPECT_FALSE(Has(ship, state));
        Hit(ship, 1, type);
        EXPECT_TRUE(Has(ship, state));
        EXPECT_EQ(ship._pHealth(), 100);
        // Medicine halves the top speed from 10 to 5 while it lasts, and the other two leave it
        // alone.
        EXPECT_FLOAT_EQ(ship._pActorDataBoat()->_pSpeedMax(), type == DamageTypes::MEDICINE ? 5 : 10);
        sea.Run(0.9f);
        EXPECT_TRUE(Has(ship, state));
        // Together with the 0.9 seconds before, this passes the one second the hit asked for. The
        // ship also has to be free of the state before the next case begins.
        sea.Run(0.2f);
        EXPECT_FALSE(Has(ship, state));
    }
}

TEST_F(BoatTest, FireAndBananasHurtInSteps) {
    ActorLogicBoat& ship = sea.Launch({});
    ActorLogicBoat& burner = sea.Launch({50, 0, 0});
    std::vector<std::pair<float, int>> told;
    // Notes the amount and the attacker of each loss of health. The second argument isn't needed
    // here.
    ship._OnActorDamageThis.Add([&](float amount, int, int by) { told.emplace_back(amount, by); });
    Hit(ship, 2.5f, DamageTypes::BURNEM, burner._pIdActor());
    // Runs past the 2.5 seconds of burning, so a step too many would show up. Exactly one step of
    // 9 falls due, credited to whoever lit the fire.
    sea.Run(4);
    EXPECT_EQ(told, (std::vector<std::pair<float, int>>{{9, burner._pIdActor()}}));

    // Two monkeys are twice as bad; the nearer one gets the credit, and who dives smells nothing.
    ActorLogicBoat& far = sea.Launch({9, 0, 0});
    // At 8 units this one is closer than the other at 9, though it was launched later, so the
    // credit can't simply follow the order of launching.
    ActorLogicBoat& near = sea.Launch({0, 0, 8});
    int credit = -1;
    for (ActorLogicBoat* monkey : {&far, &near}) monkey->_pActorDataBoat()->SetFlagBoat(eBoatFlags::BANANAGEDDON, true);
    // The return value counts the enemies in range, and the argument receives the id of the
    // nearest.
    EXPECT_EQ(ship._pActorDataBoat()->AreWeInRangeOfABananageddon(credit), 2);
    EXPECT_EQ(credit, near._pIdActor());
    // A ship of the same allegiance does no harm, which leaves only the one at 9 units.
    near._pAllegiance(ship._pAllegiance());
    EXPECT_EQ(ship._pActorDataBoat()->AreWeInRangeOfABananageddon(credit), 1);
    ship._pActorDataBoat()->SetFlagBoat(eBoatFlags::DIVING, true);
    EXPECT_EQ(ship._pActorDataBoat()->AreWeInRangeOfABananageddon(credit), 0);

    ship._pActorDataBoat()->SetFlagBoat(eBoatFlags::DIVING, false);
    Hit(ship, 2.5f, DamageTypes::BURNEM, burner._pIdActor());
    sea.Run(2);  // bananas fly for a moment only
    EXPECT_EQ(told.back().second, burner._pIdActor());
}

TEST_F(BoatTest, PowerUpsAnswerAHit) {
    ActorLogicBoat& ship = sea.Launch({});
    ActorLogicBoat& attacker = sea.Launch({-20, 0, 0});
    PowerUp(ship, ePowerUp::ICE);
    PowerUp(ship, ePowerUp::SHIELD);
    PowerUp(attacker, ePowerUp::PUSHBACK);
    // One hit sets off all three power-ups. The shield takes the 10 damage, the ice still locks
    // the attacker, and the pushback aims 10 units along the line from attacker to target, from x
    // = -20 through 0 to x = 10.
    Hit(ship, 10, DamageTypes::CANNON_BALL, attacker._pIdActor());
    EXPECT_EQ(ship._pHealth(), 100) << "absorbed";
    EXPECT_TRUE(attacker._pIsLockedInPlace()) << "frozen";
    EXPECT_EQ(ship._pKnockbackPos(), (Vec3{10, 0, 0}));
    // No time has passed since the first hit, so the shield can't be ready again and the full 10
    // goes through.
    Hit(ship, 10, DamageTypes::CANNON_BALL, attacker._pIdActor());
    EXPECT_EQ(ship._pHealth(), 90) << "the shield cools";
    // The frost lasts three seconds: it still holds at 2.9 and has gone at 3.1.
    sea.Run(2.9f);
    EXPECT_TRUE(attacker._pIsLockedInPlace());
    sea.Run(0.2f);
    EXPECT_FALSE(attacker._pIsLockedInPlace());
    // Resetting drops the cooling time with the levels, so the shield registered next doesn't
    // inherit the wait of the old one.
    ship._pPowerUps()->InitReset();
    PowerUp(ship, ePowerUp::SHIELD);
    Hit(ship, 10);
    EXPECT_EQ(ship._pHealth(), 90) << "a new one holds at once";
}

// ---- guns ----

TEST_F(BoatTest, ThreeGunsOfEachSideWaitForAPowerUp) {
    ActorLogicBoat& ship = sea.Launch({});
    for (const int levels : {0, 1, 3}) {
        // Registers only what is missing. The level goes 0, 1, 3 by adding 0, then 1, then 2.
        PowerUp(ship, ePowerUp::RADIUS, levels - ship._pPowerUps()->Level(ePowerUp::RADIUS));
        ship.RequestFireCannons();
        sea.Run(0.3f);
        // Both sides fire two guns plus one for each level, which makes 4, 6 and 10 balls.
        EXPECT_EQ(sea.BallsInTheAir(), 2 * (2 + levels));
        // Time for the balls to come down and the guns to be ready, since the next count must
        // contain only the new salvo.
        sea.Run(3);
    }
    // This switch stops the salvo as well as the single shot, so no shot may be left waiting.
    GameData::_pInstance()->_noAttack = true;
    ship.RequestFireCannons();
    ship.FireRandomHeaveHoCannon(eBoatSides::PORT);
    sea.Run(0.3f);
    EXPECT_TRUE(ship._pCannonBallBirths().empty());
}

TEST_F(BoatTest, AShipWithoutGunsFiresNothing) {
    SceneObject& hulk = SceneObject::Create("hulk");
    // The object is inactive before the ship is added and gets neither guns nor loadout, so the
    // calls below meet a bare ship and must cope with empty sides.
    hulk.SetActive(false);
    ActorLogicBoat& ship = hulk.Add<ActorLogicBoat>();
    for (const eBoatSides side : {eBoatSides::PORT, eBoatSides::STARBOARD, eBoatSides::BOW})
        ship.FireRandomHeaveHoCannon(side);
    // True says that the request was accepted, not that a ball has left.
    EXPECT_TRUE(ship.RequestFireCannons());
}

TEST_F(BoatTest, GunsFireWhenTheOthersAreTold) {
    ActorLogicBoat& ship = sea.Launch({});
    sea.Run(0.02f);
    ship.RequestFireCannons();
    // Watches 13 frames of 0.02 seconds, a good quarter of a second. A ball has to leave the
    // waiting list in the frame it takes to the air, or the sum would rise above the four of one
    // salvo.
    for (int frame = 0; frame < 13; ++frame) {
        sea.Run(0.02f);
        EXPECT_LE(sea.BallsInTheAir() + int(ship._pCannonBallBirths().size()), 4) << "what waits has not left yet";
    }
    EXPECT_EQ(sea.BallsInTheAir(), 4);
    EXPECT_TRUE(ship._pCannonBallBirths().empty());
}

// A game without a line to others sends no messages with which shots could leave.
TEST_F(BoatTest, GunsOfAShipThatNobodyElseSeesFireAtOnce) {
    ActorLogicBoat& ship = sea.Launch({});
    Destroy(NetworkConnectionManager::_pInstance()->Object());
    // A frame for the removal to take effect before the ship asks to fire.
    sea.Run(0.02f);
    ship.RequestFireCannons();
    // Less than half the time the test above allows, because here the shots have no message to
    // wait for.
    sea.Run(0.12f);
    EXPECT_EQ(sea.BallsInTheAir(), 4);
    EXPECT_TRUE(ship._pCannonBallBirths().empty());
}

// ---- boosts ----

TEST_F(BoatTest, EachSwiftKeelAddsAThousandth) {
    ActorLogicBoat& ship = sea.Launch({});
    // Each level adds 0.01 to the basic 10. Compounding would give 10.03003 at the third, which is
    // more than EXPECT_FLOAT_EQ lets pass.
    for (const float speed : {10.01f, 10.02f, 10.03f}) {
        PowerUp(ship, ePowerUp::SPEED);
        EXPECT_FLOAT_EQ(ship._pActorDataBoat()->_pSpeedMax(), speed);
    }
}

TEST_F(BoatTest, BoostsStartTheAbilitiesThatEveryShipHas) {
    ActorLogicBoat& ship = sea.Launch({});
    EXPECT_FALSE(ship.HasAbilityTypeActive(eAbility::HEAVE_HO));
    // The boost starts the ability within the call and raises the top speed by half, from 10 to
    // 15. The flag is looked at only after two more frames.
    ship.PickedUpBoost(eBoostType::SPEED);
    EXPECT_TRUE(ship.HasAbilityTypeActive(eAbility::HEAVE_HO));
    EXPECT_FLOAT_EQ(ship._pActorDataBoat()->_pSpeedMax(), 15);
    sea.Run(0.04f);
    EXPECT_TRUE(Has(ship, eBoatFlags::SPEED_BOOST));
    ship.PickedUpBoost(eBoostType(7));
    // Death has to end the running ability at once, since no frame passes before the check.
    Hit(ship, 1000);
    EXPECT_FALSE(ship.HasAbilityTypeActive(eAbility::HEAVE_HO)) << "dead";
}

// ---- chests ----

TEST_F(BoatTest, ChestsAreSoldOneByOneAndTheRestGoesOverboard) {
    ActorLogicBoat& ship = sea.Launch({});
    std::vector<int> told;
    ship._pActorVisBoat()->_OnBoatChestNumberChange.Add([&](int count) { told.push_back(count); });
    std::vector<Ref<TrialChest>> chests;
    for (int i = 0; i < 4; ++i) {
        chests.emplace_back(SceneObject::Create("chest").Add<TrialChest>());
        ship.BankChest(*chests.back());
    }
    TrialChest& coin = SceneObject::Create("coin").Add<TrialChest>();
    // A coin goes through the same call as a chest but isn't counted, so the number stays at 4 and
    // the listener hears nothing.
    coin.Be(ePickupType::CURRENCY_SOFT_GOLD_SEA);
    ship.BankChest(coin);
    EXPECT_EQ(ship._pNumChests(), 4);

    // The last chest vanishes while still aboard. Chests leave from the end of the list, so the
    // first sale only strikes off the missing one (4 to 3) and the second returns chests[2] (3 to
    // 2).
    Destroy(chests.back()->Object());
    sea.Run(0.04f);
    for (int i = 0; i < 2; ++i) ship.CashInChest();
    EXPECT_EQ(told, (std::vector<int>{1, 2, 3, 4, 3, 2})) << "one that is gone is not sold for ever";
    EXPECT_TRUE(chests[2]->returned);
    EXPECT_FALSE(chests[1]->returned);
    // Sinking empties the hold: the chests not yet sold are returned too and the count falls to 0.
    Hit(ship, 1000);
    sea.Run(0.04f);
    EXPECT_EQ(ship._pNumChests(), 0);
    EXPECT_TRUE(chests[1]->returned);
}

// ---- the edge of the sea ----

TEST_F(BoatTest, TheBoundaryHoldsOrHurts) {
    SceneObject::Create("area").Add<ControllerBattleArea>().SetUp(60, 20, 30, 0.2f);
    ActorLogicBoat& ship = LaunchAhead({0, 0, 55});
    // Throws the ship 30 units past the edge at 60. While the boundary holds, it ends up on the
    // circle itself.
    ship._pKnockbackPos({0, 0, 90});
    sea.Run(2);
    EXPECT_NEAR(ship._pPosition().Length(), 60, 0.01f);
    Steer(ship, {1, 0});
    sea.Run(4);
    EXPECT_GT(ship._pForward().x, 0.9f) << "thrown beyond the edge, it can still steer";

    // From here on the boundary lets ships pass and costs them health instead.
    sea.Rules().Data()._pIsBoundaryPain = true;
    ship.Teleport({0, 0, 100}, Vec3::Forward());
    // The first two seconds outside are free. At 1.9 the ship is marked but unhurt, and at 4.0 it
    // has paid for two seconds.
    sea.Run(1.9f);
    EXPECT_TRUE(Has(ship, eBoatFlags::OUT_OF_BOUNDS));
    EXPECT_EQ(ship._pHealth(), 100);
    sea.Run(2.1f);
    EXPECT_NEAR(ship._pHealth(), 100 - 2 * GameData::_pInstance()->_damagePerSecondOutOfBounds, 0.5f);
    PowerUp(ship, ePowerUp::ICE);
    sea.Run(0.04f);
    EXPECT_TRUE(ship._pIsLockedInPlace()) << "ice freezes whoever hurts the ship, and out here that is the ship itself";
    PowerUp(ship, ePowerUp::PUSHBACK);
    sea.Run(0.04f);
    EXPECT_EQ(ship._pKnockbackPos(), Vec3()) << "it does not push itself, and others still can";
    // Even a boundary that only hurts has an outer limit: from 300 the ship is brought back to 170
    // from the middle.
    ship.Teleport({0, 0, 300}, Vec3::Forward());
    sea.Run(0.04f);
    EXPECT_NEAR(ship._pPosition().Length(), 170, 0.01f);

    // The end of the match must not bring back the holding edge, which would move the ship from
    // 170 to 60 in one frame.
    ControllerNetworkGame::_pInstance()->MessageReceive_GameManagerHost_EndMatch(1);
    sea.Run(0.04f);
    EXPECT_GT(ship._pPosition().Length(), 165) << "whoever has won out there doesn't leap back";
}

TEST_F(BoatTest, WhoComesLateTakesNoStepOfTheStormTwice) {
    auto& area = SceneObject::Create("area").Add<ControllerBattleArea>();
    // Sets the area up afresh, takes some steps in advance as a latecomer does, and then plays the
    // whole time from the start: 945 times 0.1 makes 94.5 seconds. The three results together
    // describe the state of the storm.
    const auto after94Seconds = [&](int stepsAtOnce) {
        area.SetUp(60, 20, 30, 0.2f);
        area.SetCurrentStep(stepsAtOnce);
        for (int i = 0; i < 945; ++i) area.UpdateSize(0.1f);
        return std::tuple(area._pStepsShrunken(), area._pSizeCurrent(), area._pTimeTillNextShrinkPrint());
    };
    const auto seen = after94Seconds(0);
    EXPECT_EQ(std::get<0>(seen), 4);
    // Two or three steps taken in advance are among the four that fall due anyway, so they must be
    // left out when their time comes.
    EXPECT_EQ(after94Seconds(2), seen);
    EXPECT_EQ(after94Seconds(3), seen);
}

// ---- contacts ----

TEST_F(BoatTest, AShipGetsRoundAnIsland) {
    sea.RaiseIsland({0, 0, 30});
    // Half a unit off the line through the island's middle, so one way round is shorter than the
    // other.
    ActorLogicBoat& ship = LaunchAhead({0.5f, 0, 0});
    float closest = 100;
    // Goes frame by frame so the closest moment isn't missed, for at most 12 seconds. Straight
    // ahead, 45 units take about 5.5 seconds, which leaves ample time for the way round.
    for (int i = 0; i < 12 * 50 && ship._pPosition().z < 45; ++i) {
        sea.Run(0.02f);
        closest = std::min(closest, Distance(ship._pPosition(), Vec3{0, 0, 30}));
    }
    EXPECT_GT(ship._pPosition().z, 45);
    EXPECT_GT(closest, 4);
}

TEST_F(BoatTest, ShipsPushEachOtherApart) {
    // Both sail the same course at the same speed from 2 units apart, so only their pushing can
    // widen the gap.
    ActorLogicBoat &left = LaunchAhead({-1, 0, 0}), &right = LaunchAhead({1, 0, 0});
    sea.Run(3);
    EXPECT_GT(Distance(left._pPosition(), right._pPosition()), 4);
}

TEST_F(BoatTest, ShipsThatPressAgainstEachOtherNeitherTrembleNorRunAground) {
    const Vec3 island{0, 0, 30};
    sea.RaiseIsland(island);
    ActorLogicBoat &left = LaunchAhead({-1.5f, 0, 0}), &right = LaunchAhead({3.5f, 0, 0});
    // Slants the courses towards each other, which keeps the hulls pressed together all the way to
    // the island. Normalising keeps the course at length 1.
    Steer(left, Vec2{0.2f, 1}.Normalised());
    Steer(right, Vec2{-0.2f, 1}.Normalised());
    float was = left._pPosition().x, stepWas = 0, jerk = 0, closest = 100;
    for (int i = 0; i < 8 * 50; ++i) {
        sea.Run(0.02f);
        // std::exchange hands back the old x while storing the new one, so step is the sideways
        // way of one frame and change is its difference from the frame before. Trembling from +0.1
        // to -0.1 would give 0.2, far above the limit of 0.05.
        const float step = left._pPosition().x - std::exchange(was, left._pPosition().x);
        const float change = std::abs(step - std::exchange(stepWas, step));
        // Counts only well before the island at z = 30, because swerving round it also changes the
        // sideways step.
        if (left._pPosition().z < 15) jerk = std::max(jerk, change);
        for (const ActorLogicBoat* ship : {&left, &right})
            closest = std::min(closest, Distance(ship->_pPosition(), island));
    }
    EXPECT_LT(jerk, 0.05f);
    EXPECT_GT(closest, 5);
}

// ---- death and return ----

TEST_F(BoatTest, ASunkShipComesBackWhole) {
    ActorLogicBoat& ship = sea.Launch({0, 0, 10});
    ship._pSpawnPointIndexAssigned(0);
    ship.SetRespawnTime(1);
    ship.TurnToZombie();
    ship.PickedUpBoost(eBoostType::SPEED);
    // As fire, this means 1000 seconds of burning and costs no health yet, so the next hit does
    // the sinking. The fire would outlast the return if death didn't put it out.
    Hit(ship, 1000, DamageTypes::BURNEM);
    Hit(ship, 1000);
    sea.Run(0.1f);
    EXPECT_TRUE(ship._pIsDead());
    EXPECT_FALSE(Has(ship, eBoatFlags::BURNING_DOT));
    // The ship is still dead 1.9 seconds after the hit and back at 2.2, later than the one second
    // set above.
    sea.Run(1.8f);
    EXPECT_TRUE(ship._pIsDead());
    sea.Run(0.3f);
    EXPECT_TRUE(ship._pIsAlive());
    EXPECT_EQ(ship._pHealth(), 100);
    // The assigned spawn point lies at x = 30, far from where it sank, so a ship revived on the
    // spot would fail here.
    EXPECT_NEAR(ship._pPosition().x, 30, 0.1f);
    EXPECT_NEAR(ship._pForward().x, -1, 0.01f) << "towards the middle";
    // Unlike the fire, this state survives death.
    EXPECT_TRUE(Has(ship, eBoatFlags::IS_ZOMBIE));
    const auto& boost = static_cast<AbilityActive&>(*ship.GetAbilityTypeInstance(eAbility::HEAVE_HO));
    EXPECT_TRUE(boost._pCanActivate()) << "its tricks are ready again";
}

// ---- searches ----

TEST_F(BoatTest, ShipsAreFoundByTheirPlace) {
    ActorLogicBoat &here = sea.Launch({}), &near = sea.Launch({6, 0, 8}), &far = sea.Launch({0, 0, 20});
    // From a height of 40 the ship at (6, 0, 8) is found only because true leaves height out: the
    // flat distance is exactly 10, and the limit itself still counts. With false it is over 40
    // away.
    const auto found = ActorDataBoat::GetAllBoatsWithinRange({0, 40, 0}, 10, true, {here._pIdActor()});
    ASSERT_EQ(found.size(), 1u);
    EXPECT_EQ(found[0]._actorLogicBoat.Get(), &near);
    EXPECT_FLOAT_EQ(found[0]._dist, 10);
    EXPECT_NEAR(found[0]._dirFromPosToThis.x, 0.6f, 1e-4f);
    EXPECT_TRUE(ActorDataBoat::GetAllBoatsWithinRange({0, 40, 0}, 10, false).empty());

    // A diving ship is passed over, so the one at 20 wins although this one is nearer.
    near._pActorDataBoat()->SetFlagBoat(eBoatFlags::DIVING, true);
    EXPECT_EQ(ActorDataBoat::GetNearestBoatToPos({}, {here._pIdActor()})->_actorLogicBoat.Get(), &far);
    EXPECT_EQ(ActorDataBoat::FindActorLogicBoat(far._pIdActor()), &far);
    EXPECT_EQ(ActorDataBoat::FindActorLogicBoat(-1), nullptr);
}

}  // namespace
