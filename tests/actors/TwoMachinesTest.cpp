// One actor on two machines, with a bad line to each.
#include <gtest/gtest.h>

#include "../runtime/rooms/FreePort.h"
#include "Machine.h"
#include "Programs.h"
#include "TestActors.h"
#include "TestConnection.h"
#include "runtime/core/Game.h"
#include "runtime/rooms/RoomSettings.h"

namespace {

// Each machine counts from the moment it sees two players itself. That leaves 3 s of plain
// drifting, 2 s at half health and 2 s in which the death can show on both.
constexpr float Hit = 3, Kill = 5, End = 7;  // seconds after the second player has come

// What a machine sees in one frame.
struct Sight {
    // From SteadyNow() on both machines; the test looks up the owner's sights by the other one's
    // times, so both need the same clock.
    double time;
    Vec3 position;
    float yaw, health;
    bool isMine, isAlive;
    int deaths;
};

// The first player makes room and raft, the second one shoots at it.
void Play(int port, bool isFirst, const std::function<void(const Sight&)>& tell) {
    // The port is set before anything connects, so that both machines come to the server this test
    // has started.
    Resources::Load<RoomSettings>("RoomSettings")->_port = port;
    Game::Start();
    AddConnection();
    Rooms::Connect();
    double began = 0, tried = 0;
    int shots = 0;
    // While began is 0 the loop sets itself no time limit; once the second player is there it runs
    // 7 more seconds.
    while (Game::Step() && (!began || SteadyNow() < began + End)) {
        // Asked again every half second, because the second player may want to join before the
        // first has made the room.
        if (Rooms::IsReady() && !Rooms::IsInRoom() && SteadyNow() > tried + 0.5) {
            tried = SteadyNow();
            if (isFirst) Rooms::CreateRoom("Cove");
            else Rooms::JoinRoom("Cove");
        }
        // The frame has already run in the loop's condition, so this skips just the sights and the
        // shots.
        if (Rooms::PlayerCount() < 2) continue;
        if (!began) {
            began = SteadyNow();
            if (isFirst) {
                auto* raft = Rooms::CreateRoomObject("NetRaft", {}, {})->Get<ActorLogicRaft>();
                raft->drift = {4, 0, 0};
                raft->turn = 30;
            }
        }
        // The second machine finds nothing until the owner's raft has reached it, so its sights
        // begin later.
        const auto* raft = SceneObject::Find<ActorLogicRaft>();
        if (!raft) continue;
        const auto& visual = static_cast<ActorVisualRaft&>(*raft->_pActorVis());
        tell({SteadyNow(), raft->_pPosition(), raft->transform().Yaw(), raft->_pHealth(), raft->_pIsLocalActor(),
              raft->_pIsAlive(), visual.deaths});
        // Shots come from the machine that does not own the raft, so the damage has to travel: 50
        // after 3 s leaves 50 of 100 health, and 50 more after 5 s leaves 0.
        if (!isFirst && shots < 2 && SteadyNow() > began + (shots ? Kill : Hit)) {
            ++shots;
            raft->_pActorMessages()->MessageSend_AllInstances_TakeDamage(50, -1, 0);
        }
    }
    Game::Stop();
}

TEST(TwoMachinesTest, SeeOneActorMoveTurnTakeDamageAndDie) {
    TestAssets assets;
    WriteRafts(assets);
    assets.Write("data/RoomSettings.json", R"({ "RoomSettings": { "_address": "127.0.0.1" } })");
    const int port = FreePort();
    Process server({PathOf("room_server"), "--port", ToText(port)});
    server.Hear();
    Machine<Sight> owner(port, 5, [](int line, const auto& tell) { Play(line, true, tell); });
    Machine<Sight> other(port, 5, [](int line, const auto& tell) { Play(line, false, tell); });
    Machine<Sight>::RunBoth(owner, other, server, 40);
    // What follows reads the first and the last sight, so neither list may be empty.
    ASSERT_GT(owner.sights.size(), 100);
    ASSERT_GT(other.sights.size(), 100);

    // The other one shows where the raft was a moment ago, without jumps.
    const Sight& last = other.sights.back();
    const double died =
        std::find_if(owner.sights.begin(), owner.sights.end(), [](auto& s) { return !s.isAlive; })->time;
    float behind = 0, turnedBehind = 0, jump = 0;
    for (size_t i = 1; i < other.sights.size(); ++i) {
        const Sight& seen = other.sights[i];
        // The limits below are for steady drifting, so the first 1.5 s and what comes after the
        // death do not count.
        if (seen.time < other.sights[0].time + 1.5 || seen.time > died) continue;
        if (!owner.WasOnTime(seen.time) || !other.WasOnTime(seen.time)) continue;
        const Sight& is = owner.At(seen.time);
        behind = std::max(behind, Distance(seen.position, is.position));
        turnedBehind = std::max(turnedBehind, std::abs(DeltaAngle(seen.yaw, is.yaw)));
        // A speed, not a distance: 0.064 m within 0.016 s is 4 m/s. The time is at least 0.016 s,
        // so that two sights close together do not look like a leap.
        jump = std::max(jump, Distance(seen.position, other.sights[i - 1].position) /
                                  float(std::max(seen.time - other.sights[i - 1].time, 0.016)));
    }
    RecordProperty("behind", ToText(behind));
    std::cout << "at most " << behind << " m and " << turnedBehind << " degrees behind, " << jump << " m/s\n";
    // The raft drifts 4 m and turns 30 degrees a second, so 0.8 s of delay allows 3.2 m and 24
    // degrees. The glide may reach 10 m/s while it catches up.
    EXPECT_LT(behind, 4 * 0.8f);
    EXPECT_LT(turnedBehind, 30 * 0.8f);
    EXPECT_LT(jump, 4 * 2.5f);

    // Keeps a value only when it differs from the one before: 100, 100, 50, 50, 0 becomes 100, 50,
    // 0. A health that flickers back would show as an extra entry.
    const auto healths = [](const Machine<Sight>& machine) {
        std::vector<float> values;
        for (const Sight& sight : machine.sights)
            if (values.empty() || values.back() != sight.health) values.push_back(sight.health);
        return values;
    };
    EXPECT_EQ(healths(owner), (std::vector<float>{100, 50, 0}));
    EXPECT_EQ(healths(other), (std::vector<float>{100, 50, 0}));
    EXPECT_FALSE(last.isAlive);
    EXPECT_FALSE(last.isMine);
    // Exactly one on either machine; a death told twice would count twice.
    EXPECT_EQ(last.deaths, 1);
    EXPECT_EQ(owner.sights.back().deaths, 1);
}

}  // namespace
