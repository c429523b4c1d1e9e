// The way ashore as the player goes it, in a real battle.
#include "ui/hud/ScreenSpawnCannon.h"

#include <gmock/gmock.h>

#include "Hand.h"
#include "Messages.h"
#include "TestSaves.h"
#include "islands/CannonHopperSpawner.h"
#include "islands/ControllerIslandHop.h"
#include "islands/LandingArea.h"
#include "islands/TriggerDockForHop.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "match/ControllerNetworkGame.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/GameData.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ui/hud/ScreenHUD.h"
#include "ui/hud/ScreenIslandHop.h"

namespace {

// Steps one frame after each touch, so that two fingers sent one after the other arrive in a known
// order.
void Touch(int finger, Vec2 place, TouchPhase phase) {
    Input::InjectTouch(finger, place, phase);
    Game::Step();
}

TEST(ScreenSpawnCannonTest, TheFingerThatAimsSendsHimToThatSideOfTheBeach) {
    TestSaves saves;
    Messages messages;
    Game::Start();
    // The tap is tried only once the home screen has been reached, since && stops at the first
    // failure.
    ASSERT_TRUE(Hand::GoHome() && Hand::Tap("Battle"));
    ASSERT_TRUE(Hand::Wait(60, [] { return ControllerNetworkGame::_pGamePlayActive() && Hand::IsUp<ScreenHUD>(); }));
    GameData::_pInstance()->_autoSail = false;
    ControllerIslandHop& island = *SceneObject::FindByName("LookoutRock0")->Get<ControllerIslandHop>();
    island._pIsLocked(false);
    const Ref<LandingArea> beach = island.GetStartAreaByIndex(0);
    ActorLogicBoat& ship = *ActorDataBoat::FindLocalPlayerBoat();
    const Vec3 inland = beach->transform().Forward();
    // Puts the ship on the seaward side of the beach, at the beach's height: inland points ashore,
    // and its vertical part is dropped.
    ship.Teleport(beach->transform().Position() - Vec3{inland.x, 0, inland.z} * 11, Vec3::Forward());
    Game::RunFor(1.5f);  // the camera follows
    ActorVisualBoat& visual = *ship._pActorVisBoat();
    ActorLogicIslandHopper& hopper = *visual._pActorHopper();
    // The screen is given its pirate before the cannon is asked for, as it is to show up by itself
    // when he lands.
    ScreenIslandHop::_pInstance()->_pActorLocal(hopper);
    visual.OnHopperCannonSpawnRequest(beach, nullptr);
    ship._pActorDataBoat()->SetFlagBoat(eBoatFlags::HOPPER_ACTIVE | eBoatFlags::DOCKED_WITH_ISLAND, true);

    ASSERT_TRUE(Hand::Wait(5, [] { return ControllerCamera::_pCurrentModType() == eCameraMods::CANNON_AIMING; }));
    // Finger 1 goes 100 pixels to the right and finger 2 as far to the left. Were both counted,
    // they would cancel out; (1, 0) shows that only the first one aims.
    Touch(1, {400, 300}, TouchPhase::Began);
    Touch(2, {200, 300}, TouchPhase::Began);
    Touch(1, {500, 300}, TouchPhase::Moved);
    Touch(2, {100, 300}, TouchPhase::Moved);
    EXPECT_EQ(ScreenSpawnCannon::_pInstance()->_pSimpleInput()._pNormMovementInput(), Vec2(1, 0))
        << "the second finger does not aim";
    float roll = 0;
    // Also records the largest roll on every call, so it has to be polled throughout the flight.
    // DeltaAngle turns 359.8 degrees into -0.2, which keeps a tiny tilt from looking like a full
    // turn.
    const auto hasLanded = [&] {
        const float now = DeltaAngle(0, ControllerCamera::_pTransformCamera()->Roll());
        roll = std::max(roll, std::abs(now));
        return Hand::IsUp<ScreenIslandHop>() && hopper._pIsStanding();
    };
    // At most 30 steps of 0.2, six seconds of game time, with finger 1 held to the right.
    for (int i = 0; i < 30 && !hasLanded(); ++i) Game::Step(0.2f);  // on a slow machine he aims as far
    ASSERT_TRUE(Hand::Wait(10, hasLanded));
    EXPECT_LT(roll, 0.5f) << "degrees";
    // In the beach's own space x grows to the right, whichever way the beach faces.
    const Vec3 place = beach->transform().PointToLocal(hopper._pPosition());
    EXPECT_GT(place.x, 1.5f) << "to the right";
    EXPECT_FALSE(CannonHopperSpawner::_isPlayerUsingSpawner);
    Game::Stop();
    EXPECT_THAT(messages.problems, testing::IsEmpty());
}

}  // namespace
