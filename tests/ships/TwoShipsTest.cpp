// Two players, each with a ship, on two machines with slow lines: what one does to the other is seen alike by both.
#include <gtest/gtest.h>

#include "../actors/Machine.h"
#include "../runtime/rooms/FreePort.h"
#include "TestSea.h"
#include "actors/ActorMessagesProject.h"
#include "net/ControllerNetworkUsers.h"
#include "progression/GameData.h"
#include "progression/GlobalDefines.h"
#include "runtime/rooms/RoomSettings.h"
#include "runtime/rooms/Rooms.h"

namespace {

// Seconds after the ships have met.
constexpr double Placed = 2, Broadside = 4, End = 6;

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

void EnterRoom(int port, bool isFirst) {
    RoomSettings& settings = *Resources::Load<RoomSettings>("RoomSettings");
    settings._address = "127.0.0.1";
    settings._port = port;
    Rooms::Connect();
    for (double tried = 0; Rooms::PlayerCount() < 2; TestSea::Run(0.02f)) {
        if (!Rooms::IsReady() || Rooms::IsInRoom() || Now() < tried + 0.5) continue;
        tried = Now();
        Rooms::SetPlayerProperties({{GlobalDefines::CUSTOM_PROPS_KEY__SHIP, "Plain"}});
        if (isFirst) Rooms::CreateRoom("Cove");
        else Rooms::JoinRoom("Cove");
    }
}

// The second ship is made by the first player's machine, and sails off at once. Then both lie side by side and fire.
void Play(int port, bool isFirst, const std::function<void(const Sight&)>& tell) {
    TestSea sea("BATTLE_ROYALE", TestSea::Ships::PLAIN, [&] { EnterRoom(port, isFirst); });
    if (isFirst) {
        sea.LaunchPlayer({});
        ActorLogicBoat& other =
            sea.Launch(*ControllerNetworkUsers::_pInstance()->GetUserDataFromNetworkId(2), {}, 0, "Plain");
        other._pActorMsgsProject()->TransferOwnershipAfterDelay(Rooms::FindPlayer(2));
    }
    const auto& ships = ActorDataBoat::_pListBoats();
    while (ships.size() < 2 || !ships[1]->_pActorDataBoat()->_pUserData()) TestSea::Run(0.02f);

    Sight sight{};
    for (size_t i : {0, 1}) ships[i]->_OnActorDamageThis.Add([&sight, i](float, int, int) { ++sight.ships[i].hits; });
    ActorLogicBoat& own = *ActorDataBoat::FindLocalPlayerBoat();
    const double began = Now();
    bool isPlaced = false, hasFired = false;
    while (Now() < began + End) {
        TestSea::Run(0.02f);
        if (!isPlaced) sight.strayed = std::max(sight.strayed, own._pPosition().Length());
        if (!isPlaced && Now() > began + Placed) {
            isPlaced = true;
            GameData::_pInstance()->_autoSail = false;
            own.StopMovement();
            own.Teleport({isFirst ? 20.f : 29.f, 0, 0}, Vec3::Forward());
        }
        if (!hasFired && Now() > began + Broadside) {
            hasFired = true;
            own.RequestFireCannons();
        }
        sight.time = Now();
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
    Process server({PROGRAMS "/room_server", "--port", ToText(port)});
    server.Hear();
    Machine<Sight> first(port, 0, [](int line, const auto& tell) { Play(line, true, tell); });
    Machine<Sight> second(port, 0, [](int line, const auto& tell) { Play(line, false, tell); });
    Machine<Sight>::RunBoth(first, second, 60);
    ASSERT_GT(first.sights.size(), 100u);
    ASSERT_GT(second.sights.size(), 100u);

    const Sight &one = first.sights.back(), &other = second.sights.back();
    EXPECT_LT(one.strayed, 40);
    EXPECT_LT(other.strayed, 40);
    for (int i : {0, 1}) {
        const auto &here = one.ships[i], &there = other.ships[i];
        EXPECT_EQ(here.isMine, i == 0);
        EXPECT_EQ(there.isMine, i == 1);
        const int hits = i == 0 ? here.hits : there.hits;
        EXPECT_EQ(hits, 2) << "as many as balls were fired to that side";
        EXPECT_FLOAT_EQ(here.health, 100 - 10 * float(hits));
        EXPECT_FLOAT_EQ(there.health, here.health);
        EXPECT_LT(Distance(there.position, here.position), 0.5f);
    }
}

}  // namespace
