// How one gets ashore, and what one brings back.
#include <gtest/gtest.h>

#include "TestShore.h"
#include "islands/CannonHopperSpawner.h"
#include "islands/Checkpoint.h"
#include "islands/ControllerIslandHop.h"
#include "islands/ControllerIslandShop.h"
#include "islands/LandingArea.h"
#include "islands/PickupHopper.h"
#include "islands/SpawnCanonController.h"
#include "islands/TriggerDockForHop.h"
#include "islands/TriggerKillFloor.h"
#include "net/pools/PoolHubLocal.h"
#include "runtime/core/Game.h"
#include "runtime/physics/BoxCollider.h"
#include "ships/ActorVisualBoat.h"
#include "ships/pickups/ControllerPickupsInArea.h"

namespace {

// A playground with one chest, 4 m along x from where the pirate starts. The controller has the id
// 7, by which messages about the chest name it.
struct TreasureTest : testing::Test, TestShore {
    using TestShore::Run;
    TreasureTest() {
        area = Make(R"({"components": [{"ControllerPickupsInArea": {"_idController": 7, "_transChestSpawn": "#chest"}}],
                        "children": [{"id": "chest", "name": "Chest", "position": [4, 1, 0]}]})")
                   .Get<ControllerPickupsInArea>();
        // The controller is set up before the chest is laid out; the second afterwards lets both
        // take effect before a test begins.
        area->SetUpForUse();
        area->ResetChestPickup();
        Run(1);
    }
    SceneObject& Make(const std::string& text) {
        // Each template gets a name of its own, so that a later one does not overwrite an earlier
        // one in the same test.
        const std::string name = "Trial" + ToText(++made);
        sea.assets.Write("templates/" + name + ".json", text);
        return *Clone(Resources::Load<SceneObject>(name));
    }
    // All that could be taken for a chest, wherever it is.
    static int Chests() {
        // Every test here expects one chest at most: a second one would mean that it was doubled
        // when it changed hands.
        int chests = 0;
        for (const PickupBase* pickup : SceneObject::FindAll<PickupBase>(true))
            chests += pickup->_pInPlay() && pickup->_pController();
        return chests;
    }
    bool IsAboard() const { return !hopper->Object().IsActive(); }
    // With true he brings along what he carries. With false he has failed, and the chest goes back
    // to its island.
    void BringAboard() { ship->_pActorVisBoat()->RecallIslandHopper(true); }

    int made = 0;
    Ref<ControllerPickupsInArea> area;
};

// ---- the chest ----

TEST_F(TreasureTest, AChestGoesFromIslandToPirateToShipToWaterAndBack) {
    EXPECT_TRUE(area->HasHopperCollectableChest());
    // One second along x is enough to reach the chest, which he takes by touching it.
    Steer({1, 0});
    Run(1);
    Steer({});
    EXPECT_TRUE(hopper->_pHasChest());
    EXPECT_FALSE(area->HasHopperCollectableChest());
    // A chest in the pirate's hands still counts as on the island, though no other pirate can
    // collect it; that ends when he is aboard.
    EXPECT_TRUE(area->_pHasChestOnIsland()) << "in his hands";
    EXPECT_EQ(area->_pActorIdCurrentChestOwnerHopper(), hopper->_pIdActor());
    EXPECT_EQ(Chests(), 1);

    BringAboard();
    EXPECT_EQ(ship->_pNumChests(), 1);
    EXPECT_FALSE(area->_pHasChestOnIsland());
    // Five more seconds in which nothing may change: the chest neither leaves the hold nor appears
    // on the island again.
    Run(5);
    EXPECT_EQ(ship->_pNumChests(), 1);
    EXPECT_EQ(Chests(), 1);

    // The ship's death puts the chest on the water, where it is free for others.
    ship->OnDeath(false, 0, -1);
    Run(1);
    EXPECT_EQ(ship->_pNumChests(), 0);
    EXPECT_TRUE(area->_pIsChestOnWater());
    EXPECT_FALSE(area->_pIsChestCollected());
    EXPECT_EQ(Chests(), 1);

    // This ship is launched right where the chest floats and so picks it up without sailing.
    ActorLogicBoat& other = sea.Launch(area->_pTransChest()->Position(), 0, "Ship01_Huntmaster");
    Run(1);
    EXPECT_EQ(other._pNumChests(), 1);
    EXPECT_EQ(Chests(), 1);
    // Once cashed in, the chest is back at its first place, ready for the next round.
    other.CashInChest();
    Run(1);
    EXPECT_EQ(other._pNumChests(), 0);
    EXPECT_TRUE(area->HasHopperCollectableChest());
    EXPECT_LT(Distance(area->_pTransChest()->Position(), {4, 1, 0}), 0.1f);
    EXPECT_EQ(Chests(), 1);
}

