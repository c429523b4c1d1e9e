// Shots, tricks and links of the game's own ships: whom they reach, whom they spare, and that nothing of them stays.
#include <gtest/gtest.h>

#include "TestSea.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/Ability.h"
#include "progression/GameData.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/Game.h"
#include "runtime/core/JsonNode.h"
#include "runtime/core/Time.h"
#include "runtime/core/ValueFiles.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/Trail.h"
#include "ships/ActorVisualBoat.h"
#include "ships/abilities/AbilityInGame.h"
#include "ships/captains/BrainBoat.h"
#include "ships/links/ShipLinkLifeSteal.h"
#include "ships/links/ShipLinkWeighAnchor.h"
#include "ships/shots/AbilitySpawner.h"
#include "ships/shots/ActorDataProjectile.h"
#include "ships/shots/ActorLogicCannonBall.h"
#include "ships/shots/NetworkCannonBallSeeker.h"

namespace {

struct ShotsTest : testing::Test {
    // The sea is a member and so is built before this body runs, which means the flag is set after
    // all that the sea does at its start. Tests that need the guns clear it again themselves.
    ShotsTest() { GameData::_pInstance()->_noAttack = true; }

    // It stays where it is, and does nothing by itself.
    ActorLogicBoat& Anchor(Vec3 position, const char* crew = "Crew05_CinderKate") {
        ActorLogicBoat& ship = sea.HoldStill(sea.Launch(position, 0, "Ship01_Huntmaster", crew));
        // Without its brain the ship uses no trick of its own accord, so whatever happens in a
        // test comes from the calls in that test.
        ship._pBrainBoat()->_pShouldUpdate(false);
        return ship;
    }
    static AbilityActive& Trick(const ActorLogicBoat& ship, eAbility type) {
        // The crew must have this ability and it must be an active one, since neither the pointer
        // nor the cast is checked.
        return static_cast<AbilityActive&>(*ship.GetAbilityTypeInstance(type));
    }
    static void Change(eAbility type, const std::string& values) {
        ReadContext context("test");
        // Only the members named in the text are overwritten. They belong to the ability's shared
        // data, not to one ship.
        ReadMembers(PlaceOf(*GameData::_pInstance()->GetAbilityDataByInternalId(type)), *JsonNode::Parse(values),
                    context);
    }
    // Weapons that take aim, and what they have fired.
    static int AtWork() {
        // A spawner that has done its work can still be found in the scene, so only those in use
        // count, while a seeker counts by being there. Zero therefore means that both the weapon
        // and its shot are done.
        return int(std::ranges::count_if(SceneObject::FindAll<AbilitySpawner>(), &AbilitySpawner::_pInUse) +
                   std::ssize(SceneObject::FindAll<NetworkCannonBallSeeker>()));
    }
    static float Lost(const ActorLogicBoat& ship) { return ship._pHealthMax() - ship._pHealth(); }

