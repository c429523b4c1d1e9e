// Computers' captains, and what a player's ship does by itself.
#include <gtest/gtest.h>

#include "engine/data/DataBlueprint.h"
#include "islands/ControllerIslandShop.h"
#include "progression/GameData.h"
#include "runtime/core/Time.h"
#include "ships/ActorVisualBoat.h"
#include "ships/TestSea.h"
#include "ships/abilities/AbilityInGame.h"
#include "ships/captains/BehaveBoatAttackAllFire.h"
#include "ships/captains/BehaveBoatMoveGoToDestination.h"
#include "ships/captains/BehaveBoatMoveToShop.h"
#include "ships/captains/BrainBoat.h"
#include "ships/captains/KnowledgeSystemBoat.h"
#include "weather/ControllerBattleArea.h"

namespace {

using Behaviours = eBehaviourProject;

// A sea with real ships. Launch() leaves a ship to its captain, while LaunchAdrift() passes it
// through HoldStill(), for tests that need it to stay where it is.
struct CaptainTest : testing::Test {
    ActorLogicBoat& Launch(Vec3 position, float yaw = 0) { return sea.Launch(position, yaw); }
    ActorLogicBoat& LaunchAdrift(Vec3 position, float yaw = 0) { return sea.HoldStill(Launch(position, yaw)); }
    // The top of the ship's stack of moves, or 0 when it has none.
    static int MoveOf(const ActorLogicBoat& ship) {
        return ship._pBrainBoat()->GetCurrentBehaviourIdFromType(eBType::MOVE);
    }

