// What the player is told of his guns before he fires is what they do.
#include <gtest/gtest.h>

#include "TestSea.h"
#include "actors/eDamageType.h"
#include "progression/GameData.h"
#include "runtime/core/Random.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/MeshRenderer.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/CourseMarker.h"
#include "ships/GunSights.h"
#include "ships/Plight.h"
#include "ships/TurnSign.h"
#include "ships/pickups/ControllerPowerUps.h"
#include "ships/shots/ActorDataProjectile.h"
#include "ships/shots/ActorLogicProjectile.h"
#include "ships/shots/Cannon.h"
#include "ships/shots/GunDeck.h"
#include "weather/ControllerBattleArea.h"

namespace {

// gtest builds this anew for each test, so the ships of one test are not there in the next.
struct GunSightsTest : testing::Test {
    // Takes the strongest flash of all meshes below the ship: one lit mesh is enough, and a ship
    // without meshes gives 0.
    static float Flash(const ActorLogicBoat& ship) {
        float most = 0;
        for (const MeshRenderer* mesh : ship.Object().GetAllBelow<MeshRenderer>(true))
            most = std::max(most, mesh->Flash().a);
        return most;
    }

    TestSea sea{"NONE", TestSea::Ships::REAL};
};

// Puts the target at 200 random places, asks the sights, fires, and counts how often promise and
// outcome agree.
TEST_F(GunSightsTest, WhoIsInThemIsHit) {
    Random::Seed(1);
    ActorLogicBoat& ship = sea.Launch({}, 0, "Ship00_DeadReconing");
    ActorLogicBoat& target = sea.Launch({}, 0, "Ship01_Huntmaster");
    target._pController(std::make_unique<TestHelm>(Vec2{0, 1}));
    GameData::_pInstance()->_noAttack = true;  // but when told
    int hits = 0, inSights = 0, asTold = 0;
    // Damage by others doesn't count, only that which bears the id of the ship. The count is set
    // back to 0 before each broadside.
    target._OnActorDamageThis.Add([&](float, int, int by) { hits += by == ship._pIdActor(); });
    constexpr int Tries = 200;
    for (int i = 0; i < Tries; ++i) {
        ship._pController(std::make_unique<TestHelm>(Vec2{0, 1}));
        ship.Teleport({}, Vec3::Forward());
        // A random way times 7 to 32, so the target may lie ahead, astern or on either side, near
        // or far.
        const Vec2 way = Random::OnCircle() * Random::Float(7, 32);
        target.Teleport({way.x, 0, way.y}, Vec3::Forward());
        // Without this the damage of many tries would add up and sink one of them before the loop
        // is through.
        for (ActorLogicBoat* each : {&ship, &target}) each->_pHealth(each->_pHealthMax());
        sea.Run(0.1f);
        const auto [port, starboard] = ship.Object().GetBelow<GunSights>(true)->Aim(ship, 1);
        EXPECT_FALSE(port && starboard);
        // The ship has just been set to face forward, so the sign of x tells the side: a target at
        // (10, 5) lies to starboard and only that answer counts.
        const bool isTold = way.x > 0 ? starboard : port;
        hits = 0;
        // Lifted for this one call and set again before the sea runs on, so that the hits counted
        // below come from the broadside asked for here.
        GameData::_pInstance()->_noAttack = false;
        ship.RequestFireCannons();
        GameData::_pInstance()->_noAttack = true;
        sea.Run(1.3f);
        inSights += isTold;
        // Both kinds of agreement count: promised and hit, and not promised and missed.
        asTold += isTold == (hits > 0);
    }
    // More than 20 of 200. Sights that promise nothing would agree with each miss, and could pass
    // the check below without this one.
    EXPECT_GT(inSights, Tries / 10);
    std::printf("%d of %d in the sights, %d as told\n", inSights, Tries, asTold);
    EXPECT_GT(asTold, Tries * 9 / 10);
}

// Both at full speed: near by all balls of some broadsides hit, and none that was promised to hit misses altogether.
// Each fight is sailed three times: to see the arrow, and to come about to either side.
TEST_F(GunSightsTest, TheArrowPointsToTheSideThatBringsAShotSooner) {
    constexpr float Step = 0.02f, Long = 4;  // seconds
    Random::Seed(1);
    ActorLogicBoat& ship = sea.Launch({}, 0, "Ship00_DeadReconing");
    ActorLogicBoat& target = sea.Launch({60, 0, 0}, 0, "Ship01_Huntmaster");
    GameData::_pInstance()->_noAttack = true;
    GunSights& sights = *ship.Object().GetBelow<GunSights>(true);
    const TurnSign& sign = *ship.Object().GetBelow<TurnSign>(true);
    // Each call also sails the sea on by one Step, so the loops that use it need no Run of their
    // own.
    const auto bears = [&] {
        sea.Run(Step);
        const auto [port, starboard] = sights.Aim(ship, 1);
        return port > 0 || starboard > 0;
    };
    int shown = 0, right = 0;
    for (int i = 0; i < 100; ++i) {
        const Vec2 place = Random::OnCircle() * Random::Float(8, 15), course = Random::OnCircle();
        // Sets up the same meeting each time: both stopped, put in their places, then a second
        // straight ahead. The arrow and the two turns can be compared only because all three begin
        // alike.
        const auto begin = [&] {
            for (ActorLogicBoat* each : {&ship, &target}) each->StopMovement();
            ship.Teleport({}, Vec3::Forward());
            target.Teleport({place.x, 0, place.y}, Vec3{course.x, 0, course.y});
            ship._pController(std::make_unique<TestHelm>(Vec2{0, 1}));
            target._pController(std::make_unique<TestHelm>(course));
            for (float time = 0; time < 1; time += Step) bears();
            return sign._pSide();
        };
        const int side = begin();
        if (side == 0) continue;
        // The time until guns bear, at 0 for a turn to port and at 1 for one to starboard.
        std::array<float, 2> until{};
        for (const int turn : {-1, 1}) {
            begin();
            float& time = until.at(turn > 0);
            // The limit is tested first, so no step is sailed beyond it. Guns that bear in the
            // first step leave 0, and guns that don't bear at all leave about 4.
            for (; time < Long && !bears(); time += Step) {
                // Reckoned from the present heading at each step, so the helm stays 70 degrees
                // over and the ship goes on turning instead of settling on a course.
                const Vec3 way = Quat::About(Vec3::Up(), float(turn) * 70) * ship._pForward();
                ship._pController(std::make_unique<TestHelm>(Vec2{way.x, way.z}.Normalised()));
            }
        }
        constexpr float Alike = 0.4f;
        // With 1.0 and 1.2 s either side will do, so the arrow can't be wrong there. This also
        // drops the fights in which neither turn brings a shot, as both times are then about 4.
        if (std::abs(until[0] - until[1]) < Alike) continue;
        ++shown;
        // With 2.0 s to port and 1.2 s to starboard the arrow is right if its side is above 0;
        // with 1.0 and 4 it must be below 0.
        right += (until[1] < until[0]) == (side > 0);
    }
    std::printf("%d arrows, %d to the better side\n", shown, right);
    EXPECT_GT(shown, 12);
    // In whole numbers: of 25 arrows at least 22 must be right.
    EXPECT_GE(right, shown * 9 / 10);
}

// As soon as one who keeps the helm far over until his guns bear.
TEST_F(GunSightsTest, AThumbThatRestsAtTheMarkGetsAShot) {
    constexpr float Step = 0.02f, Soon = 2.5f;  // seconds
    Random::Seed(1);
    ActorLogicBoat& ship = sea.Launch({}, 0, "Ship00_DeadReconing");
    ActorLogicBoat& target = sea.Launch({60, 0, 0}, 0, "Ship01_Huntmaster");
    GameData::_pInstance()->_noAttack = true;
    const TurnSign& sign = *ship.Object().GetBelow<TurnSign>(true);
    // Degrees are counted from the world's forward and not from the bow, so the same number again
    // and again is a fixed course on which the ship comes to rest.
    const auto steer = [&](float degrees) {
        const Vec3 way = Quat::About(Vec3::Up(), degrees) * Vec3::Forward();
        ship._pController(std::make_unique<TestHelm>(Vec2{way.x, way.z}));
    };
    // Steers before each step and looks after it. If no gun bears, the result is no less than the
    // limit, and this is how callers tell that from a shot.
    const auto untilBearing = [&](float longest, const std::function<void()>& eachStep) {
        float time = 0;
        for (; time < longest; time += Step) {
            eachStep();
            sea.Run(Step);
            const auto [port, starboard] = ship.Object().GetBelow<GunSights>(true)->Aim(ship, 1);
            if (port > 0 || starboard > 0) break;
        }
        return time;
    };
    int shown = 0;
    float resting = 0, chasing = 0;
    for (int i = 0; i < 100; ++i) {
        const Vec2 place = Random::OnCircle() * Random::Float(8, 15), course = Random::OnCircle();
        const auto meet = [&] {
            ship.Teleport({}, Vec3::Forward());
            target.Teleport({place.x, 0, place.y}, Vec3{course.x, 0, course.y});
            target._pController(std::make_unique<TestHelm>(course));
            // Guns that bear within 0.8 s straight ahead need no turn, so such a meeting counts as
            // one without an arrow.
            return untilBearing(0.8f, [&] { steer(0); }) < 0.8f ? 0 : sign._pSide();
        };
        if (meet() == 0) continue;
        // Read once and then held, even if the arrow moves on: this is the thumb at rest.
        const float mark = sign._pCourse();
        const float rested = untilBearing(Soon, [&] { steer(mark); });
        // The same meeting once more, for the other way to steer. The arrow is asked again, and if
        // it is gone now the pair is dropped before either time is added.
        const int side = meet();
        if (side == 0) continue;
        ++shown;
        resting += rested;
        // Here the course runs ahead of the bow by 70 degrees at each step, so the ship doesn't
        // stop turning before its guns bear.
        chasing += untilBearing(Soon, [&] { steer(ship.transform().Yaw() + 70 * float(side)); });
    }
    std::printf("%d marks: a shot after %.2f s, after %.2f s with the helm far over\n", shown, resting / float(shown),
                chasing / float(shown));
    EXPECT_GT(shown, 20);
    // The sums may be compared as they are, since both hold one time for each mark shown.
    EXPECT_LT(resting, 1.2f * chasing);
    // On average less than 1.5 s, so with 30 marks the sum must stay below 45. Without it, two
    // equally hopeless ways to steer would pass.
    EXPECT_LT(resting, 0.6f * Soon * float(shown));
}

// Or whoever follows it turns on, and loses his shot.
TEST_F(GunSightsTest, TheArrowGoesAsSoonAsGunsBear) {
    constexpr float Step = 0.02f;
    GameData::_pInstance()->_noAttack = true;
    ActorLogicBoat& ship = sea.Launch({}, 0, "Ship00_DeadReconing");
    // Nearly ahead and a little to starboard. Both are of one kind and steer alike, so it keeps
    // that place while they sail.
    ActorLogicBoat& target = sea.Launch({4, 0, 12}, 0, "Ship00_DeadReconing");
    for (ActorLogicBoat* each : {&ship, &target}) each->_pController(std::make_unique<TestHelm>(Vec2{0, 1}));
    const auto sail = [&](float seconds) {
        for (float time = 0; time < seconds; time += Step) {
            sea.Run(Step);
            // The answer isn't used: the sights are asked at each step so that the sign is read
            // after a fresh look.
            ship.Object().GetBelow<GunSights>(true)->Aim(ship, 1);
        }
        return ship.Object().GetBelow<TurnSign>(true)->_pSide();
    };
    EXPECT_NE(sail(1.5f), 0);
    // Now straight abeam to starboard, where guns bear without a turn, and the sign has 0.3 s to
    // go out.
    target._pPosition(ship._pPosition() + Vec3{11, 0, 0});
    EXPECT_EQ(sail(0.3f), 0);
}

// The foe lies 7 to starboard on the same course, so the way out is to port, which is -1.
TEST_F(GunSightsTest, WhoeverWouldSinkFirstSideBySideIsShownTheWayOut) {
    constexpr float Step = 0.02f;
    GameData::_pInstance()->_noAttack = true;
    ActorLogicBoat& ship = sea.Launch({}, 0, "Ship00_DeadReconing");
    ActorLogicBoat& foe = sea.Launch({7, 0, 0}, 0, "Ship00_DeadReconing");
    const auto sail = [&](float health, float healthOfFoe, Vec3 place = {}) {
        ship.Teleport(place, Vec3::Forward());
        foe.Teleport(place + Vec3{7, 0, 0}, Vec3::Forward());
        for (float time = 0; time < 3; time += Step) {
            for (ActorLogicBoat* each : {&ship, &foe}) each->_pController(std::make_unique<TestHelm>(Vec2{0, 1}));
            // Health is set again at each step, so the odds stay as the caller gave them for the
            // whole three seconds.
            ship._pHealth(health);
            foe._pHealth(healthOfFoe);
            sea.Run(Step);
            ship.Object().GetBelow<GunSights>(true)->Aim(ship, 1);
        }
        return ship.Object().GetBelow<TurnSign>(true)->_pSide();
    };
    EXPECT_EQ(sail(30, 60), -1);
    EXPECT_EQ(sail(60, 30), 0) << "he wins";
    SceneObject::Create("area").Add<ControllerBattleArea>().SetUp(50, 50, 1000, 1);
    EXPECT_EQ(sail(30, 60), -1);
    // The same odds as before, but away from the foe now means further out than -32, so no way is
    // shown.
    EXPECT_EQ(sail(30, 60, {-32, 0, -15}), 0) << "into the storm";
}

// Tries 25 places to starboard, five distances by five shifts ahead or astern, with both ships
// under way.
TEST_F(GunSightsTest, AShipThatSailsAlongsideIsHit) {
    ActorLogicBoat& ship = sea.Launch({}, 0, "Ship00_DeadReconing");
    ActorLogicBoat& target = sea.Launch({60, 0, 0}, 0, "Ship00_DeadReconing");
    GameData::_pInstance()->_noAttack = true;
    for (ActorLogicBoat* each : {&ship, &target}) each->_pController(std::make_unique<TestHelm>(Vec2{0, 1}));
    // Both need time to gain speed; being alike they then keep pace, and a place given below holds
    // while the balls fly.
    sea.Run(3);
    float most = 0;
    int inSights = 0;
    for (const float away : {6.f, 10.f, 14.f, 18.f, 22.f})
        for (const float ahead : {-4.f, -2.f, 0.f, 2.f, 4.f}) {
            target._pPosition(ship._pPosition() + Vec3{away, 0, ahead});
            const bool isTold = ship.Object().GetBelow<GunSights>(true)->Aim(ship, 1)[1];
            const float before = target._pHealth();
            GameData::_pInstance()->_noAttack = false;
            ship.RequestFireCannons();
            GameData::_pInstance()->_noAttack = true;
            sea.Run(1.3f);
            const float lost = before - target._pHealth();
            inSights += isTold;
            // Only a promise is checked. A hit that wasn't promised is no failure here.
            if (isTold) EXPECT_GT(lost, 0) << away << " away, " << ahead << " ahead";
            most = std::max(most, lost);
            target._pHealth(target._pHealthMax());
        }
    EXPECT_GT(inSights, 10);
    // More than three balls' worth from one broadside, so at least one place must be struck by
    // several balls and not by a stray one.
    EXPECT_GT(most, 3 * ship._pActorDataBoat()->_pDamagePerProjectile());
}

TEST_F(GunSightsTest, NoIceSavesWhoIsAsGoodAsSunk) {
    const ActorLogicBoat& ship = sea.Launch({}, 0, "Ship00_DeadReconing");
    ActorLogicBoat& target = sea.Launch({12, 0, 0}, 0, "Ship00_DeadReconing");
    target.RegisterPowerUp(ePowerUp::ICE, false);
    sea.Run(1.3f);
    EXPECT_TRUE(GunSights::IsIcy(ship, target));
    // Just what one ball takes, so the hit that would meet the ice is also the one that sinks the
    // ship.
    target._pHealth(ship._pActorDataBoat()->_pDamagePerProjectile());
    EXPECT_FALSE(GunSights::IsIcy(ship, target));
}

// Both sail on and turn, and the shot is fired up to half a second after the look.
TEST_F(GunSightsTest, NoShotFreezesWithoutAWarning) {
    Random::Seed(1);
    ActorLogicBoat& ship = sea.Launch({}, 0, "Ship00_DeadReconing");
    GameData::_pInstance()->_noAttack = true;  // but when told
    int frozen = 0, warned = 0, unforeseen = 0;
    constexpr int Tries = 300;
    ActorLogicBoat& target = sea.Launch({60, 0, 0}, 0, "Ship00_DeadReconing");
    for (int i = 0; i < Tries; ++i) {
        for (ActorLogicBoat* each : {&ship, &target}) {
            const Vec2 course = Random::OnCircle();
            each->_pController(std::make_unique<TestHelm>(course));
            const Vec2 ahead = Random::OnCircle();
            // The ship stays in the middle, and the target lies 6 to 34 away with a heading and a
            // course of its own.
            const Vec2 place = each == &ship ? Vec2() : Random::OnCircle() * Random::Float(6, 34);
            each->Teleport({place.x, 0, place.y}, Vec3{ahead.x, 0, ahead.y});
            each->_pHealth(each->_pHealthMax());
        }
        // Clears what the last try left before the ice is given anew, so each try begins with the
        // same power-up.
        target._pPowerUps()->InitReset();
        target.RegisterPowerUp(ePowerUp::ICE, false);
        sea.Run(1.3f);
        GunSights& sights = *ship.Object().GetBelow<GunSights>(true);
        for (int look = 0; look < 2; ++look) {  // the second one sees how it turns
            sea.Run(0.05f);
            sights.Aim(ship, 1);
        }
        const auto [port, starboard] = sights.SeesIce(ship);
        sea.Run(Random::Float(0, 0.5f));
        GameData::_pInstance()->_noAttack = false;
        ship.RequestFireCannons();
        GameData::_pInstance()->_noAttack = true;
        bool isFrozen = false;
        // Looks 15 times in 1.5 s, because one look at the end would miss a freeze that is already
        // over.
        for (int step = 0; step < 15; ++step) {
            sea.Run(0.1f);
            isFrozen |= ship._pPlight()._pSecondsFrozen() > 0;
        }
        // Lets the freeze wear off, or the next try would count it again.
        sea.Run(3);
        frozen += isFrozen;
        warned += port || starboard;
        unforeseen += isFrozen && !port && !starboard;
    }
    std::printf("%d of %d shots froze, %d were warned of, %d froze without a warning\n", frozen, Tries, warned,
                unforeseen);
    EXPECT_GT(frozen, Tries / 20);
    // One in twenty at most, in whole numbers: 40 frozen shots allow 2 surprises, and 16 to 19
    // allow none.
    EXPECT_LE(unforeseen, frozen / 20);
    // Sights that always warn would have no surprises at all, so fewer than 150 of the 300 tries
    // may bring a warning.
    EXPECT_LT(warned, Tries / 2);
}

// He has turned away meanwhile.
TEST_F(GunSightsTest, TheWarningOfIceStaysWhileBallsFly) {
    constexpr float Step = 0.02f;
    GameData::_pInstance()->_noAttack = true;
    ActorLogicBoat& ship = sea.Launch({}, 0, "Ship00_DeadReconing");
    ActorLogicBoat& target = sea.Launch({60, 0, 0}, 0, "Ship00_DeadReconing");
    target.RegisterPowerUp(ePowerUp::ICE, false);
    sea.Run(1.3f);
    ship.Teleport({}, Vec3::Forward());
    target.Teleport({24, 0, 0}, Vec3::Forward());
    sea.Run(0.1f);
    GunSights& sights = *ship.Object().GetBelow<GunSights>(true);
    // Ends the test if there is no warning to begin with, as there would be nothing that could
    // stay.
    ASSERT_TRUE(sights.SeesIce(ship)[1]);
    GameData::_pInstance()->_noAttack = false;
    ship.RequestFireCannons();
    GameData::_pInstance()->_noAttack = true;
    sea.Run(0.1f);
    // The target now lies straight ahead and neither broadside points at it, so the warning must
    // come from the balls that are already flying.
    ship.Teleport({}, Vec3::Right());
    // Ends with the freeze or with the last ball, and the check after the loop tells which of them
    // it was.
    while (TestSea::BallsInTheAir() > 0 && ship._pPlight()._pSecondsFrozen() <= 0) {
        const auto [port, starboard] = sights.SeesIce(ship);
        EXPECT_TRUE(port || starboard);
        sea.Run(Step);
    }
    EXPECT_GT(ship._pPlight()._pSecondsFrozen(), 0);
}

TEST_F(GunSightsTest, APlayersBallsFlyStraightAbeamAtAnySpeed) {
    ActorLogicBoat& ship = sea.LaunchPlayer({}, 0, "Ship00_DeadReconing");
    GameData::_pInstance()->_autoSail = false;
    GameData::_pInstance()->_manualFire = true;
    // Fires at rest, while gaining speed and after three seconds of sailing. Without a helm the
    // first broadside is fired at no speed.
    for (const float seconds : {0.f, 0.5f, 3.f}) {
        if (seconds > 0) ship._pController(std::make_unique<TestHelm>(Vec2{0, 1}));
        sea.Run(seconds + 0.1f);
        ship.RequestFireCannons();
        sea.Run(0.2f);
        Vec3 port, starboard;
        // The list also holds balls that aren't flying, so those are left out. The ship faces
        // forward, hence the sign of x tells the side a ball was fired from.
        for (const Ref<ActorLogicProjectile>& ball : ActorDataProjectile::_pListProjectiles())
            if (ball->_pIsInUse() && ball->_pIsAlive())
                (ball->_pForward().x < 0 ? port : starboard) += ball->_pForward();
        // A cosine of 0.995 is just under 6 degrees, so the mean way of a broadside may stray no
        // further from abeam.
        EXPECT_LT(port.Normalised().x, -0.995f) << ship._pSpeed() << " m/s";
        EXPECT_GT(starboard.Normalised().x, 0.995f) << ship._pSpeed() << " m/s";
        // Lets these balls come down, or they would be added to the next broadside.
        sea.Run(1.5f);
    }
}

// Of two who lie as near, before and behind, they don't turn from one to the other and back.
TEST_F(GunSightsTest, GunsSwingToWhoeverIsBesideTheShipAndLieStillThen) {
    GameData::_pInstance()->_noAttack = true;
    ActorLogicBoat& ship = sea.Launch({}, 0, "Ship00_DeadReconing");
    ActorLogicBoat& ahead = sea.Launch({60, 0, 0}, 0, "Ship00_DeadReconing");
    ActorLogicBoat& astern = sea.Launch({70, 0, 0}, 0, "Ship00_DeadReconing");
    const Cannon& gun = *ship._pBroadside().back();  // to starboard
    EXPECT_EQ(gun._pDeck()->_pTraining(), 0);
    // Stops both and puts the other at a bearing from the bow, where 90 is abeam to starboard.
    // Called before each step, it holds them there.
    const auto lie = [&](ActorLogicBoat& other, float bearing, float away) {
        for (ActorLogicBoat* each : {&ship, &other}) each->StopMovement();
        other.Teleport(ship._pPosition() + Quat::About(Vec3::Up(), bearing) * ship._pForward() * away, Vec3::Forward());
    };
    const auto guns = [&](const ActorLogicBoat& target) {
        return ship.Object().GetBelow<GunSights>(true)->GunsOn(ship, target);
    };
    lie(ahead, 55, 14);
    EXPECT_EQ(guns(ahead), 0);
    // The guns get 0.8 s to swing. Before that none of them bore on a ship at 55 degrees.
    for (int i = 0; i < 8; ++i) {
        lie(ahead, 55, 14);
        sea.Run(0.1f);
    }
    EXPECT_GT(guns(ahead), 0);
    float most = -90;
    for (int i = 0; i < 40; ++i) {
        // 60 and 120 lie equally far from abeam. The ship ahead is by turns 15 and 13 away and the
        // one astern 14, so the nearer one changes with each step.
        lie(ahead, 60, i % 2 ? 13 : 15);
        lie(astern, 120, 14);
        sea.Run(0.1f);
        // Forward is below 0 for this gun. Had it once swung to the ship astern, the greatest
        // value would have risen past 0.
        most = std::max(most, gun._pDeck()->_pTraining());
    }
    EXPECT_LT(most, -10);
    // Both far off and dead ahead, so nobody is beside the ship and the guns must come back to the
    // middle.
    lie(ahead, 0, 60);
    lie(astern, 0, 70);
    sea.Run(1.5f);
    EXPECT_NEAR(gun._pDeck()->_pTraining(), 0, 0.5f);
}

TEST_F(GunSightsTest, AHitLightsUpTheHullForAMoment) {
    ActorLogicBoat& ship = sea.LaunchPlayer({}, 0, "Ship00_DeadReconing");
    EXPECT_EQ(Flash(ship), 0);
    ship.TakeDamage(5, {3, 0, 0}, Vec3::Up(), -1, false, int(eDamageTypeProject::CANNON_BALL));
    // Read before the sea runs, so the blow itself must light the hull and not a later frame.
    EXPECT_GT(Flash(ship), 0.3f);
    sea.Run(0.4f);
    EXPECT_EQ(Flash(ship), 0);
}

TEST_F(GunSightsTest, AnArrowShowsWhereOneSteersUntilTheShipHasComeRound) {
    ActorLogicBoat& ship = sea.Launch({}, 0, "Ship00_DeadReconing");
    ship._pController(std::make_unique<TestHelm>(Vec2{1, 0}));
    ship._pActorDataBoat()->SetFlagBoat(eBoatFlags::SHOW_DIRECTION_MARKER, true);
    CourseMarker& marker = *ship.Object().GetBelow<CourseMarker>(true);
    const Transform& arrow = *marker.transform().FindChild("Way");
    const auto sail = [&](float seconds) {
        for (float time = 0; time < seconds; time += 0.05f) {
            sea.Run(0.05f);
            marker.Show(ship);
        }
    };
    sail(0.2f);
    EXPECT_TRUE(arrow.Object().IsActive());
    // The ship still faces forward while its helm points right, so the arrow must stand off to
    // that side.
    EXPECT_GT(arrow.Position().x - ship._pPosition().x, 4);
    sail(8);
    // Within about 18 degrees of the course steered, which is near enough for the arrow to go out.
    EXPECT_GT(ship._pForward().x, 0.95f);
    EXPECT_FALSE(arrow.Object().IsActive());
}

}  // namespace
