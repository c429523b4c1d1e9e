// What the traps on islands do to a pirate.
#include <gtest/gtest.h>

#include "TestShore.h"
#include "islands/hopper/ActorDataIslandHopper.h"
#include "islands/traps/Chest.h"
#include "islands/traps/ChestManager.h"
#include "islands/traps/ObstacleBall.h"
#include "islands/traps/ObstacleEventStartStop.h"
#include "islands/traps/ObstacleSpinnerChain.h"
#include "islands/traps/ObstacleSteam.h"
#include "runtime/animation/StateMachine.h"
#include "runtime/core/Game.h"
#include "runtime/core/Time.h"
#include "runtime/physics/Body.h"
#include "runtime/picture/MeshRenderer.h"

namespace {

// testing::Test has a Run of its own, so without the using-declaration the name would be ambiguous
// here.
struct TrapsTest : testing::Test, TestShore {
    using TestShore::Run;
    TrapsTest() : TestShore("Islands/TrapYard", {0, 1, 0}) {}

    SceneObject& Trap(const std::string& name) const { return island->transform().FindChild(name)->Object(); }
    // The offset is in the trap's own frame, so it holds however the trap is turned in the yard.
    void PutInto(const SceneObject& trap, Vec3 offset) {
        hopper->Teleport(trap.transform().PointToWorld(offset), Quat());
    }
    // How far he flies within that time, from where he stands.
    float Flies(float seconds) {
        // Gives the greatest distance on the way, not the last one, so a pirate who is thrown out
        // and comes back still counts. It steps the game itself: the time is gone afterwards.
        const Vec3 from = Place();
        float farthest = 0;
        for (const double end = Time::Now() + seconds; Time::Now() < end; Game::Step())
            farthest = std::max(farthest, Distance(from, Place()));
        return farthest;
    }
    bool Has(eIslandHopperFlags flag) const { return hopper->_pActorDataIslandHopper()->CheckFlagIslandHopper(flag); }
};

// He is put within reach of each trap in turn. A strike is known by his upward speed, a warning by
// the trap's animation leaving the state it was first found in.
TEST_F(TrapsTest, EachShowsItselfHalfASecondBeforeItStrikes) {
    struct Case {
        const char* trap;
        Vec3 place;
    };
    for (const auto& [name, place] : {Case{"Crocodile", {0, 0, 1.7f}},
                                      {"Spikes", {0.2f, 0, 0.3f}},
                                      {"Tentacle", {0, 0, 3}},
                                      {"Steam", {}},
                                      {"Spring", {}}}) {
        const SceneObject& trap = Trap(name);
        const StateMachine& animation = *trap.GetBelow<StateMachine>();
        const int atRest = animation.CurrentState(0);
        const auto isAtRest = [&] { return animation.CurrentState(0) == atRest && !animation.InTransition(0); };
        // Not into the middle of a strike.
        PutInto(trap, {0, 0, -4});
        while (!isAtRest()) Game::Step();
        PutInto(trap, place);
        double warned = 0;
        const double begin = Time::Now();
        // A strike has come once he rises at 3 m/s or more; after 8 seconds the wait is given up.
        while (hopper->_pRigidbody()->Velocity().y < 3 && Time::Now() < begin + 8) {
            // Keeps just the first moment at which the animation left its rest; 0 stands for not
            // yet.
            if (warned == 0 && !isAtRest()) warned = Time::Now();
            Game::Step();
        }
        EXPECT_LT(Time::Now(), begin + 8) << name << " does not strike";
        EXPECT_GT(Time::Now() - warned, 0.5) << name;
        EXPECT_GT(Flies(1.5f), 1) << name;
        // Steam is excused from the landing check below. For the others 3.5 seconds have passed
        // since the strike, time enough to come down again.
        if (name == std::string("Steam")) continue;
        Run(2);
        EXPECT_GT(Place().y, 0.9f) << name << " throws him off the island";
    }
}

TEST_F(TrapsTest, BarsAndCogsSweepHimAway) {
    struct Case {
        const char* trap;
        Vec3 place;
    };
    for (const auto& [name, place] : {Case{"BarOfWood", {0, 0, 2.2f}},
                                      {"BarOfFire", {0, 0, 2.2f}},
                                      {"BarOfChain", {0, 0, 2.2f}},
                                      {"Cogs", {-0.8f, 0.5f, -0.2f}}}) {
        // The places are chosen within the sweep of each trap, and he stands still there: what
        // moves him is the trap.
        PutInto(Trap(name), place);
        EXPECT_GT(Flies(6), 1.5f) << name;
    }
}

// The impact grows from 0 to 1 within 1.6 seconds of the start: after 0.6 s it must lie between
// 0.2 and 0.7. Stopping is gradual too: it still turns after 0.3 s and rests after 1.8 s.
TEST_F(TrapsTest, AChainTakesItsTimeAndPushesAsHardAsItTurns) {
    auto& chain = *Trap("BarOfChain").Get<ObstacleSpinnerChain>();
    chain.StartOperation();
    EXPECT_EQ(chain._pForceAmountCurrent(), 0);
    Run(0.6f);
    EXPECT_GT(chain._pImpactPercentage(), 0.2f);
    EXPECT_LT(chain._pImpactPercentage(), 0.7f);
    Run(1);
    EXPECT_EQ(chain._pImpactPercentage(), 1);
    chain.StopOperation();
    Run(0.3f);
    EXPECT_NE(chain._pRotationThisFrame(), 0) << "it still goes round";
    Run(1.5f);
    EXPECT_EQ(chain._pRotationThisFrame(), 0);
}

TEST_F(TrapsTest, AChainHangsStillUntilSomebodyComesNear) {
    const SceneObject& trap = Trap("BarOfChain");
    const auto& chain = *trap.Get<ObstacleSpinnerChain>();
    Run(0.5f);
    EXPECT_FALSE(chain._pActive());
    // At 7 m he wakes the chain, at 16 m it has to let go again. In between it gets the two
    // seconds it needs to reach its full impact.
    PutInto(trap, {0, 0, 7});
    Run(2);
    EXPECT_TRUE(chain._pActive());
    EXPECT_EQ(chain._pImpactPercentage(), 1) << "before he gets there";
    PutInto(trap, {0, 0, 16});
    Run(0.2f);
    EXPECT_FALSE(chain._pActive());
}

TEST_F(TrapsTest, SandSlowsHimAndIceLetsHimSlide) {
    const SceneObject &sand = Trap("QuickSand"), &ice = Trap("Ice");
    PutInto(sand, {});
    Run(0.5f);
    EXPECT_TRUE(Has(eIslandHopperFlags::QUICK_SAND));
    const float height = Place().y;
    HoldJump(true);
    Run(0.3f);
    HoldJump(false);
    EXPECT_NEAR(Place().y, height, 0.1f) << "nobody jumps there";
    // The teleport skips the edge of the sand, so the flag has to go without his having walked
    // across it.
    PutInto(sand, {0, 0, 5});  // without walking out
    Run(0.1f);
    EXPECT_FALSE(Has(eIslandHopperFlags::QUICK_SAND));

    // He lands and settles, runs along x for 0.4 s and lets go. Whoever is still faster than 0.5 a
    // fifth of a second later is sliding. The second start lies 5 m aside, off the ice, and shows
    // that he stops on common ground.
    const auto slides = [&](Vec3 from) {
        PutInto(ice, from);
        Run(0.6f);
        Steer({1, 0});
        Run(0.4f);
        Steer({});
        Run(0.2f);
        return hopper->_pSpeedActual() > 0.5f;
    };
    EXPECT_TRUE(slides({-1.6f, 0, 0}));
    EXPECT_FALSE(slides({-1.6f, 0, 5}));
}

TEST_F(TrapsTest, WhoIsCalledAboardCountsAsGone) {
    const auto& sand = *Trap("QuickSand").Get<ObstacleBase>();
    PutInto(sand.Object(), {});
    Run(0.5f);
    ASSERT_EQ(sand._pNumLocalHoppersInVolume(), 1);
    // He vanishes from within the volume instead of walking out, and the count must still fall
    // from 1 to 0.
    hopper->RecallToShip(false);
    Run(0.1f);
    EXPECT_EQ(sand._pNumHoppersInVolume(), 0);
}

TEST_F(TrapsTest, BallsComeOneAfterTheOtherAndGoWithTime) {
    const auto& count = [] { return SceneObject::FindAll<ObstacleBall>().size(); };
    Run(2.1f);
    // Balls come in the first two seconds already, and six seconds later there must be more of
    // them, so they do not replace one another.
    const size_t first = count();
    EXPECT_GE(first, 1u);
    Run(6.1f);
    EXPECT_GT(count(), first);
    SceneObject& tower = Trap("BallTower");
    PutInto(tower, {0.1f, 0, 2.8f});
    EXPECT_GT(Flies(6), 1);
    // Both towers have to be off, else new balls would keep the count above 0. Those already under
    // way get their longest lifetime and half a second more.
    tower.SetActive(false);
    Trap("FireBallTower").SetActive(false);
    Run(ObstacleBall::MAX_LIFETIME + 0.5f);
    EXPECT_EQ(count(), 0u);
}
TEST_F(TrapsTest, FieryBallsBlowUpWhereTheyFall) {
    // The other tower is silenced, so that none of its balls can be what throws him.
    Trap("BallTower").SetActive(false);
    PutInto(Trap("FireBallTower"), {0.9f, 0, 3.6f});
    EXPECT_GT(Flies(7), 1.5f);
}

TEST_F(TrapsTest, TheSeaChestComesUpOnItsTentacleAndGoesUnder) {
    const Ref<SceneObject> sight = Clone(Resources::Load<SceneObject>("Islands/Traps/SeaChest"), {50, 0, 50}, Quat());
    ChestManager& manager = *sight->Get<ChestManager>();
    Chest& chest = *manager._pChest();
    // Asks the first renderer below the chest, which may still be on while the manager's state is
    // HIDDEN already.
    const auto isSeen = [&] {
        const auto parts = chest.Object().GetAllBelow<MeshRenderer>();
        return !parts.empty() && parts.front()->IsEnabled();
    };
    using eState = ChestManager::eState;
    EXPECT_FALSE(isSeen());
    manager._pIsUpdateEnabled(false);
    Run(15);
    EXPECT_EQ(manager._pState(), eState::HIDDEN) << "its clock stands";
    manager._pIsUpdateEnabled(true);
    // The 15 seconds with updates off must not have counted: WARNING comes only after 14.2 seconds
    // with them on.
    Run(14.2f);
    EXPECT_EQ(manager._pState(), eState::WARNING);
    EXPECT_TRUE(chest._pIsVisible());
    Run(4);
    EXPECT_TRUE(chest._pIsShowing());
    EXPECT_TRUE(isSeen());
    const Vec3 place = chest._pAttackablePosition();
    Run(0.5f);
    EXPECT_NE(chest._pAttackablePosition(), place) << "it bobs";
    // Five hits on a chest of three hitpoints: the two too many must not take it below 0.
    for (int i = 0; i < 5; ++i) chest.CannonballHit({}, {}, 0);
    EXPECT_EQ(chest._pHitpoints(), 0);
    // The state changes at once but the picture follows: the chest is still seen after 0.3 s and
    // gone after 2.3 s.
    manager._pState(eState::HIDDEN);
    Run(0.3f);
    EXPECT_TRUE(isSeen()) << "on its way down";
    Run(2);
    EXPECT_FALSE(isSeen());
    manager._pState(eState::SHOWING);
    // Coming up again gives it its three hitpoints back.
    EXPECT_EQ(chest._pHitpoints(), 3);
    Run(0.2f);
    EXPECT_TRUE(isSeen());
}

}  // namespace
