// Starts and the things of the weekly events in all ten seas.
#include <gtest/gtest.h>

#include <set>

#include "AllArenas.h"
#include "TestSaves.h"
#include "islands/ControllerIslandShop.h"
#include "match/FreeSailTreasureIsland.h"
#include "progression/GlobalDefines.h"
#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"
#include "runtime/physics/Collider.h"
#include "runtime/physics/Physics.h"

namespace {

// Starts the game in each sea and checks the places that matches use: named things need free water
// and a way to them, starts have to lie nearer to their own base, and the middle has to be mostly
// open. IsFree asks physics for land about a place, and SailFrom uses it to spread from cell to
// cell. Both need a started game, which the fixture stops again after each test.
struct Thing {
    const char* name;
    float room;  // metres of free water about it
};
// A new one needs a line. Of several alike, such as CoinPlace0 and CoinPlace1, the number doesn't count.
constexpr Thing Things[] = {{"RedBase", 12},     {"BlueBase", 12},  {"Skull", 8},    {"CapturePoint", 14},
                            {"CoinPlace", 3.5f}, {"PowerUp", 3.5f}, {"Boost", 3.5f}, {"Start", 8}};

using GlobalDefines::BOUNDARY_MAX_SIZE;
// Cells lie 4 metres apart and are tested with a radius of 3.5, so neighbouring circles overlap
// and no land between two cells is missed on the straight way.
constexpr float Step = 4, ShipRadius = 3.5f, SeaRadius = BOUNDARY_MAX_SIZE;

bool IsFree(Vec3 place, float radius) {
    static constexpr uint32_t Land = 1 << 0 | 1 << 9 | 1 << 14;
    // Room for one is enough, as it matters whether there is land and not how much.
    std::array<Ref<Collider>, 1> found;
    return Physics::Overlap(place, radius, Land, Triggers::Ignore, found) == 0;
}

// All places to which a ship can sail from there.
std::set<std::pair<int, int>> SailFrom(Vec3 start) {
    std::set<std::pair<int, int>> reached;
    std::vector<std::pair<int, int>> next{{int(start.x / Step), int(start.z / Step)}};
    while (!next.empty()) {
        const auto [x, z] = next.back();
        next.pop_back();
        const Vec3 place{float(x) * Step, 0, float(z) * Step};
        // A cell can be pushed by several neighbours, so it is looked up when it is taken off. The
        // bound on the radius ends the search, which would otherwise go on over open water.
        if (reached.contains({x, z}) || place.Length() > SeaRadius || !IsFree(place, ShipRadius)) continue;
        reached.insert({x, z});
        for (const auto [dx, dz] : {std::pair(1, 0), {-1, 0}, {0, 1}, {0, -1}}) next.emplace_back(x + dx, z + dz);
    }
    return reached;
}

struct EventThingsTest : testing::TestWithParam<const char*> {
    // The body runs before the members are destroyed, so the game stops while saves still exists.
    ~EventThingsTest() override { Game::Stop(); }
    TestSaves saves;
};

TEST_P(EventThingsTest, LieInFreeWaterWhereShipsCanSail) {
    Game::Start(GetParam());
    Game::Step();
    // Raised before anything is measured, so that the water has to be free with these islands up.
    for (auto* const treasure : SceneObject::FindAll<FreeSailTreasureIsland>(true))
        treasure->SetState(FreeSailTreasureIsland::eIslandState::RISEN, 1);
    Game::Step();
    const auto reached = SailFrom({0, 0, 168});
    // More than 1000 cells of 16 square metres each; a start shut in by land fails here.
    ASSERT_GT(reached.size(), 1000u);
    for (const auto& [name, room] : Things) {
        int count = 0;
        for (const Transform* thing : SceneObject::FindAll<Transform>(true)) {
            const std::string& full = thing->Object().Name;
            // Drops the digits at the end: CoinPlace12 becomes CoinPlace. If there is nothing but
            // digits, npos + 1 wraps to 0 and the empty rest matches no thing.
            if (full.substr(0, full.find_last_not_of("0123456789") + 1) != name) continue;
            ++count;
            const Vec3 place = thing->Position();
            EXPECT_TRUE(IsFree(place, room)) << full;
            // Rounded to the nearest cell, at most 2 metres off along each axis: 9 / 4 = 2.25
            // gives cell 2.
            EXPECT_TRUE(reached.contains({int(std::round(place.x / Step)), int(std::round(place.z / Step))})) << full;
        }
        // A thing that is missing or renamed would otherwise pass, as the loop would check
        // nothing.
        EXPECT_GT(count, 0) << name;
    }
    const auto shops = SceneObject::FindAll<ControllerIslandShop>(true);
    EXPECT_EQ(shops.size(), 2u);
    for (const ControllerIslandShop* shop : shops)
        for (const Vec3 side : {Vec3::Forward(), -Vec3::Forward(), Vec3::Right(), -Vec3::Right()})
            EXPECT_TRUE(IsFree(shop->transform().Position() + side * 9, ShipRadius))
                << "beside " << shop->Object().Parent()->Name;
}
TEST_P(EventThingsTest, LieOnTheSideWhereTheirTeamStarts) {
    Game::Start(GetParam());
    Game::Step();
    std::map<std::string, Vec3> places;
    // Of things with the same name the last one stays, so this suits names that occur once.
    for (const Transform* thing : SceneObject::FindAll<Transform>(true))
        places[thing->Object().Name] = thing->Position();
    for (int i = 0; i < 16; ++i) {
        const Vec3 start = places.at("Start" + ToText(i));
        // Even starts belong to red and odd ones to blue.
        EXPECT_EQ((start - places.at("RedBase")).Length() < (start - places.at("BlueBase")).Length(), i % 2 == 0) << i;
    }
}
// The storm leaves the last ships a circle about the middle.
TEST_P(EventThingsTest, LeaveTheLastDuelOpenWater) {
    constexpr int Radius = 36;
    Game::Start(GetParam());
    Game::Step();
    int places = 0, free = 0;
    for (int x = -Radius; x <= Radius; x += 2)
        for (int z = -Radius; z <= Radius; z += 2) {
            // Cuts the square down to a circle: (36, 0) counts, while (26, 26) with 1352 > 1296
            // doesn't.
            if (x * x + z * z > Radius * Radius) continue;
            ++places;
            free += IsFree({float(x), 0, float(z)}, ShipRadius);
        }
    EXPECT_TRUE(IsFree({}, 8));
    EXPECT_GT(float(free) / float(places), 0.75f);
}
INSTANTIATE_TEST_SUITE_P(Arenas, EventThingsTest, AllArenas(),
                         [](const auto& arena) { return std::string(arena.param); });

}  // namespace
