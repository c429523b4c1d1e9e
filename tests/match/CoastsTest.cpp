// Whoever steers straight at an island slides along its coast, in all ten seas, also out in the storm.
#include <gtest/gtest.h>

#include "AllArenas.h"
#include "FreeSea.h"
#include "ai/AvoidableIsland.h"
#include "progression/GameData.h"
#include "ships/TestSea.h"
#include "weather/ControllerBattleArea.h"

namespace {

struct CoastsTest : testing::TestWithParam<const char*> {};

TEST_P(CoastsTest, HoldNobodyFast) {
    FreeSea sea{&ControllerGameRules::SetBrRules, GetParam()};
    GameData::_pInstance()->_noAttack = true;
    ActorLogicBoat& ship = FreeSea::Ship();
    for (const Ref<ActorLogicBoat>& other : std::vector(ActorDataBoat::_pListBoats()))
        if (other != &ship) other->ReturnActor();
    ControllerBattleArea::_pInstance()->SetUp(40, 40, 1000, 1);  // the storm is nearly everywhere
    for (const AvoidableIsland* island : SceneObject::FindAll<AvoidableIsland>())
        for (int course = 0; island->_pHasWps() && course < 360; course += 60) {
            const Vec3 ahead = Quat::About(Vec3::Up(), float(course)) * Vec3::Forward();
            const Vec3 start = island->transform().Position() - ahead * 40;
            if (start.Length() > 140) continue;  // the sea ends there
            ship.Teleport(start, ahead);
            ship._pController(std::make_unique<TestHelm>(Vec2{ahead.x, ahead.z}));
            Vec3 was = start;
            double since = Time::Now();
            for (const double end = since + 12; Time::Now() < end && ship._pPosition().Length() < 150;) {
                Game::Step();
                ship._pHealth(ship._pHealthMax());
                if (Distance(was, ship._pPosition()) > 5) was = ship._pPosition(), since = Time::Now();
                ASSERT_LT(Time::Now() - since, 6)
                    << island->Object().Name << " with course " << course << " at " << was.x << ", " << was.z;
            }
        }
}
INSTANTIATE_TEST_SUITE_P(Arenas, CoastsTest, AllArenas(), [](const auto& arena) { return std::string(arena.param); });

}  // namespace
