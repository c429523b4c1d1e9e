// The storm about the player's ship.
#include <gtest/gtest.h>

#include "TestSea.h"
#include "actors/eDamageType.h"
#include "runtime/picture/ParticleSystem.h"
#include "ships/ShipStormPFX.h"

namespace {

// The order of the distances matters, because the storm starts farther out than it ends. At 80 it
// has not begun, at 95 it begins, at 60 it still goes on, and at 40 it is over.
TEST(ShipStormTest, SurroundsThePlayerOutsideTheArea) {
    TestSea sea;
    // The template has to be written before Load asks for it, and "#storm" points back to the
    // object's own id.
    sea.assets.Write("templates/Storm.json", R"({"id": "storm", "components": [
        {"ParticleSystem": {"_loops": true}}, {"ShipStormPFX": {"_stormPFX": "#storm"}}]})");
    sea.Rules().Data()._pIsBoundaryPain = true;
    ActorLogicBoat& ship = sea.LaunchPlayer({});
    SceneObject& storm = *Clone(Resources::Load<SceneObject>("Storm"));
    const ParticleSystem& clouds = *storm.Get<ParticleSystem>();
    // Distances from the middle; the area ends at 55.
    for (const auto& [distance, isStormy] :
         std::vector<std::pair<float, bool>>{{80, false}, {95, true}, {60, true}, {40, false}}) {
        ship.Teleport({0, 0, distance}, Vec3::Forward());
        sea.Run(0.1f);
        EXPECT_EQ(clouds.IsPlaying(), isStormy) << distance;
    }
    ship.Teleport({0, 0, 95}, Vec3::Forward());
    sea.Run(0.1f);
    // The storm comes along with the ship, which is still far outside when it sinks, so only its
    // death can end the clouds.
    EXPECT_LT(Distance(storm.transform().Position(), ship._pPosition()), 1);
    ship.TakeDamage(1000, {}, Vec3::Up(), -1, false, int(eDamageTypeProject::CANNON_BALL));
    sea.Run(0.1f);
    EXPECT_FALSE(clouds.IsPlaying());
}

TEST(ShipStormTest, IsLeftBehindInASingleLongFrame) {
    TestSea sea;
    sea.assets.Write("templates/Storm.json", R"({"id": "storm", "components": [
        {"ParticleSystem": {"_loops": true}}, {"ShipStormPFX": {"_stormPFX": "#storm", "_threshold": 400}}]})");
    sea.Rules().Data()._pIsBoundaryPain = true;
    ActorLogicBoat& ship = sea.LaunchPlayer({});
    const ParticleSystem& clouds = *Clone(Resources::Load<SceneObject>("Storm"))->Get<ParticleSystem>();
    // With this threshold 60 is enough to begin, where the test above is still calm at 80. At 50
    // the ship is back inside the area, and the storm has to end.
    for (const auto& [distance, isStormy] : {std::pair{60.f, true}, std::pair{50.f, false}}) {
        ship.Teleport({0, 0, distance}, Vec3::Forward());
        sea.Run(0.1f);
        EXPECT_EQ(clouds.IsPlaying(), isStormy) << distance;
    }
}

}  // namespace