// Two ways to lose it: the pirate is recalled as a failure, or the ship leaves with the chest in
// its hold. The first part must leave the chest on land, as the second begins by fetching it
// again.
TEST_F(TreasureTest, ALostChestLiesOnItsIslandAgain) {
    Steer({1, 0});
    Run(1);
    ASSERT_TRUE(hopper->_pHasChest());
    ship->_pActorVisBoat()->RecallIslandHopper(false);
    Run(1);
    EXPECT_EQ(ship->_pNumChests(), 0);
    EXPECT_TRUE(area->HasHopperCollectableChest()) << "he has failed";

    Land(*ship, {0, 1, 0});
    Steer({1, 0});
    Run(1);
    BringAboard();
    ASSERT_EQ(ship->_pNumChests(), 1);
    ship->ReturnActor();
    Run(1);
    EXPECT_TRUE(area->HasHopperCollectableChest()) << "its ship has left the match";
    EXPECT_EQ(Chests(), 1);
}

TEST_F(TreasureTest, OfTwoWhoTouchAChestTheFirstOneHasIt) {
    ActorLogicBoat& other = sea.Launch({-80, 0, 0}, 0, "Ship01_Huntmaster");
    auto& match = *ControllerNetworkGame::_pInstance();
    // The messages are handed over directly, so their order is certain: the other ship asks first,
    // and the second request must change nothing.
    match.MessageReceive_GameManagerAny_TakeChest(7, other._pIdActor(), {});
    match.MessageReceive_GameManagerAny_TakeChest(7, ship->_pIdActor(), {});
    EXPECT_FALSE(hopper->_pHasChest());
    EXPECT_EQ(ship->_pNumChests(), 0);
    EXPECT_EQ(other._pNumChests(), 1) << "his pirate is aboard already";
}

// ---- the cannon ----

struct LaunchTest : TreasureTest {
    // The cannon needs a pirate who is aboard, and a ship at a known place: the tests below put
    // their docks at the same spot.
    LaunchTest() {
        BringAboard();
        ship->Teleport({30, 0, 0}, Vec3::Forward());
        Run(0.1f);
    }
    // Asks for the cannon and sets the flags by hand, as no dock has done it. DOCKED_WITH_ISLAND
    // must be gone again if the flight fails.
    void Launch(const Ref<Transform>& target) {
        ship->_pActorVisBoat()->OnHopperCannonSpawnRequest(nullptr, target);
        ship->_pActorDataBoat()->SetFlagBoat(eBoatFlags::HOPPER_ACTIVE | eBoatFlags::DOCKED_WITH_ISLAND, true);
    }
    static int CannonsOut() { return int(SceneObject::FindAll<CannonHopperSpawner>().size()); }
};

TEST_F(LaunchTest, FiresByItselfAndGoesBackToItsPool) {
    const Ref<Transform> start = island->transform().FindChild("Start");
    // Three shots, so that a cannon that has gone back to its pool is used again and shows whether
    // it kept something from the last flight.
    for (int shot = 0; shot < 3; ++shot) {
        Launch(start);
        // At 0.2 s the cannon is in use and he is still aboard; at 2.2 s he is ashore; at 9.2 s no
        // cannon is left.
        Run(0.2f);
        EXPECT_TRUE(CannonHopperSpawner::_isPlayerUsingSpawner);
        EXPECT_TRUE(IsAboard());
        Run(2);
        EXPECT_FALSE(CannonHopperSpawner::_isPlayerUsingSpawner);
        EXPECT_FALSE(IsAboard());
        Run(7);
        EXPECT_EQ(CannonsOut(), 0);
        EXPECT_LT(Distance(Place(), start->Position()), 0.2f);
        BringAboard();
    }
}

TEST_F(LaunchTest, WithoutIslandOrShipNobodyFliesAndNothingIsLeftBehind) {
    SceneObject& sandbank = SceneObject::Create("Sandbank");
    Launch(sandbank.transform());
    // After 0.3 s the shot is still being prepared, so the target vanishes in the middle of it.
    // The second half takes away the ship at the same moment instead.
    Run(0.3f);
    Destroy(sandbank);
    Run(0.3f);
    EXPECT_TRUE(IsAboard());
    EXPECT_FALSE(CannonHopperSpawner::_isPlayerUsingSpawner);
    EXPECT_EQ(CannonsOut(), 0);
    EXPECT_FALSE(ship->_pActorDataBoat()->CheckFlagBoat(eBoatFlags::DOCKED_WITH_ISLAND)) << "it can sail on";

    Launch(island->transform());
    Run(0.3f);
    ship->ReturnActor();
    Run(0.3f);
    EXPECT_EQ(CannonsOut(), 0);
    EXPECT_FALSE(CannonHopperSpawner::_isPlayerUsingSpawner);
}

