// Whoever steers straight at an island slides along its coast, in all ten seas, also out in the storm.
#include <gtest/gtest.h>

#include <functional>

#include "AllArenas.h"
#include "DrawnLand.h"
#include "FreeSea.h"
#include "ai/AvoidableIsland.h"
#include "progression/GameData.h"
#include "ships/TestSea.h"
#include "weather/ControllerBattleArea.h"

namespace {

// The player's ship is alone.
struct CoastsTest : testing::TestWithParam<const char*> {
    CoastsTest() {
        GameData::_pInstance()->_noAttack = true;
        for (const Ref<ActorLogicBoat>& other : std::vector(ActorDataBoat::_pListBoats()))
            if (other != &ship) other->ReturnActor();
    }

    FreeSea sea{&ControllerGameRules::SetBrRules, GetParam()};
    ActorLogicBoat& ship = FreeSea::Ship();
};

TEST_P(CoastsTest, HoldNobodyFast) {
    const auto sail = [&](const AvoidableIsland& island, float course, float calm) {
        const Vec3 ahead = Quat::About(Vec3::Up(), course) * Vec3::Forward();
        const Vec3 start = island.transform().Position() - ahead * 32;
        if (start.Length() > 140) return;  // the sea ends there
        ship.Teleport(start, ahead);
        ship._pController(std::make_unique<TestHelm>(Vec2{ahead.x, ahead.z}));
        Game::Step();
        if (ship._pHasIslandCollision()) return;  // another island lies there
        Vec3 was = start;
        double since = Time::Now();
        for (const double end = since + 12; Time::Now() < end && ship._pPosition().Length() < 150;) {
            Game::Step();
            ship._pHealth(ship._pHealthMax());
            if (Distance(was, ship._pPosition()) > 5) was = ship._pPosition(), since = Time::Now();
            ASSERT_LT(Time::Now() - since, 6) << island.Object().Name << " with course " << course << " at " << was.x
                                              << ", " << was.z << ", calm within " << calm;
        }
    };
    for (const float calm : {40.f, 80.f}) {  // the storm is nearly everywhere, or its edge lies across islands
        ControllerBattleArea::_pInstance()->SetUp(calm, calm, 1000, 1);
        for (const AvoidableIsland* island : SceneObject::FindAll<AvoidableIsland>())
            for (int i = 0; island->_pHasWps() && i < 6; ++i) sail(*island, float(i) * 60 + (calm > 40 ? 38 : 0), calm);
    }
}

// Both ways along some coasts of each island in reach: a place there, the way off the land, and the way along it.
void ForEachCoast(const std::function<void(Vec3 coast, Vec3 off, Vec3 along)>& sail) {
    for (const AvoidableIsland* island : SceneObject::FindAll<AvoidableIsland>()) {
        if (!island->_pHasWps()) continue;
        for (int point = 0; point < 12; point += 3)
            for (const float side : {1.f, -1.f}) {
                const AvoidancePoint* const coast = island->GetWpByIndex(point);
                if (!coast || coast->_pPosWp().Length() > 130) continue;
                const Vec3 off = coast->_pNormalOfCollider(), along = Cross(off, Vec3::Up()) * side;
                sail(coast->_pPosWp(), off, along);
            }
    }
}

// The stick stays where it is, mostly towards the land: the ship lies along the coast, hardly loses way, and doesn't
// tremble.
TEST_P(CoastsTest, LetThePlayerGlideAlong) {
    constexpr double Lasts = 4;  // seconds
    ControllerBattleArea::_pInstance()->SetUp(160, 160, 1000, 1);
    std::vector<float> shares;
    int frames = 0, jolts = 0;
    ForEachCoast([&](Vec3 coast, Vec3 off, Vec3 along) {
        const Vec3 course = (along - off).Normalised();
        ship.Teleport(coast - course * 8, course);
        ship._pController(std::make_unique<TestHelm>(Vec2{course.x, course.z}));
        float way = 0;
        double start = -1;
        Vec3 stepBefore;
        for (const double begin = Time::Now(); Time::Now() < begin + 8 && (start < 0 || Time::Now() < start + Lasts);) {
            const Vec3 before = ship._pPosition();
            Game::Step();
            ship._pHealth(ship._pHealthMax());
            if (start < 0 && ship._pHasIslandCollision()) start = Time::Now();
            const Vec3 step = ship._pPosition() - before;
            const bool isJolted = Distance(step, std::exchange(stepBefore, step)) > 0.1f;
            if (start > 0) way += std::abs(Dot(step, along)), ++frames, jolts += isJolted;
        }
        if (start > 0) shares.push_back(way / float(Lasts) / ship._pActorDataBoat()->_pSpeedMax());
    });
    std::ranges::sort(shares);
    EXPECT_GT(shares[shares.size() / 2], 0.7f);
    EXPECT_LT(jolts, frames / 50) << "of " << frames;
}
// However he steers at it: most of the time one sees water round his hull, or at most its rim on the beach.
TEST_P(CoastsTest, CarryNoHullForLong) {
    constexpr float Rim = 0.6f, Begin = 28, Beyond = 34;  // metres
    ControllerBattleArea::_pInstance()->SetUp(160, 160, 1000, 1);
    const DrawnLand land;
    int frames = 0, aground = 0;
    for (const AvoidableIsland* island : SceneObject::FindAll<AvoidableIsland>())
        for (int i = 0; island->_pHasWps() && i < 6; ++i) {
            const Vec3 middle = island->transform().Position();
            const Vec3 ahead = Quat::About(Vec3::Up(), float(i) * 60) * Vec3::Forward();
            const Vec3 start = middle - ahead * Begin + Cross(Vec3::Up(), ahead) * (float(i % 3) * 4 - 4);
            if (start.Length() > 150 || land.DepthIn({start, ahead, 5, 6, -6}) > 0) continue;
            ship.Teleport(start, ahead);
            ship._pController(std::make_unique<TestHelm>(Vec2{ahead.x, ahead.z}));
            const double end = Time::Now() + 10;
            while (Time::Now() < end && Distance(ship._pPosition(), middle) < Beyond) {
                Game::Step();
                ship._pHealth(ship._pHealthMax());
                ++frames;
                aground += land.DepthIn({ship._pPosition(), ship._pForward(), 1.3f, 3.2f, -3.2f}) > Rim;
            }
        }
    EXPECT_GT(frames, 10000);
    EXPECT_LT(aground, frames / 20);
}

// Hardly anybody gets through an island, also where the storm's edge lies across it.
TEST_P(CoastsTest, BarTheWay) {
    constexpr float Begin = 26, Core = 3;  // metres from the middle
    int voyages = 0, through = 0;
    for (const AvoidableIsland* island : SceneObject::FindAll<AvoidableIsland>()) {
        const Vec3 middle = island->_pPosAvoidanceRoot();
        if (!island->_pHasWps() || middle.Length() > 130) continue;
        ControllerBattleArea::_pInstance()->SetUp(middle.Length(), middle.Length(), 1000, 1);
        for (int i = 0; i < 6; ++i) {
            const Vec3 ahead = Quat::About(Vec3::Up(), float(i) * 60) * Vec3::Forward();
            ship.Teleport(middle - ahead * Begin + Cross(Vec3::Up(), ahead) * (float(i % 3) * 6 - 6), ahead);
            ship._pController(std::make_unique<TestHelm>(Vec2{ahead.x, ahead.z}));
            float nearest = Begin;
            for (const double end = Time::Now() + 8; Time::Now() < end;) {
                Game::Step();
                ship._pHealth(ship._pHealthMax());
                nearest = std::min(nearest, Distance(ship._pPosition(), middle));
            }
            ++voyages;
            through += nearest < Core;
        }
    }
    EXPECT_LT(through, voyages / 20) << "of " << voyages;
}

INSTANTIATE_TEST_SUITE_P(Arenas, CoastsTest, AllArenas(), [](const auto& arena) { return std::string(arena.param); });

}  // namespace
