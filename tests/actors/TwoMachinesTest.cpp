// One actor on two machines, with a bad line to each.
#include <gtest/gtest.h>

#include <algorithm>
#include <memory>

#include "../runtime/rooms/Datagrams.h"
#include "../runtime/rooms/FreePort.h"
#include "../runtime/rooms/Process.h"
#include "TestActors.h"
#include "TestConnection.h"
#include "runtime/core/Game.h"
#include "runtime/rooms/RoomSettings.h"

namespace {

constexpr float Hit = 3, Kill = 5, End = 7;  // seconds after the second player has come

double Now() { return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count(); }

// What a machine sees in one frame.
struct Sight {
    double time;
    Vec3 position;
    float yaw, health;
    bool isMine, isAlive;
    int deaths;
};

// The first player makes room and raft, the second one shoots at it.
void Play(int port, bool isFirst, const std::function<void(const Sight&)>& tell) {
    Resources::Load<RoomSettings>("RoomSettings")->_port = port;
    Game::Start();
    AddConnection();
    Rooms::Connect();
    double began = 0, tried = 0;
    int shots = 0;
    while (Game::Step() && (!began || Now() < began + End)) {
        if (Rooms::IsReady() && !Rooms::IsInRoom() && Now() > tried + 0.5) {
            tried = Now();
            if (isFirst) Rooms::CreateRoom("Cove");
            else Rooms::JoinRoom("Cove");
        }
        if (Rooms::PlayerCount() < 2) continue;
        if (!began) {
            began = Now();
            if (isFirst) {
                auto* raft = Rooms::CreateRoomObject("NetRaft", {}, {})->Get<ActorLogicRaft>();
                raft->drift = {4, 0, 0};
                raft->turn = 30;
            }
        }
        const auto* raft = SceneObject::Find<ActorLogicRaft>();
        if (!raft) continue;
        const auto& visual = static_cast<ActorVisualRaft&>(*raft->_pActorVis());
        tell({Now(), raft->_pPosition(), raft->transform().Yaw(), raft->_pHealth(), raft->_pIsLocalActor(),
              raft->_pIsAlive(), visual.deaths});
        if (!isFirst && shots < 2 && Now() > began + (shots ? Kill : Hit)) {
            ++shots;
            raft->_pActorMessages()->MessageSend_AllInstances_TakeDamage(50, -1, 0);
        }
    }
    Game::Stop();
}

// A player in a process of its own, whose sights come through a pipe.
class Machine {
public:
    Machine(int server, bool isFirst) : _line(server, 0.1f, 5) {
        int ends[2];
        if (pipe(ends)) return;
        _id = fork();
        if (_id == 0) {
            prctl(PR_SET_PDEATHSIG, SIGKILL);
            Play(_line.Port(), isFirst, [&](const Sight& sight) {
                if (write(ends[1], &sight, sizeof sight) != sizeof sight) _exit(1);
            });
            _exit(0);
        }
        close(ends[1]);
        _out = ends[0];
        fcntl(_out, F_SETFL, O_NONBLOCK);
    }
    ~Machine() {
        if (_id > 0) kill(_id, SIGKILL), waitpid(_id, nullptr, 0);
        close(_out);
    }

    // False when the player has ended.
    bool Pump() {
        _line.Pump();
        Sight sight;
        ssize_t count;
        while ((count = read(_out, &sight, sizeof sight)) == sizeof sight) sights.push_back(sight);
        return count != 0;
    }
    // The last sight before that time.
    const Sight& At(double time) const {
        const auto later = std::partition_point(sights.begin(), sights.end(), [&](auto& s) { return s.time < time; });
        return later == sights.begin() ? *later : later[-1];
    }

    std::vector<Sight> sights;

private:
    BadLine _line;
    pid_t _id = -1;
    int _out = -1;
};

TEST(TwoMachinesTest, SeeOneActorMoveTurnTakeDamageAndDie) {
    TestAssets assets;
    WriteRafts(assets);
    assets.Write("data/RoomSettings.json", R"({ "RoomSettings": { "_address": "127.0.0.1" } })");
    const int port = FreePort();
    Process server({PROGRAMS "/room_server", "--port", ToText(port)});
    server.Hear();
    Machine owner(port, true), other(port, false);
    const double end = Now() + 40;
    for (bool isOn = true; isOn && Now() < end; usleep(1000)) {
        const bool first = owner.Pump(), second = other.Pump();
        isOn = first || second;
    }
    ASSERT_GT(owner.sights.size(), 100);
    ASSERT_GT(other.sights.size(), 100);

    // The other one shows where the raft was a moment ago, without jumps.
    const Sight& last = other.sights.back();
    const double died =
        std::find_if(owner.sights.begin(), owner.sights.end(), [](auto& s) { return !s.isAlive; })->time;
    float behind = 0, turnedBehind = 0, jump = 0;
    for (size_t i = 1; i < other.sights.size(); ++i) {
        const Sight& seen = other.sights[i];
        if (seen.time < other.sights[0].time + 1.5 || seen.time > died) continue;
        const Sight& is = owner.At(seen.time);
        behind = std::max(behind, Distance(seen.position, is.position));
        turnedBehind = std::max(turnedBehind, std::abs(DeltaAngle(seen.yaw, is.yaw)));
        jump = std::max(jump, Distance(seen.position, other.sights[i - 1].position) /
                                  float(std::max(seen.time - other.sights[i - 1].time, 0.016)));
    }
    RecordProperty("behind", ToText(behind));
    std::cout << "at most " << behind << " m and " << turnedBehind << " degrees behind, " << jump << " m/s\n";
    EXPECT_LT(behind, 4 * 0.8f);
    EXPECT_LT(turnedBehind, 30 * 0.8f);
    EXPECT_LT(jump, 4 * 2.5f);

    const auto healths = [](const Machine& machine) {
        std::vector<float> values;
        for (const Sight& sight : machine.sights)
            if (values.empty() || values.back() != sight.health) values.push_back(sight.health);
        return values;
    };
    EXPECT_EQ(healths(owner), (std::vector<float>{100, 50, 0}));
    EXPECT_EQ(healths(other), (std::vector<float>{100, 50, 0}));
    EXPECT_FALSE(last.isAlive);
    EXPECT_FALSE(last.isMine);
    EXPECT_EQ(last.deaths, 1);
    EXPECT_EQ(owner.sights.back().deaths, 1);
}

}  // namespace
