// A pirate's way ashore and back, and what befalls him there.
#include <gtest/gtest.h>

#include "TestShore.h"
#include "actors/MovementSystemBase.h"
#include "islands/ControllerIslandHop.h"
#include "islands/ControllerIslandHopPrize.h"
#include "islands/LandingArea.h"
#include "islands/hopper/ActorDataIslandHopper.h"
#include "islands/hopper/Splash.h"
#include "net/pools/PlayFxAndDestroy.h"
#include "runtime/core/Game.h"
#include "runtime/physics/Body.h"
#include "runtime/physics/SphereCollider.h"
#include "ships/ActorVisualBoat.h"
#include "ships/pickups/ControllerPickupsInArea.h"

namespace {

struct HopperTest : testing::Test, TestShore {
    using TestShore::Run;
    ActorDataBoat& ShipData() { return *ship->_pActorDataBoat(); }
    // All three signs have to agree: his object is inactive, it hangs below the ship again, and
    // the ship no longer has him marked as away.
    bool IsAboard() {
        return !hopper->Object().IsActive() && hopper->transform().Parent() == &ship->transform() &&
               !ShipData().CheckFlagBoat(eBoatFlags::HOPPER_ACTIVE);
    }
    // The fixture has already landed him, so he is recalled before he can be sent off again. Half
    // a second of the flight has passed when this returns, which callers have to count in.
    void Fly(Vec3 to) {
        ship->_pActorVisBoat()->RecallIslandHopper(true);
        hopper->DeployHopper(ship->_pTargetTrans(), to);
        ShipData().SetFlagBoat(eBoatFlags::HOPPER_ACTIVE, true);
        Run(0.5f);
    }
};

TEST_F(HopperTest, FliesInAnArchAndLandsWhereHeWasAimed) {
    ship->Teleport({30, 0, 0}, Vec3::Forward());
    const Vec3 goal{5, 1, 2};
    Fly(goal);
    EXPECT_TRUE(ShipData().CheckFlagBoat(eBoatFlags::HOPPER_FLYING));
    EXPECT_FALSE(hopper->_pCanJump());
    float highest = 0;
    // The limit of eight seconds keeps a flight that never ends from hanging the test; the
    // distance to the goal then shows it.
    for (int frame = 0; frame < 60 * 8 && ShipData().CheckFlagBoat(eBoatFlags::HOPPER_FLYING); ++frame) {
        Game::Step();
        highest = std::max(highest, Place().y);
    }
    EXPECT_NEAR(highest, 6, 0.2f);
    EXPECT_LT(Distance(Place(), goal), 0.1f);
    Run(0.2f);
    EXPECT_TRUE(hopper->_pIsStanding());
    EXPECT_GT(hopper->_pUp().y, 0.999f);

    hopper->ReturnToSpawn();
    Run(0.8f);
    EXPECT_LT(Distance(Place(), goal), 0.1f) << "there he begins anew";
}

TEST_F(HopperTest, LandsOnHisFeetThoughTheLastStepOfHisFlightIsTooShortToHaveAWay) {
    ship->Teleport({503, 0, 500}, Vec3::Forward());
    Fly({500, 1, 500});  // for two seconds
    // With the half second from Fly, the first five steps bring the flight to 1.999997 of its two
    // seconds. The last step has 0.000003 seconds left to fly, in which he hardly moves, and he
    // must still end upright and not turned by so tiny a way.
    for (const float frame : {0.3f, 0.3f, 0.3f, 0.3f, 0.299997f, 0.1f}) Game::Step(frame);
    EXPECT_FALSE(ShipData().CheckFlagBoat(eBoatFlags::HOPPER_FLYING));
    EXPECT_GT(hopper->_pUp().y, 0.999f);
}

TEST_F(HopperTest, RecalledInFlightHeLandsNowhere) {
    Fly({10, 1, 4});
    ship->_pActorVisBoat()->RecallIslandHopper(true);
    EXPECT_TRUE(IsAboard());
    EXPECT_FALSE(ShipData().CheckFlagBoat(eBoatFlags::HOPPER_FLYING));
    Land(*ship, {0, 1, 0});
    // Longer than the flight would have lasted, so that a flight still running in the background
    // would carry him off from where he was landed.
    Run(4);
    EXPECT_LT(Distance(Place(), {0, 1, 0}), 0.01f) << "the flight of before is over";
    EXPECT_FALSE(hopper->_pIsKinematic());
}

TEST_F(HopperTest, ComesBackAboardWhenHeFallsOffTheIsland) {
    PutAt({19, 1, 0});
    Steer({1, 0});
    // PutAt has let a second go by, so this shows that he could stand at 19 and that it was the
    // walk outwards which took him off.
    ASSERT_FALSE(IsAboard());
    Run(2);
    EXPECT_TRUE(IsAboard());
    EXPECT_EQ(hopper->_pInput(), nullptr);
}

TEST_F(HopperTest, TheSeaSplashesAtItsSurfaceAlsoWhenHeIsFarBelowItInTheNextFrame) {
    Splash splash;
    // The two heights lie on either side of the surface at 0, and no update falls near it. The
    // effect has to appear at height 0 and not at -2, where he is by then.
    for (const float height : {1.f, -2.f}) splash.Update({5, height, 7}, true);
    EXPECT_TRUE(std::ranges::any_of(SceneObject::FindAll<PlayFxAndDestroy>(), [](const auto* effect) {
        return effect->transform().Position() == Vec3{5, 0, 7};
    }));
}

TEST_F(HopperTest, WhoSankInQuicksandBeginsAnewOnTheGroundAndNotInIt) {
    ActorDataIslandHopper& data = *hopper->_pActorDataIslandHopper();
    const Transform& model = *hopper->_pActorVisIslandHopper()->_pTransModel();
    data.SetFlagIslandHopper(eIslandHopperFlags::QUICK_SAND, true);
    Run(3);
    // Just the model sinks, while the body that Seen follows stays up; hence the comparison
    // between the two.
    EXPECT_LT(model.Position().y, Seen().y - 1);
    // He returns while the flag is still set and loses it afterwards. A single step must then be
    // enough to bring the model level again.
    hopper->ReturnToSpawn();
    data.SetFlagIslandHopper(eIslandHopperFlags::QUICK_SAND, false);
    Game::Step();
    EXPECT_FLOAT_EQ(model.Position().y, Seen().y);
}

// ---- treasure ----

struct TrialLandChest : PickupBase {
    DESCRIBED(TrialLandChest)
    TrialLandChest() { _type = ePickupType::CHEST_ISLAND; }
    bool _pIsLandBased() const override { return true; }
};
DESCRIBE(TrialLandChest, PickupBase)

TEST_F(HopperTest, ABlowPushesOthersAwayAndMakesThemDropTheirChest) {
    ActorLogicBoat& otherShip = sea.Launch({-80, 0, 0}, 0, "Ship01_Huntmaster");
    ActorLogicIslandHopper& other = Land(otherShip, {1, 1, 0});
    EXPECT_TRUE(other._pInput()->_pIsAiInput());
    const Ref<TrialLandChest> chest = SceneObject::Create("Chest").Add<TrialLandChest>();
    // Nobody picks the chest up here, so the reference and the flag are both set by hand to make
    // him its bearer.
    other._pPickupChest(chest);
    other._pActorDataIslandHopper()->SetFlagIslandHopper(eIslandHopperFlags::HAS_CHEST, true);
    const Vec3 place = other._pPosition();
    // He is lifted by one metre so that his own place and the ground below him differ; the chest
    // has to end at the lower one.
    other._pPosition(place + Vec3::Up());  // in a jump
    EXPECT_TRUE(hopper->_pActorVisIslandHopper()->OnMelee());
    EXPECT_FALSE(hopper->_pActorVisIslandHopper()->OnMelee()) << "one at a time";
    EXPECT_FALSE(other._pHasChest());
    EXPECT_LT(Distance(chest->transform().Position(), place), 0.1f) << "on the ground";
    // The stick is pushed during the blow and must have no effect. The same push after the blow,
    // 0.9 seconds later in all, moves him again.
    Steer({0, 1});
    Run(0.3f);
    EXPECT_GT(other._pPosition().x, place.x + 0.5f);
    EXPECT_LT(Distance(Place(), {0, 1, 0}), 0.1f) << "he stands while he strikes";
    Run(0.6f);
    EXPECT_FALSE(hopper->_pIsAttacking());
    Steer({0, 1});
    Run(0.3f);
    EXPECT_GT(Place().z, 0.5f);
}

TEST_F(HopperTest, DancesAtThePrizeAndIsHomeAfterIt) {
    SceneObject& pile = SceneObject::Create("Pile", island.Get());
    pile.transform().SetPosition({3, 1, 0});
    pile.Add<SphereCollider>().SetTrigger(true);
    auto& prize = pile.Add<ControllerIslandHopPrize>();
    Steer({1, 0});
    Run(1);
    EXPECT_TRUE(hopper->_pIsCelebrating());
    EXPECT_TRUE(hopper->_pIsImmuneToDamage());
    EXPECT_NEAR(Place().x, 2.6f, 0.2f) << "the stick rests";
    // The reset comes first and takes the win away, so the late end of the collecting has no
    // winner to deal with. His own dance must still run out and bring him home.
    prize.ResetPrizeForCollection();
    prize.OnCollectComplete();  // of an animation that still ran: nobody has won any more
    Run(5);
    EXPECT_TRUE(IsAboard());

    Land(*ship, {0, 1, 0});
    hopper->_pActorVisIslandHopper()->OnWinTreasurePile(prize);
    Run(0.5f);
    // Recalled half a second into the dance and landed again at once. The six seconds after that
    // are enough for an end left over from the old dance to show itself.
    hopper->RecallToShip(false);
    Land(*ship, {0, 1, 0});
    Run(6);
    EXPECT_FALSE(IsAboard()) << "the dance of before takes nobody home";
}

// Between two frames of a slow machine he lands and could jump again.
TEST_F(HopperTest, WhoJumpsOntoTheTreasureDancesAsHeLandsWhateverHisThumbDoes) {
    for (const float frame : {1 / 60.f, 1 / 20.f, 1 / 8.f}) {
        PutAt({0, 1, 0});
        // The button is not released before the dance, although a held button otherwise makes him
        // jump again as he lands. The dance must win over that.
        HoldJump(true);
        Run(0.3f);
        ASSERT_FALSE(hopper->_pIsStanding());
        hopper->_pActorVisIslandHopper()->OnWinTreasurePile(nullptr);
        // Adds up time and not frames, so each frame length gets about the same 1.5 seconds to
        // come down in.
        for (float time = 0; time < 1.5f; time += frame) Game::Step(frame);
        EXPECT_TRUE(hopper->_pIsCelebrating()) << frame;
        ship->_pActorVisBoat()->RecallIslandHopper(true);
        Land(*ship, {0, 1, 0});
    }
}

// ---- islands ----

TEST_F(HopperTest, AnIslandHasStartPointsUnlessItIsLocked) {
    ControllerIslandHop& place = *island->Get<ControllerIslandHop>();
    const Ref<Transform> start = island->transform().FindChild("Start");
    EXPECT_EQ(place.GetStartTransByIndex(0), start);
    // An index out of range, on either side, falls back to the island's own transform, while the
    // landing area has no such fallback and stays empty.
    for (const int index : {-1, 1}) EXPECT_EQ(place.GetStartTransByIndex(index).Get(), &island->transform()) << index;
    EXPECT_FALSE(place.GetStartAreaByIndex(0));
    start->Object().Add<LandingArea>();
    EXPECT_TRUE(place.GetStartAreaByIndex(0));
    EXPECT_FALSE(place.GetStartAreaByIndex(-1));
    // Index 0 was valid for both questions just before, so the lock alone takes the answers away.
    place._pIsLocked(true);
    EXPECT_FALSE(place.GetStartTransByIndex(0));
    EXPECT_FALSE(place.GetStartAreaByIndex(0));
}

}  // namespace
