// What floats in the sea for ships to take.
#include <gtest/gtest.h>

#include "TestSea.h"
#include "progression/ControllerInventory.h"
#include "runtime/core/SceneObject.h"
#include "ships/pickups/ControllerPickupsInArea.h"

namespace {

TEST(PickupsTest, GoldIsTakenUntilItGoesUnder) {
    TestSea sea("NONE", TestSea::Ships::REAL);
    // The coins need more than 50 s, and the match must not end before.
    sea.Rules().LastForEver();
    ControllerInventory& purse = SceneObject::Create("Purse").Add<ControllerInventory>();
    TestSea::Run(0.02f);
    ActorLogicBoat& ship = sea.LaunchPlayer({40, 0, 0}, 0, "Ship00_DeadReconing");
    const int before = purse._pCurrencySoft();
    const auto drop = [](Vec3 place) {
        PickupBase* const coin = ControllerPickupsInArea::TakeFromPool(ePooledTypeLocal::LOCAL_SEA_COIN);
        coin->SetUp(place, Quat());
        return Ref<PickupBase>(coin);
    };
    // The ship begins 40 from one coin and 100 from the other, so it takes neither before it is
    // moved.
    const Ref<PickupBase> taken = drop({0, 0, 0}), late = drop({-60, 0, 0});
    TestSea::Run(1);
    ship.Teleport({0, 0, 0}, Vec3::Forward());
    TestSea::Run(0.2f);
    EXPECT_EQ(purse._pCurrencySoft(), before + 1);
    EXPECT_TRUE(taken->_pCollected());
    TestSea::Run(0.6f);
    EXPECT_FALSE(taken->_pInPlay()) << "back in its pool";

    // Since the drop 1 + 0.2 + 0.6 + 48.4 = 50.2 s have passed. The second coin is still there,
    // but can't be taken any more; a second later it is gone.
    TestSea::Run(48.4f);
    EXPECT_TRUE(late->_pInPlay());
    ship.Teleport({-60, 0, 0}, Vec3::Forward());
    TestSea::Run(0.3f);
    EXPECT_EQ(purse._pCurrencySoft(), before + 1) << "too late";
    TestSea::Run(1);
    EXPECT_FALSE(late->_pInPlay());
}

}  // namespace
