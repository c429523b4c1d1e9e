// Two players, each with a ship, on two machines with slow lines: what one does to the other is seen alike by both.
#include <gtest/gtest.h>

#include <cmath>

#include "../actors/Machine.h"
#include "../runtime/rooms/FreePort.h"
#include "Programs.h"
#include "TestSea.h"
#include "actors/ActorMessagesProject.h"
#include "net/ControllerNetworkUsers.h"
#include "progression/GameData.h"
#include "runtime/rooms/Rooms.h"

namespace {

// Seconds after the ships have met, and after both were hit.
constexpr double Placed = 2, Longest = 60, Watched = 2;
// Nine metres apart and facing the same way, so each lies abeam of the other. With hulls of radius
// 2 that leaves 5 metres of water, well within the 40 metres a ball flies.
const Vec3 Places[] = {{20, 0, 0}, {29, 0, 0}};

// One moment as one of the two processes sees it. Index 0 is the first player's ship in both
// processes, and hits is a running count, not the hits of that moment.
struct Sight {
    double time;
    struct {
        Vec3 position;
        float health;
        bool isMine;
        int hits;
    } ships[2];
    float strayed;  // how far the own ship came until it was put to its place
};

// The second ship is made by the first player's machine, and sails off at once. Then both lie side by side and fire.
void Play(int port, bool isFirst, const std::function<void(const Sight&)>& tell) {
    // The shared room is entered from within the constructor, in place of the offline one, so the
    // match starts with both players present.
    TestSea sea("NONE", TestSea::Ships::PLAIN, [&] { TestSea::MeetAnother(port, isFirst); });
    // The first player's own ship is launched first and so comes first in the list, which the
    // indices below depend on. The second is made for user 2 and then handed over to that player's
    // process.
    if (isFirst) {
        sea.LaunchPlayer({});
        ActorLogicBoat& other =
            sea.Launch(*ControllerNetworkUsers::_pInstance()->GetUserDataFromNetworkId(2), {}, 0, "Plain");
        other._pActorMsgsProject()->TransferOwnershipAfterDelay(Rooms::FindPlayer(2));
    }
    // A reference to the live list, so the wait below sees ships appear as they arrive. A ship
    // counts as ready when its user is known too.
    const auto& ships = ActorDataBoat::_pListBoats();
    while (ships.size() < 2 || !ships[1]->_pActorDataBoat()->_pUserData()) TestSea::Run(0.02f);

    Sight sight{};
    // Both processes count damage to both ships, but the test reads the count for a ship from its
    // owner's process.
    for (size_t i : {0, 1}) ships[i]->_OnActorDamageThis.Add([&sight, i](float, int, int) { ++sight.ships[i].hits; });
    ActorLogicBoat& own = *ActorDataBoat::FindLocalPlayerBoat();
    const double began = SteadyNow();
    // Starting parted at the beginning keeps the guns silent for the first second at least. A zero
    // in hurt means that the two have not both been hit yet.
    double parted = began, hurt = 0;  // when they last lay apart, and when both had been hit
    bool isPlaced = false, hasFired = false;
    // Once both are hurt the loop goes on for two seconds, so that late messages and surplus hits
    // still show up. Without any hits it gives up after 60.
    while (SteadyNow() < began + Longest && (!hurt || SteadyNow() < hurt + Watched)) {
        TestSea::Run(0.02f);
        // Measured from the origin, where both ships were launched. Two seconds at 10 metres a
        // second make 20 metres at most, so the test's limit of 40 leaves room for delays.
        if (!isPlaced) sight.strayed = std::max(sight.strayed, own._pPosition().Length());
        if (!isPlaced && SteadyNow() > began + Placed) {
            isPlaced = true;
            // Sailing is switched off and the ship stopped before it is moved, or it would drift
            // from its place again. Each process moves its own ship and sees the other one follow
            // over the network.
            GameData::_pInstance()->_autoSail = false;
            own.StopMovement();
            own.Teleport(Places[isFirst ? 0 : 1], Vec3::Forward());
        }
        // Both ships are checked as they appear here, so one that arrives late from the other
        // process puts off the shot.
        for (size_t i : {0, 1})
            if (Distance(ships[i]->_pPosition(), Places[i]) > 0.5f) parted = SteadyNow();
        // A full second of lying in place gives the other process time to see the same positions
        // before balls fly. The flag keeps it to one salvo.
        if (!hasFired && SteadyNow() > parted + 1) {
            hasFired = true;
            own.RequestFireCannons();
        }
        // Notes the first moment at which both losses of health have arrived in this process.
        if (!hurt && ships[0]->_pHealth() < 100 && ships[1]->_pHealth() < 100) hurt = SteadyNow();
        sight.time = SteadyNow();
        for (size_t i : {0, 1}) {
            sight.ships[i].position = ships[i]->_pPosition();
            sight.ships[i].health = ships[i]->_pHealth();
            sight.ships[i].isMine = ships[i]->_pIsLocalActor();
        }
        tell(sight);
    }
}

TEST(TwoShipsTest, HurtEachOtherOnceAndAlikeOnBothMachines) {
    const int port = FreePort();
    // The server is up and heard from before either player is started.
    Process server({PathOf("room_server"), "--port", ToText(port)});
    server.Hear();
    // The 0 is the percentage of messages lost, so here the line is slow but complete.
    Machine<Sight> first(port, 0, [](int line, const auto& tell) { Play(line, true, tell); });
    Machine<Sight> second(port, 0, [](int line, const auto& tell) { Play(line, false, tell); });
    Machine<Sight>::RunBoth(first, second, server, 60);
    // Guards the calls of back() below and shows that both processes ran for a good while.
    ASSERT_GT(first.sights.size(), 100u);
    ASSERT_GT(second.sights.size(), 100u);

    const Sight &one = first.sights.back(), &other = second.sights.back();
    EXPECT_LT(one.strayed, 40);
    EXPECT_LT(other.strayed, 40);
    for (int i : {0, 1}) {
        const auto &here = one.ships[i], &there = other.ships[i];
        EXPECT_EQ(here.isMine, i == 0);
        EXPECT_EQ(there.isMine, i == 1);
        // Taken from the owner's process: ship 0 from the first, ship 1 from the second.
        const int hits = i == 0 ? here.hits : there.hits;
        EXPECT_EQ(hits, 2) << "as many as balls were fired to that side";
        // Two hits of 10 leave 80 of 100, and the other process has to show the same.
        EXPECT_FLOAT_EQ(here.health, 100 - 10 * float(hits));
        EXPECT_FLOAT_EQ(there.health, here.health);
        EXPECT_LT(Distance(there.position, here.position), 0.5f);
    }
}

// ---- a ship as others see it ----

struct Sailing {
    // Times from both processes are set against each other in the test, so they must come from one
    // clock.
    double time;
    Vec3 position;
    float yaw;
    bool isMine;
};

// The first player's ship sails in a curve, and stops.
void Sail(int port, bool isFirst, const std::function<void(const Sailing&)>& tell) {
    // The ship steers for five seconds, and six more are watched for it to come to rest and for
    // the other process to settle.
    constexpr double UnderWay = 5, Watched = 11;
    TestSea sea("NONE", TestSea::Ships::PLAIN, [&] { TestSea::MeetAnother(port, isFirst); });
    if (isFirst) sea.LaunchPlayer({});
    const auto& ships = ActorDataBoat::_pListBoats();
    while (ships.empty() || !ships[0]->_pActorDataBoat()->_pUserData()) TestSea::Run(0.02f);
    ActorLogicBoat& ship = *ships[0];
    // Stays null in the second process, which watches without steering.
    TestHelm* helm = nullptr;
    if (isFirst) {
        GameData::_pInstance()->_autoSail = false;
        auto made = std::make_unique<TestHelm>(Vec2{0, 1});
        // The pointer is kept before the helm is moved into the ship, which owns it from then on.
        // It holds as long as the ship's controller is not replaced.
        helm = made.get();
        ship._pController(std::move(made));
    }
    for (const double began = SteadyNow(); SteadyNow() < began + Watched; TestSea::Run(0.02f)) {
        // Half a radian a second: after five seconds the course has turned by 2.5 radians, about
        // 143 degrees. Sine and cosine keep its length at 1, so the ship is under full way
        // throughout.
        const float angle = float(SteadyNow() - began) * 0.5f;
        if (helm) helm->course = SteadyNow() < began + UnderWay ? Vec2{std::sin(angle), std::cos(angle)} : Vec2();
        tell({SteadyNow(), ship._pPosition(), ship.transform().Yaw(), ship._pIsLocalActor()});
    }
}

TEST(TwoShipsTest, AShipOfAnotherMachineSailsSmoothlyAndStopsWhereItsOwnDoes) {
    const int port = FreePort();
    Process server({PathOf("room_server"), "--port", ToText(port)});
    server.Hear();
    constexpr int PercentLost = 8;
    Machine<Sailing> owner(port, PercentLost, [](int line, const auto& tell) { Sail(line, true, tell); });
    Machine<Sailing> other(port, PercentLost, [](int line, const auto& tell) { Sail(line, false, tell); });
    Machine<Sailing>::RunBoth(owner, other, server, 60);
    ASSERT_GT(owner.sights.size(), 100u);
    ASSERT_GT(other.sights.size(), 100u);

    std::vector<float> off;
    float fastest = 0, drift = 0;
    for (size_t i = 1; i < other.sights.size(); ++i) {
        const Sailing &seen = other.sights[i], &before = other.sights[i - 1];
        // One check covers all three values, as a NaN or an infinity in any of them makes the sum
        // non-finite.
        ASSERT_TRUE(std::isfinite(seen.position.x + seen.position.z + seen.yaw));
        ASSERT_FALSE(seen.isMine);
        // The first second and a half is left out, while the picture of the remote ship is still
        // settling.
        if (seen.time < other.sights[0].time + 1.5) continue;
        // When either process ran late, the gap says nothing about how well the ship is followed.
        if (!owner.WasOnTime(seen.time) || !other.WasOnTime(seen.time)) continue;
        const float step = Distance(seen.position, before.position);
        // Compared with where the owner had the ship at that same time, not with the sight of the
        // same index.
        off.push_back(Distance(seen.position, owner.At(seen.time).position));
        // The floor of 0.016 s keeps two sights in quick succession from looking like a leap: 0.2
        // metres in 0.001 s count as 12.5 m/s instead of 200.
        fastest = std::max(fastest, step / float(std::max(seen.time - before.time, 0.016)));
        // Adds up the path of the last 0.7 s, so trembling on the spot counts as drift even if it
        // leads nowhere.
        if (seen.time > other.sights.back().time - 0.7) drift += step;
    }
    const Sailing &is = owner.sights.back(), &seems = other.sights.back();
    const Spread behind(off);
    std::cout << "behind " << behind << "; " << fastest << " m/s; in the end " << drift << " m of drift, "
              << Distance(is.position, seems.position) << " m and " << DeltaAngle(is.yaw, seems.yaw)
              << " degrees off\n";
    EXPECT_GT(is.position.Length(), 15);
    // The limits are delays times the top speed of 10: 0.4 s make 4 metres, and 0.8 s make 8.
    EXPECT_LT(behind.half, 10 * 0.4f);
    EXPECT_LT(behind.nearlyAll, 10 * 0.8f);
    EXPECT_LT(fastest, 10 * 4) << "what is late catches up, also when three messages in a row were lost";
    EXPECT_LT(drift, 0.15f);
    EXPECT_LT(Distance(is.position, seems.position), 0.5f);
}

}  // namespace