TEST_F(LaunchTest, OneGoesAshoreAlsoBesideAShop) {
    sea.Rules().Data()._pHasIslandGameplay = true;
    // Three triggers lie over the ship at once, one dock and two shops. The dock takes each
    // position in turn, so the result cannot hang on the order in which they are found.
    for (const int docks : {0, 1, 2}) {  // one of them is found last
        std::vector<Ref<SceneObject>> triggers;
        for (int i = 0; i < 3; ++i) {
            triggers.emplace_back(Make(R"({"layer": "ShipTrigger", "position": [30, 0, 0], "components": [
                {"SphereCollider": {"_radius": 5, "_trigger": true}}]})"));
            if (i == docks) triggers[i]->Add<TriggerDockForHop>().Serve(island->Get<ControllerIslandHop>(), 0);
            else triggers[i]->Add<ControllerIslandShop>();
        }
        Run(0.1f);
        ship->_pActorVisBoat()->SendOutIslandHopper();
        EXPECT_TRUE(ship->_pActorDataBoat()->CheckFlagBoat(eBoatFlags::DOCKED_WITH_ISLAND)) << docks;
        BringAboard();
        // Without this the triggers of one round would still surround the ship in the next, and an
        // old dock could let it pass.
        for (const auto& trigger : triggers) Destroy(trigger);
    }
}

TEST_F(LaunchTest, TheBarrelStopsAtItsLimitsAlsoAroundZero) {
    SceneObject& object = Make(R"({"id": "barrel", "components": [
        {"SpawnCanonController": {"_transCanon": "#barrel", "_defualtPitch": 10}}]})");
    auto& barrel = *object.Get<SpawnCanonController>();
    // 350 stands for -10. The pitch goes from there to 30, a range of 40, so 350 gives 0 and 10
    // gives 20 / 40 = 0.5.
    object.transform().SetLocalEuler({350, 0, 0});
    EXPECT_NEAR(barrel.GetNormalisedRotation().x, 0, 0.001f);
    object.transform().SetLocalEuler({10, 0, 0});
    EXPECT_NEAR(barrel.GetNormalisedRotation().x, 0.5f, 0.001f);
    // More turns than the range needs: the barrel has to stay at its stop. Pitch passes through 0
    // on the way, and yaw runs from 20 to 340, which is -20.
    for (int i = 0; i < 50; ++i) barrel.Rotate({-1, 1});
    EXPECT_NEAR(object.transform().LocalEuler().x, 350, 0.01f);
    EXPECT_NEAR(object.transform().LocalEuler().y, 20, 0.01f);
    for (int i = 0; i < 60; ++i) barrel.Rotate({1, -1});
    EXPECT_NEAR(object.transform().LocalEuler().x, 30, 0.01f);
    EXPECT_NEAR(object.transform().LocalEuler().y, 340, 0.01f);
}

// ---- the course ----

TEST_F(TreasureTest, AFallEndsAtTheLastCheckpointWhereOneMayTryAgain) {
    const Ref<SceneObject> gate = Clone(Resources::Load<SceneObject>("Islands/Checkpoint"), {-4, 1, 0}, Quat());
    Steer({-1, 0});
    Run(1.2f);
    Steer({});
    EXPECT_EQ(hopper->_pLastCheckpoint(), gate->Get<Checkpoint>());
    // The checkpoint he ran through has replaced the start, so he comes back there and not at the
    // origin.
    hopper->ReturnToSpawn();
    Run(1);
    EXPECT_LT(Distance(Place(), {-4, 1, 0}), 0.2f);

    SceneObject& pit = SceneObject::Create("Pit");
    pit.transform().SetPosition({-4, 1, 3});
    pit.Add<BoxCollider>().SetTrigger(true);
    pit.Add<TriggerKillFloor>();
    // Dropped from 2 m above the pit, to show that the kill floor removes things as well as
    // pirates. The Ref turns empty when its object is destroyed.
    const Ref<SceneObject> ball = Clone(Resources::Load<SceneObject>("Islands/Traps/Coconut"), {-4, 3, 3}, Quat());
    Run(1);
    EXPECT_FALSE(ball) << "it doesn't lie there for ever";
    Steer({0, 1});
    Run(1);
    EXPECT_TRUE(IsAboard()) << "no treasure island: his run is over";
}

}  // namespace