    TestSea sea{"NONE", TestSea::Ships::REAL};
};

TEST_F(CaptainTest, SailsRoundAnIslandToWhatItWants) {
    SceneObject& island = sea.RaiseIsland({0, 0, 0});
    // Start and goal lie on opposite sides of the island, and 0.3 m beside its middle a straight
    // course would still run onto the rock.
    ActorLogicBoat& ship = Launch({0.3f, 0, -25});
    SceneObject& thing = SceneObject::Create("Thing");
    thing.transform().SetPosition({0, 0, 25});
    sea.Run(0.1f);
    auto* const move = ship._pBrainBoat()->PushBehaviour(Behaviours::BOAT_MOVE_GOTO_DEST, eBType::MOVE);
    static_cast<BehaveBoatMoveGoToDestination*>(move)->GoTo(thing.transform());
    float nearest = 100, time = 0;
    // The time runs on to 20 s if the ship never gets there, so the limit of 15 s also catches one
    // that is stuck.
    for (; time < 20 && ship._pPosition().z < 18; time += 0.1f) {
        sea.Run(0.1f);
        nearest = std::min(nearest, Distance(ship._pPosition(), island.transform().Position()));
    }
    EXPECT_LT(time, 15);
    EXPECT_GT(nearest, 5);  // the rock reaches 4 metres out
}

TEST_F(CaptainTest, ComesAboutForWhatLiesTooNearBesideIt) {
    ActorLogicBoat& ship = Launch({0, 0, 0});
    sea.Run(3);
    SceneObject& thing = SceneObject::Create("Thing");
    // Laid down only now, as the place depends on where 3 s of sailing have brought the ship and
    // on its heading.
    thing.transform().SetPosition(ship._pPosition() + ship._pRight() * 7);
    auto* const move = ship._pBrainBoat()->PushBehaviour(Behaviours::BOAT_MOVE_GOTO_DEST, eBType::MOVE);
    static_cast<BehaveBoatMoveGoToDestination*>(move)->GoTo(thing.transform());
    float time = 0;
    // Within 4 m counts as there. A ship that only circles round the thing stays farther off until
    // the 25 s are over and misses the limit.
    for (; time < 25 && Distance(ship._pPosition(), thing.transform().Position()) > 4; time += 0.1f) sea.Run(0.1f);
    EXPECT_LT(time, 12);
}

TEST_F(CaptainTest, TurnsBackAtTheBorderAndKeepsItsHandsOffWhileHeld) {
    // At nine tenths of the radius and with its bow outwards, so it would leave if it kept its
    // course.
    ActorLogicBoat& ship = Launch({0, 0, ControllerBattleArea::_pRadiusCurrent() * 0.9f});
    sea.Run(0.1f);
    EXPECT_EQ(MoveOf(ship), Behaviours::BOAT_MOVE_ENTER_ARENA);
    sea.Run(10);
    EXPECT_LT(ship._pPos2dNormalised().Length(), 0.85f);
    sea.Rules().LockBoats(true);
    sea.Run(0.1f);
    // While the boats are locked there is no move at all, not even the default.
    EXPECT_EQ(MoveOf(ship), 0);
    sea.Rules().LockBoats(false);
    sea.Run(0.1f);
    // It is well inside by now, so it goes back to roaming and not to entering the arena.
    EXPECT_EQ(MoveOf(ship), Behaviours::BOAT_MOVE_ROAM);
}

TEST_F(CaptainTest, SailsUpToAnEnemyAndHurtsIt) {
    ActorLogicBoat& ship = Launch({0, 0, -20});
    ActorLogicBoat& enemy = LaunchAdrift({10, 0, 20}, 90);
    sea.Run(3);
    EXPECT_EQ(MoveOf(ship), Behaviours::BOAT_MOVE_ENGAGE);
    float time = 0;
    // Ends with the first damage, however small; the enemy need not sink.
    for (; time < 40 && enemy._pHealth() == enemy._pHealthMax(); time += 0.1f) sea.Run(0.1f);
    EXPECT_LT(time, 30);
    enemy.OnDeath(false, 0, -1);
    sea.Run(0.1f);
    EXPECT_EQ(MoveOf(ship), Behaviours::BOAT_MOVE_ROAM);
    // Just the default is left; the move that engaged the enemy must not stay below it.
    EXPECT_EQ(ship._pBrainBoat()->GetBehaviourStackSizeOfType(eBType::MOVE), 1);
}

TEST_F(CaptainTest, SailsOnToTheShopAfterABreak) {
    ActorLogicBoat& ship = Launch({});
    auto& shop = SceneObject::Create("Shop").Add<ControllerIslandShop>();
    shop.transform().SetPosition({0, 0, 30});
    SceneObject& thing = SceneObject::Create("Thing");
    thing.transform().SetPosition({-20, 0, 0});
    sea.Run(0.1f);
    ship.PickupDummyChests(1);
    BrainBoat& brain = *ship._pBrainBoat();
    // The order matters: the shop is pushed first and then covered by the way to the thing, which
    // makes that the break.
    static_cast<BehaveBoatMoveToShop*>(brain.PushBehaviour(Behaviours::BOAT_MOVE_TO_SHOP, eBType::MOVE))->GoTo(shop);
    static_cast<BehaveBoatMoveGoToDestination*>(brain.PushBehaviour(Behaviours::BOAT_MOVE_GOTO_DEST, eBType::MOVE))
        ->GoTo(thing.transform());
    sea.Run(0.1f);
    // With its goal gone the upper move ends by itself and uncovers the one to the shop.
    Destroy(thing);  // somebody else has it
    sea.Run(0.1f);
    EXPECT_EQ(MoveOf(ship), Behaviours::BOAT_MOVE_TO_SHOP);
    // The shop's move has to set its destination again; otherwise the ship would sail on to where
    // the thing was.
    EXPECT_EQ(brain._pDestinationPos(), shop.transform().Position());
}

// As fast as it is, and always right astern, where no gun bears.
TEST_F(CaptainTest, TurnsItsGunsToWhoeverFollowsItsWake) {
    ActorLogicBoat &ship = Launch({0, 0, -30}), &hunter = LaunchAdrift({0, 0, -44});
    // VISION is what a target beside the ship gives; one astern is known by RADAR, as the cases in
    // the next test show.
    const auto isInSights = [&] {
        return ship._pBrain()->_pHasTarget() && ship._pBrain()->_pTargetInfo()._senseType == eSense::VISION;
    };
    float time = 0;
    for (; time < 30 && !isInSights(); time += 0.1f) {
        const Vec3 way = (ship._pPosition() - hunter._pPosition()).Normalised();
        // A new helm every tenth of a second points the hunter at where the ship is now, so it
        // follows each turn.
        hunter._pController(std::make_unique<TestHelm>(Vec2{way.x, way.z}));
        sea.Run(0.1f);
    }
    EXPECT_LT(time, 15);
}

// Where an enemy lies, whether it becomes the target, and whether the bow sees it.
TEST_F(CaptainTest, GunsFireToTheSidesAndTheBowSeesWhatIsNear) {
    struct Case {
        Vec3 place;
        bool isTarget, isSeenFromBow;
        eSense sense;
    };
    // The enemy begins 90 m away, and each case then moves it to its place.
    ActorLogicBoat &ship = LaunchAdrift({}), &enemy = LaunchAdrift({0, 0, 90});
    GameData::_pInstance()->_noAttack = true;  // they would sink each other
    // Ahead at 15 m the bow sees it, but it is no target; abeam at 15 m it is a target in sight.
    // Ahead at 23 m it is too far for the bow and becomes a target by radar, as it does at 15 m
    // astern.
    for (const auto& [place, isTarget, isSeenFromBow, sense] :
         {Case{{0, 0, 15}, false, true, eSense::VISION}, Case{{15, 0, 0}, true, false, eSense::VISION},
          Case{{0, 0, 23}, true, false, eSense::RADAR}, Case{{0, 0, -15}, true, false, eSense::RADAR}}) {
        enemy.Teleport(place, Quat());
        sea.Run(9);  // what was known before is forgotten
        EXPECT_EQ(ship._pBrain()->_pHasTarget(), isTarget) << ToText(place);
        EXPECT_EQ(ship._pBrainBoat()->_pKnowledgeBoat()->_pHasBowThreat(), isSeenFromBow) << ToText(place);
        // Without a target there is no sense to compare, so the one in the first case is not
        // looked at.
        if (isTarget) EXPECT_EQ(ship._pBrain()->_pTargetInfo()._senseType, sense) << ToText(place);
    }
    // The last case has left the enemy as a target 15 m astern; sharing a side in a team game has
    // to drop it within a tenth of a second.
    sea.Rules().Data()._pIsTeamGame = true;
    enemy._pAllegiance(ship._pAllegiance());
    sea.Run(0.1f);
    EXPECT_FALSE(ship._pBrain()->_pHasTarget()) << "it is a friend";
}

TEST_F(CaptainTest, APlayersGunsWaitForTheHandUnlessTheyNeedNone) {
    ActorLogicBoat& player = sea.LaunchPlayer({}, 0, "Ship00_DeadReconing");
    ActorLogicBoat& enemy = LaunchAdrift({12, 0, 0});
    // Manual fire holds back the player's guns, and _noAttack keeps the other ship quiet, so any
    // balls counted below are the player's.
    GameData::_pInstance()->_manualFire = true;
    GameData::_pInstance()->_autoSail = false;
    GameData::_pInstance()->_noAttack = true;  // the others don't
    sea.Run(4);
    // Four seconds with an enemy 12 m abeam and still no damage: the guns wait for the request.
    EXPECT_EQ(enemy._pHealth(), enemy._pHealthMax());
    EXPECT_EQ(MoveOf(player), Behaviours::BOAT_MOVE_ROAM) << "the default; nobody steers by it";
    player._pBrainBoat()->RequestManualFire();
    sea.Run(0.5f);
    EXPECT_GT(sea.BallsInTheAir(), 0);
    // Time for the balls of the first salvo to come down, so that those counted next were fired
    // without a request.
    sea.Run(4);
    GameData::_pInstance()->_manualFire = false;
    sea.Run(0.5f);
    EXPECT_GT(sea.BallsInTheAir(), 0);
}

TEST_F(CaptainTest, AHandFiresNothingOnceTheMatchIsOver) {
    ActorLogicBoat& player = sea.LaunchPlayer({}, 0, "Ship00_DeadReconing");
    GameData::_pInstance()->_manualFire = true;
    sea.Run(1);
    // Called directly, as if the host had told of the end, so the test need not play a match to
    // its end.
    ControllerNetworkGame::_pInstance()->MessageReceive_GameManagerHost_EndMatch(1);
    player._pBrainBoat()->RequestManualFire();
    sea.Run(0.5f);
    EXPECT_EQ(sea.BallsInTheAir(), 0);
}

TEST_F(CaptainTest, StealsLifeOnlyWhenItNeedsSome) {
    ActorLogicBoat& ship = LaunchAdrift({});
    // An ability that is cooling down counts too, since it may be over by the time the test looks.
    // A ship without LIFESTEAL gives false.
    const auto hasStolen = [&] {
        for (const auto& ability : ship._pAbilitiesActive())
            if (ability->_pType() == eAbility::LIFESTEAL) return ability->_pIsActive() || ability->_pIsCoolingDown();
        return false;
    };
    // Half its health is gone but nobody is near, so the need alone must not start it.
    ship._pHealth(ship._pHealthMax() * 0.5f);
    sea.Run(2);
    EXPECT_FALSE(hasStolen()) << "from nobody";
    LaunchAdrift({8, 0, 0});
    // Now the reverse: somebody is near but nothing is missing. _noAttack keeps the health full
    // for the 2 s in which the ships notice each other.
    ship._pHealth(ship._pHealthMax());
    GameData::_pInstance()->_noAttack = true;
    sea.Run(2);
    // Lifted before the check, so that the full health and not this setting must be what holds the
    // ability back.
    GameData::_pInstance()->_noAttack = false;
    sea.Run(0.1f);
    EXPECT_FALSE(hasStolen());
    // Need and enemy together; a tenth of a second is enough.
    ship._pHealth(ship._pHealthMax() * 0.5f);
    sea.Run(0.1f);
    EXPECT_TRUE(hasStolen());
}

}  // namespace
