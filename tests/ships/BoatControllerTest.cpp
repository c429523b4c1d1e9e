// Hands and brains at the helm.
#include <gtest/gtest.h>

#include "TestSea.h"
#include "presentation/camera/ControllerCamera.h"
#include "progression/GameData.h"
#include "runtime/picture/Input.h"
#include "ships/BoatController_Human.h"

namespace {

struct BoatControllerTest : testing::Test {
    // Moves finger 1 and runs one frame, in which the controller can see it.
    void Finger(Vec2 place, TouchPhase phase) {
        Input::InjectTouch(1, place, phase);
        sea.Run(0.02f);
    }

    TestSea sea;
    // These members are made in the order in which they stand: the sea launches the ship, and the
    // ship has the controller. The cast throws if a player's ship is steered by something else.
    ActorLogicBoat& ship = sea.LaunchPlayer({});
    BoatController_Human& hand = dynamic_cast<BoatController_Human&>(*ship._pController());
};

TEST_F(BoatControllerTest, AFingerSteersAwayFromWhereItCameDown) {
    Finger({500, 500}, TouchPhase::Began);
    EXPECT_EQ(hand._pNormMovementInput(), Vec2()) << "before the HUD says that it is meant for the ship";
    hand.StartDrag(Input::GetTouch(0).id);
    // The finger is where it came down, so there is no way to steer yet.
    Finger({500, 500}, TouchPhase::Moved);
    EXPECT_FALSE(hand._pHasActiveInput());
    // The way from (500, 500) is (3, -4), which has length 5 and so gives (0.6, -0.8).
    Finger({503, 496}, TouchPhase::Moved);
    EXPECT_NEAR(hand._pNormMovementInput().x, 0.6f, 1e-4f) << "the way counts, not its length";
    EXPECT_NEAR(hand._pNormMovementInput().y, -0.8f, 1e-4f);
    sea.Run(0.1f);
    EXPECT_TRUE(ship._pActorDataBoat()->CheckFlagBoat(eBoatFlags::HAS_INPUT_DIRECTION));

    // Being frozen takes the input away although the finger is still down.
    ship.OnFrozenByPowerUp();
    EXPECT_FALSE(hand._pHasActiveInput());
    sea.Run(3.1f);
    Finger({503, 496}, TouchPhase::Ended);
    sea.Run(0.02f);
    Finger({600, 500}, TouchPhase::Began);
    EXPECT_FALSE(hand._pHasActiveInput()) << "a new finger needs a new start";
}

TEST_F(BoatControllerTest, AFingerThatWasDrawnBeforeTheStartSteersAtOnce) {
    Finger({500, 500}, TouchPhase::Began);
    // The way is measured from where the finger came down and not from where it was at StartDrag:
    // 60 to the right makes (1, 0).
    Finger({560, 500}, TouchPhase::Moved);
    hand.StartDrag(Input::GetTouch(0).id);
    sea.Run(0.02f);
    EXPECT_EQ(hand._pNormMovementInput(), Vec2(1, 0));
}

TEST_F(BoatControllerTest, OfAShipThatSinksTheHandLetsGo) {
    Vec2 shown;
    BoatController_Human::_OnSteered.Add([&](Vec2 way) { shown = way; });
    Finger({500, 500}, TouchPhase::Began);
    hand.StartDrag(Input::GetTouch(0).id);
    Finger({560, 500}, TouchPhase::Moved);
    EXPECT_EQ(shown, Vec2(1, 0));
    ship.OnDeath(true, 0, -1);
    // Whoever shows the steering is told of a zero way when the ship dies, although the finger has
    // not been lifted.
    EXPECT_EQ(shown, Vec2());
}

TEST_F(BoatControllerTest, WithoutAHandTheShipSailsOnUnlessItIsHeld) {
    // With no finger the ship sails straight ahead by itself, so x stays 0 while the speed passes
    // 9.
    sea.Run(3);
    EXPECT_GT(ship._pSpeed(), 9);
    EXPECT_NEAR(ship._pPosition().x, 0, 0.01f);
    ship._pActorDataBoat()->SetFlagBoat(eBoatFlags::DOCKED_WITH_ISLAND, true);
    sea.Run(3);
    EXPECT_LT(ship._pSpeed(), 1);
    // The dock lets go and sailing by itself is switched off in the same moment, so the ship now
    // stays slow for the second reason alone.
    ship._pActorDataBoat()->SetFlagBoat(eBoatFlags::DOCKED_WITH_ISLAND, false);
    GameData::_pInstance()->_autoSail = false;
    sea.Run(3);
    EXPECT_LT(ship._pSpeed(), 0.1f);
}

}  // namespace
