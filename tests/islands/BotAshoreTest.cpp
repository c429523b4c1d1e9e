// What a bot's pirate does ashore.
#include <gtest/gtest.h>

#include "../match/FreeSea.h"
#include "ai/navigation/WpMaps.h"
#include "islands/IslandData.h"
#include "islands/hopper/BrainHopper.h"
#include "ships/pickups/ControllerPickupsInArea.h"

namespace {

struct BotAshoreTest : testing::Test, FreeSea {
    // One ship of a bot is left, far from all islands.
    BotAshoreTest() {
        for (const Ref<ActorLogicBoat>& other : ActorDataBoat::_pListBoats()) {
            // The first living bot in the list stays as the ship under test and each later one is
            // returned; boats of players are passed over, so the player's can still serve as a
            // rival's.
            if (other->_pIsPlayer() || !other->_pIsAlive()) continue;
            if (ship) other->ReturnActor();
            else ship = other;
        }
        chestIsland = IslandData::_pInstance()->_pChestIslands().front();
        pirate = ship->_pActorVisBoat()->_pActorHopper();
    }
    void Land(int start) const { Land(start, *ship); }
    void Land(int start, ActorLogicBoat& owner) const {
        ActorLogicIslandHopper& hopper = *owner._pActorVisBoat()->_pActorHopper();
        owner._pActorDataBoat()->SetFlagBoat(eBoatFlags::HOPPER_ACTIVE | eBoatFlags::DOCKED_WITH_ISLAND, true);
        hopper._pControllerIsland(chestIsland);
        // Without a transform to start from he has no flight to make: Teleport puts him on the
        // start point, and OnLandOnIsland tells him that he has arrived.
        hopper.DeployHopper(nullptr, {});
        hopper.Teleport(chestIsland->GetStartTransByIndex(start)->Position(), Vec3::Forward());
        hopper.OnLandOnIsland(hopper._pPosition());
    }
    // Seconds until he is aboard again, or 120.
    float StayAshore(float frame = 1 / 60.f) {
        const double begin = Time::Now();
        bringsChest = false;
        while (pirate->_pIsInUse() && Time::Now() < begin + 120) {
            // Read before the step, because once he is aboard it is too late to ask. What remains
            // after the loop is whether he held the chest at the start of his last frame ashore.
            bringsChest = pirate->_pHasChest();
            Game::Step(frame);
            // Made whole after each step, so that damage to the ship cannot add up and end the
            // trip early.
            ship->_pHealth(ship->_pHealthMax());
        }
        return float(Time::Now() - begin);
    }