    TestSea sea{"NONE", TestSea::Ships::REAL};
};

TEST_F(ShotsTest, AFireballBurnsUntilItFallsAndThenHurtsNobody) {
    GameData::_pInstance()->_noAttack = false;
    // The other ship waits 60 metres away, out of the shot's path, until there is a place to put
    // it.
    ActorLogicBoat &ship = Anchor({}), &other = Anchor({0, 0, -60});
    ship.FireRandomHeaveHoCannon(eBoatSides::STARBOARD);
    sea.Run(0.1f);
    const auto ball = std::ranges::find_if(ActorDataCannonBall::_pListCannonBalls(),
                                           [](const auto& each) { return each->_pIsInUse(); });
    ASSERT_NE(ball, ActorDataCannonBall::_pListCannonBalls().end());
    EXPECT_TRUE((*ball)->Object().Get<ActorDataCannonBall>()->CheckFlagCannonBall(eCannonBallFlags::FIRE_TRAIL_ON));
    // A ball has two ends: first it is no longer alive, and only later is it no longer in use. The
    // loop gives it up to 2 seconds for the first, and the check after it makes sure that the
    // second has not come yet, so that the ship is set down beside a ball that still burns.
    for (int i = 0; i < 100 && (*ball)->_pIsAlive(); ++i) sea.Run(0.02f);
    ASSERT_TRUE((*ball)->_pIsInUse());
    const Vec3 fallen = (*ball)->_pPosition();
    EXPECT_GT(fallen.x, 20);
    other.Teleport({fallen.x, 0, fallen.z}, Vec3::Forward());
    sea.Run(1);
    EXPECT_FALSE((*ball)->_pIsInUse());
    EXPECT_EQ(Lost(other), 0);
}

// The blast hurts more the farther it gets, and pushes everybody before it away, friends as well.
TEST_F(ShotsTest, TheBlunderbussHitsWhoIsBeforeIt) {
    const Ref<Ability> values = GameData::_pInstance()->GetAbilityDataByInternalId(eAbility::BLUNDERBUSS);
    const float range = values->_pUniqueData();
    // The angle is taken from the ship's bow, the share is of the range, and the hurt is of the
    // full damage. The first two stand within the blast and lose in proportion to their distance:
    // at half the range, half the damage. The next two stand too far to the side or behind, and
    // the last is a tenth beyond the range.
    struct {
        float angle, share, hurt;
    } static constexpr cases[] = {{0, 0.9f, 0.9f}, {-40, 0.5f, 0.5f}, {50, 0.7f, 0}, {180, 0.7f, 0}, {25, 1.1f, 0}};
    ActorLogicBoat& ship = Anchor({});
    std::vector<ActorLogicBoat*> others;
    for (const auto& place : cases)
        others.push_back(&Anchor(Quat::About(Vec3::Up(), place.angle).Forward() * (range * place.share)));
    // The second ship becomes a friend, and yet the same loss and push are expected of it as its
    // place alone would give.
    others[1]->_pAllegiance(ship._pAllegiance());
    ship._pActorVisBoat()->OnAbilityBlunderBussFire(others[0]->_pIdActor());
    sea.Run(3.44f);
    // Both have to end at least a quarter of the range farther out, so the first, from 0.9 of it,
    // has to pass 1.15.
    for (size_t i = 0; i < 2; ++i)
        EXPECT_GT(Distance(others[i]->_pPosition(), ship._pPosition()), range * (cases[i].share + 0.25f)) << i;
    for (size_t i = 0; i < others.size(); ++i)
        EXPECT_NEAR(Lost(*others[i]), cases[i].hurt * values->_pUniqueData2(), 0.2f) << cases[i].angle;
}

TEST_F(ShotsTest, NoBlastTearsAShipFromItsDock) {
    ActorLogicBoat &ship = Anchor({}), &docked = Anchor({0, 0, 9});
    docked._pActorDataBoat()->SetFlagBoat(eBoatFlags::DOCKED_WITH_ISLAND, true);
    // At 9 metres straight ahead the docked ship is the very target of the blast, and still it may
    // move no more than a tenth of a metre.
    ship._pActorVisBoat()->OnAbilityBlunderBussFire(docked._pIdActor());
    sea.Run(3);
    EXPECT_LT(Distance(docked._pPosition(), {0, 0, 9}), 0.1f);
}

TEST_F(ShotsTest, AWeaponThatTakesAimSinksWithItsShip) {
    using Trick = void (*)(ActorVisualBoat&, int);
    // The lambdas capture nothing, so they turn into plain function pointers and can stand in a
    // constant table.
    constexpr Trick tricks[] = {
        [](ActorVisualBoat& ship, int target) { ship.OnAbilityBlunderBussFire(target); },
        [](ActorVisualBoat& ship, int target) { ship.OnMetorCallRequest(target); },
        [](ActorVisualBoat& ship, int target) { ship.OnSplinterShotRequest(target); },
        [](ActorVisualBoat& ship, int target) { ship.OnAbilityCannonShotRequest(target, eAbility::BURN_EM); }};
    constexpr eBoatFlags Struck = eBoatFlags::ROCKING_OUT | eBoatFlags::BURNING_DOT;
    ActorLogicBoat& other = Anchor({0, 0, 12});
    for (size_t trick = 0; trick < std::size(tricks); ++trick)
        for (const bool sinks : {true, false}) {
            // The ship may be gone from the scene by the end of the pass, so it is held by a Ref
            // that can be asked before it is used again.
            const Ref<ActorLogicBoat> ship = Anchor({});
            tricks[trick](*ship->_pActorVisBoat(), other._pIdActor());
            // After half a second the weapon is out but its work is not done, which is the moment
            // at which the ship has to sink.
            sea.Run(0.5f);
            EXPECT_EQ(AtWork(), 1) << trick;
            if (sinks) ship->OnDeath(false, 0, other._pIdActor());
            bool isStruck = false;
            // The target is looked at every tenth of a second for 4 seconds, because a flag may
            // come and go before the end. A weapon whose ship sank must never have struck, and one
            // whose ship sails on must have.
            for (int i = 0; i < 40; ++i) {
                sea.Run(0.1f);
                isStruck |= Lost(other) > 0 || other._pActorDataBoat()->CheckFlagBoat(Struck);
            }
            EXPECT_EQ(isStruck, !sinks) << trick;
            EXPECT_EQ(AtWork(), 0) << trick;
            if (ship) ship->_pIsInUse(false);
            sea.Run(6);  // until it burns no longer
            other.Teleport({0, 0, 12}, Vec3::Forward());
            // Health lost in one pass would count as a hit in the next, even when the weapon had
            // gone down with its ship.
            other._pHealth(other._pHealthMax());
        }
}

TEST_F(ShotsTest, AnAnchorPullsNobodyThroughLand) {
    const Vec3 island{0, 0, 20};
    sea.RaiseIsland(island);
    ActorLogicBoat &ship = Anchor({}), &caught = Anchor({0, 0, 36});  // its stern towards the land
    ship._pActorVisBoat()->OnWeighAnchorTargetSet(caught._pIdActor());
    float closest = 100;
    // Single frames are stepped here so that the nearest point of the whole way is caught, not
    // just the place where the pull ends. The caught ship starts 16 metres from the island: below
    // 12 shows that it was really pulled, and above 5 that the land held it back.
    for (const double end = Time::Now() + 3; Time::Now() < end; Game::Step())
        closest = std::min(closest, Distance(caught._pPosition(), island));
    EXPECT_LT(closest, 12);
    EXPECT_GT(closest, 5);
}

TEST_F(ShotsTest, AGunComesUpTurnedToItsTarget) {
    ActorLogicBoat &ship = Anchor({}), &other = Anchor({0, 0, -12});
    ship._pActorVisBoat()->OnAbilityCannonShotRequest(other._pIdActor(), eAbility::BURN_EM);
    // No time has run since the request, so the gun is seen as it first appears. This also keeps
    // the loop below from passing merely because there is no gun to look at.
    ASSERT_EQ(AtWork(), 1);
    // The target lies towards negative z, and -0.99 leaves the barrel about 8 degrees to either
    // side.
    for (const AbilitySpawner* const gun : SceneObject::FindAll<AbilitySpawner>())
        if (gun->_pInUse()) EXPECT_LT(gun->transform().Forward().z, -0.99f);
}

TEST_F(ShotsTest, GunsAndShotsGoBackAndWorkAgain) {
    ActorLogicBoat &ship = Anchor({}), &other = Anchor({0, 0, 12});
    // Twelve rounds with two weapons each ask for far more than are ever out at once, so those
    // that went back have to serve again. Health is filled up first, so that the loss of more than
    // 30 belongs to this round alone.
    for (int i = 0; i < 12; ++i) {
        other._pHealth(other._pHealthMax());
        ship._pActorVisBoat()->OnMetorCallRequest(other._pIdActor());
        ship._pActorVisBoat()->OnAbilityCannonShotRequest(other._pIdActor(), eAbility::BURN_EM);
        EXPECT_EQ(AtWork(), 2);
        sea.Run(4);
        EXPECT_EQ(AtWork(), 0);
        EXPECT_GT(Lost(other), 30) << i;
    }
    // Who has gone is left alone.
    ship._pActorVisBoat()->OnMetorCallRequest(other._pIdActor());
    sea.Run(1);
    // The target leaves while the weapon is still busy with it, and the weapon has to notice
    // within a tenth of a second.
    other._pIsInUse(false);
    sea.Run(0.1f);
    EXPECT_EQ(AtWork(), 0);
}

TEST_F(ShotsTest, ADockedShipEndsWhatItHadBegun) {
    ActorLogicBoat& diver = Anchor({}, "Crew01_FinnOFish");
    AbilityActive& dive = Trick(diver, eAbility::DIVE_DIVE_DIVE);
    ASSERT_TRUE(dive.Activate());
    // Diving moves the ship to another layer at once, within Activate. Whatever ends the dive has
    // to put the layer back.
    EXPECT_EQ(diver.Object().Layer, GlobalDefines::LAYER_SUBMARINE);
    diver._pActorDataBoat()->SetFlagBoat(eBoatFlags::DOCKED_WITH_ISLAND, true);
    sea.Run(0.02f);
    EXPECT_EQ(diver.Object().Layer, GlobalDefines::LAYER_BOAT) << "or no ball would ever hit it again";
    EXPECT_FALSE(dive._pIsActive());
    // A dive cut short by docking costs no waiting time, unlike one that has run its course.
    EXPECT_FALSE(dive._pIsCoolingDown());
}

TEST_F(ShotsTest, TheLeechTakesTheFarthestAndTheAnchorTheNearestWithoutAnIslandBetween) {
    ActorLogicBoat &near = Anchor({0, 0, 10}), &far = Anchor({14, 0, 0});
    ActorLogicBoat& leech = Anchor({}, "Crew09_CountLeech");
    // The leech begins with room to gain, as what it takes is added to its own health one for one.
    leech._pHealth(50);
    ASSERT_TRUE(Trick(leech, eAbility::LIFESTEAL).Activate());
    sea.Run(1);
    EXPECT_EQ(Lost(near), 0);
    EXPECT_GT(Lost(far), 5);
    EXPECT_NEAR(leech._pHealth(), 50 + Lost(far), 0.3f);
    far.Teleport({100, 0, 0}, Vec3::Forward());
    sea.Run(0.1f);
    // The loss is noted a moment after the ship has left, and from then on it must not grow.
    const float lost = Lost(far);
    sea.Run(1);
    EXPECT_EQ(Lost(far), lost) << "out of reach";

    // The island now lies between the fisher at -3 and the near ship at 10.5. That ship is 13.5
    // metres away and the far one about 14.3, so without the land the near one would be caught.
    // The leech is sent away first, so that it is not the nearest of all.
    sea.RaiseIsland({0, 0, 4.5f});
    leech.Teleport({0, 0, -60}, Vec3::Forward());
    near.Teleport({0, 0, 10.5f}, Vec3::Right());
    far.Teleport({14, 0, 0}, Vec3::Forward());
    ActorLogicBoat& fisher = Anchor({0, 0, -3}, "Crew10_BigAnka");
    Trick(fisher, eAbility::WEIGH_ANCHOR).Activate();
    sea.Run(1.9f);
    EXPECT_NEAR(near._pPosition().z, 10.5f, 0.1f);
    EXPECT_NEAR(Distance(far._pPosition(), fisher._pPosition()), 5, 0.5f);
}

// However seldom there is a new picture, none flies through a hull.
TEST_F(ShotsTest, BallsHitAsWellOnASlowMachine) {
    GameData::_pInstance()->_noAttack = false;
    ActorLogicBoat &ship = Anchor({}), &target = Anchor({12, 0, 0});
    // One broadside is fired and then watched for at least 1.5 seconds in frames of the given
    // length, and the answer is only what was lost in that time. At 0.25 s that makes just 6
    // steps, so a ball covers a long way in each.
    const auto damage = [&](float frame) {
        const float before = Lost(target);
        ship.RequestFireCannons();
        for (float time = 0; time < 1.5f; time += frame) Game::Step(frame);
        return Lost(target) - before;
    };
    const float usual = damage(0.02f);
    EXPECT_GT(usual, 0);
    for (const float frame : {0.14f, 0.25f}) EXPECT_FLOAT_EQ(damage(frame), usual) << frame;
    // At 33 metres the target is out of reach, and a long last step must not carry a ball that far
    // either.
    target.Teleport({33, 0, 0}, Vec3::Forward());
    for (int i = 0; i < 14; ++i) EXPECT_EQ(damage(0.3f), 0) << "nor farther than else";
    target.Teleport({9, 0, 0}, Vec3::Forward());
    EXPECT_GE(damage(0.3f), usual) << "all of the pool have flown and missed by now";
}

TEST_F(ShotsTest, BallsFlyOnWhereAShipHasGoneDown) {
    GameData::_pInstance()->_noAttack = false;
    ActorLogicBoat &ship = Anchor({}), &sunk = Anchor({6, 0, 0}), &target = Anchor({12, 0, 0});
    // The wreck must not come back during the 5 seconds of the test, since it would then stand in
    // the line of fire at 6 metres and take the balls meant for the ship behind it.
    sunk.SetRespawnTime(20);
    sunk.TakeDamage(sunk._pHealth(), {}, Vec3::Up(), -1, false, 0);
    sea.Run(4);
    ship.RequestFireCannons();
    sea.Run(1);
    EXPECT_GT(Lost(target), 0);
}

// Times can be set from outside.
TEST_F(ShotsTest, ALinkThatTakesNoTimeHoldsNobody) {
    // The change comes before the ships are launched, so the ability starts out with a time of 0.
    // Activate then has to go straight on to cooling down, without a step in which the link holds
    // anyone.
    Change(eAbility::LIFESTEAL, R"({"_timeActive": 0})");
    ActorLogicBoat &victim = Anchor({0, 0, 10}), &leech = Anchor({}, "Crew09_CountLeech");
    Trick(leech, eAbility::LIFESTEAL).Activate();
    EXPECT_TRUE(Trick(leech, eAbility::LIFESTEAL)._pIsCoolingDown());
    sea.Run(1);
    EXPECT_EQ(Lost(victim), 0);
}

TEST_F(ShotsTest, AChainGrowsLinkByLinkAndLetsGo) {
    ActorLogicBoat &one = Anchor({}), &other = Anchor({0, 0, 10});
    // The link is made by hand and belongs to no ability, so nothing but this test calls its
    // Update.
    ShipLinkLifeSteal link(one._pActorVisBoat(), other._pActorVisBoat());
    const auto grow = [](ShipLink& chain, float seconds) {
        // Half a step is taken off the end, because the rounding in the sum could otherwise add
        // one step too many: 0.2 seconds are to be 10 steps, not 11.
        for (float time = 0; time < seconds - 0.01f; time += 0.02f) {
            TestSea::Run(0.02f);
            chain.Update();
        }
    };
    grow(link, 0.2f);
    EXPECT_EQ(link._pLinks().size(), 1u);
    grow(link, 0.2f);
    EXPECT_EQ(link._pLinks().size(), 2u);
    // The chain has had 1.6 seconds in all by now, and five links span the 10 metres between the
    // ships.
    grow(link, 1.2f);
    EXPECT_EQ(link._pLinks().size(), 5u);
    EXPECT_TRUE(link._pLinkComplete());
    // The segment is held on its own, since the chain's list is empty once it has let go. It then
    // has to be switched off, though it still exists.
    const Ref<SceneObject> segment = link._pLinks().front();
    EXPECT_TRUE(segment->IsActive());

    ShipLinkWeighAnchor anchor(one._pActorVisBoat(), other._pActorVisBoat());
    grow(anchor, 0.6f);
    // The pull leads to a point 5 metres before the ship that holds the anchor, here halfway
    // between the two.
    EXPECT_EQ(other._pKnockbackPos(), (Vec3{0, 0, 5}));
    Destroy(other.Object());
    TestSea::Run(0.02f);
    // Neither chain is told that its ship is gone. Each has to find out in its next Update, and
    // the casts only give both the same type for the list.
    for (ShipLink* chain : {static_cast<ShipLink*>(&link), static_cast<ShipLink*>(&anchor)}) {
        chain->Update();
        EXPECT_FALSE(chain->_pIsValid());
    }
    EXPECT_FALSE(segment->IsActive());
    EXPECT_TRUE(link._pLinks().empty());
}

TEST_F(ShotsTest, TheTurtleRowsWhileItIsSeenAndFree) {
    SceneObject& eye = SceneObject::Create("Eye");
    eye.Add<Camera>();
    // The camera is set up by hand, because without an eye on the turtle its oars have no reason
    // to move.
    eye.Add<ControllerCamera>().OnStartInitialising();
    ActorLogicBoat& turtle = sea.HoldStill(sea.Launch({0, 0, 20}, 0, "Ship04_TurtleShip"));
    const Transform& oar = SceneObject::FindByName("oarRight0")->transform();
    const auto moves = [&] {
        // The oar's rotation within its parent is compared, so a movement of the ship as a whole
        // does not count as rowing.
        const Quat before = oar.LocalRotation();
        TestSea::Run(0.3f);
        return oar.LocalRotation() != before;
    };
    sea.Run(0.1f);
    EXPECT_TRUE(moves());
    turtle._pActorDataBoat()->SetFlagBoat(eBoatFlags::DOCKED_WITH_ISLAND, true);
    sea.Run(0.1f);
    EXPECT_FALSE(moves());
}

}  // namespace