    Ref<ActorLogicBoat> ship;
    Ref<ControllerIslandHop> chestIsland;
    Ref<ActorLogicIslandHopper> pirate;
    bool bringsChest = false;
};

// On a slow machine, too, where he searches for long for his way.
TEST_F(BotAshoreTest, FetchesTheChestFromEveryLanding) {
    for (const float frame : {1 / 60.f, 1 / 12.f})
        for (int start = 0; start < 3; ++start) {
            Land(start);
            pirate->_pBrain()->_pFollowPos(ship->_pPosition());  // as from an island where he was before
            EXPECT_LT(StayAshore(frame), 20);
            ASSERT_TRUE(bringsChest) << "from landing " << start << ", frames of " << frame << " s";
            // Chest and pickup are put back after each trip, as six trips, two frame lengths by
            // three landings, share one island.
            ship->ReturnChests();
            chestIsland->_pPickupController()->ResetChestPickup();
        }
}

// Up a lift; over pillars and past spikes.
TEST_F(BotAshoreTest, FindsHisWayOverLiftsPillarsAndTraps) {
    for (const char* name : {"LiftRock", "PillarRock"}) {
        const Vec3 place{60, 0, 130};
        const Ref<SceneObject> islet =
            Clone(Resources::Load<SceneObject>(std::string("Islands/") + name), place, Quat());
        Transform& trap = *islet->transform().FindChild("Trap");
        // The spikes become a child of the islet's trap and sit at its origin, wherever the islet
        // has it.
        Clone(Resources::Load<SceneObject>("Islands/Traps/Spikes"), &trap.Object())->transform().SetLocalPosition({});
        chestIsland = islet->Get<ControllerIslandHop>();
        auto* const area = islet->Get<ControllerPickupsInArea>();
        TypeOf<ControllerPickupsInArea>()
            .FindMember("_idController")
            ->Set({&TypeOf<ControllerPickupsInArea>(), area}, Value(77));
        area->ResetChestPickup();
        Game::RunFor(0.5f);
        for (int trip = 0; trip < 9; ++trip) {
            Land(trip % 3);
            // Nine trips cover three landings by three offsets: trip 7 starts from landing 1, and
            // 7 / 3 gives 2, so 1 metre aside.
            const float aside = 0.5f * float(trip / 3);  // metres: each jump begins a little differently
            pirate->_pPosition(pirate->_pPosition() + Vec3::Right() * aside);
            EXPECT_LT(StayAshore(), 25);
            EXPECT_TRUE(bringsChest) << name << " from landing " << trip % 3 << ", " << aside;
            ship->ReturnChests();
            area->ResetChestPickup();
        }
        // The next islet goes to the very same place, so this one has to be gone first, with a
        // frame in between.
        Destroy(islet);
        Game::Step();
    }
}

TEST_F(BotAshoreTest, GivesUpWhatHeCannotReachAndDoesWithoutAMap) {
    Land(0);
    // The chest hangs 40 above him, far beyond a jump. He has to give up by himself: the upper
    // bound of 60 seconds is well below the 120 at which StayAshore would stop waiting.
    chestIsland->_pPickupController()->_pTransChest()->SetPosition(pirate->_pPosition() + Vec3{3, 40, 0});
    const float time = StayAshore();  // he may come a little nearer once more
    EXPECT_TRUE(time > 22 && time < 60) << time;
    EXPECT_FALSE(bringsChest);

    chestIsland->_pPickupController()->ResetChestPickup();
    // The chest is within reach again, but there are no maps to find a way by. Just his return is
    // asked for here, not that he brings anything.
    chestIsland->_pWpMaps()->_pMaps().clear();
    Land(0);
    EXPECT_LT(StayAshore(), 30);
}

// He runs after whoever was faster, strikes, and brings home what falls.
TEST_F(BotAshoreTest, TakesTheChestFromWhoeverWasFaster) {
    Land(1, Ship());
    ActorLogicIslandHopper& rival = *Ship()._pActorVisBoat()->_pActorHopper();
    rival.Teleport(chestIsland->_pPickupController()->_pTransChest()->Position(), Vec3::Forward());
    // The rival was set down right at the chest, and this second lets him pick it up in the
    // ordinary way.
    Game::RunFor(1);
    ASSERT_TRUE(rival._pHasChest());
    Land(0);
    // Ends when the rival loses the chest or after 20 seconds; the expectation below tells which
    // of the two it was.
    for (const double begin = Time::Now(); rival._pHasChest() && Time::Now() < begin + 20;) Game::Step();
    EXPECT_FALSE(rival._pHasChest());
    Ship()._pActorVisBoat()->RecallIslandHopper(true);  // he gives up
    EXPECT_LT(StayAshore(), 20);
    EXPECT_TRUE(bringsChest);
}

// Both pirates are landed in the same way, so the difference in the answers comes from whose ship
// they belong to.
TEST_F(BotAshoreTest, ThinksOnlyForBots) {
    Land(0);
    EXPECT_TRUE(pirate->_pBrainHopper()->_pShouldUpdate());
    Land(0, Ship());
    EXPECT_FALSE(Ship()._pActorVisBoat()->_pActorHopper()->_pBrainHopper()->_pShouldUpdate());
}

}  // namespace
