// Several players, each in a process of its own, with a room server between them on the loopback address.
#include <fcntl.h>
#include <gtest/gtest.h>
#include <netinet/in.h>
#include <sys/socket.h>

#include <chrono>
#include <thread>

#include "Process.h"
#include "TestAssets.h"
#include "runtime/core/Text.h"

namespace {

int FreePort() {
    const int socket = ::socket(AF_INET, SOCK_DGRAM, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    socklen_t size = sizeof address;
    bind(socket, reinterpret_cast<sockaddr*>(&address), size);
    getsockname(socket, reinterpret_cast<sockaddr*>(&address), &size);
    close(socket);
    return ntohs(address.sin_port);
}

void Wait(float seconds) { std::this_thread::sleep_for(std::chrono::duration<float>(seconds)); }

class ProcessesTest : public testing::Test {
protected:
    ProcessesTest() : port(ToText(FreePort())), server({PROGRAMS "/room_server", "--port", port}) {
        assets.Write("data/RoomSettings.json", R"({ "RoomSettings": { "_address": "127.0.0.1" } })");
        assets.Write("templates/Barrel.json", R"({ "name": "Barrel", "components": [ { "NetView": {} } ] })");
        assets.WriteScene("Port", R"({ "objects": [] })");
        std::string flags;
        for (int id = 60; id < 64; ++id)
            flags += (flags.empty() ? "" : ", ") + Format(R"({ "components": [ { "NetView": { "_id": {0} } } ] })", id);
        assets.WriteScene("Arena", R"({ "objects": [ )" + flags + " ] }");
        server.Hear();
    }

    Process& Join() {
        auto& player = *players.emplace_back(std::make_unique<Process>(
            std::vector<std::string>{PROGRAMS "/room_player", folder, port, "player" + ToText(players.size())}));
        player.Say("connect");
        return player;
    }
    static std::string StateOf(Process& player) {
        player.Say("state");
        const std::string mark = "state ";
        for (std::string line; !(line = player.Hear()).empty();)
            if (line.starts_with(mark)) return line.substr(mark.size());  // the others are its log
        return "";
    }
    // Until all tell the same of that many players, for at most half a minute.
    std::string Agreement(size_t count) {
        std::string states;
        for (int attempt = 0; attempt < 60; ++attempt) {
            Wait(0.5f);
            states.clear();
            bool isSame = true;
            std::string first;
            for (const auto& player : players) {
                const std::string state = StateOf(*player);
                if (first.empty()) first = state;
                isSame = isSame && state == first;
                states += state + "\n";
            }
            const std::string list = first.substr(0, first.find(';'));
            if (isSame && size_t(std::count(list.begin(), list.end(), ' ')) == count) return first;
        }
        ADD_FAILURE() << "They do not agree:\n" << states;
        return "";
    }
    void Tell(const std::string& order) {
        for (const auto& player : players) player->Say(order);
    }

    TestAssets assets;
    const std::string folder = Resources::Folder().string();
    const std::string port;
    Process server;
    std::vector<std::unique_ptr<Process>> players;
};

TEST_F(ProcessesTest, PlayersComeAndGoInMidMatchAndAllAgree) {
    Join();
    Agreement(1);
    Join();
    Join();
    Agreement(3);
    Tell("play");
    Wait(1);
    for (int i = 0; i < 3; ++i) Join().Say("play");  // during traffic
    Wait(2);
    players.front()->Say("quit");  // the host
    EXPECT_EQ(players.front()->End(0), 0);
    players.erase(players.begin());
    Wait(2);
    Tell("rest");
    const std::string state = Agreement(5);
    EXPECT_NE(state.find("players 2*"), std::string::npos) << state;
    EXPECT_NE(state.find("62:"), std::string::npos) << state;
    Join();
    EXPECT_EQ(Agreement(6).find("Disconnected"), std::string::npos);
}

TEST_F(ProcessesTest, ASilentHostIsReplaced) {
    Join();
    Agreement(1);
    Join();
    Join();
    Agreement(3);
    Tell("play");
    Wait(1);
    players.front()->Signal(SIGSTOP);
    const auto silent = std::move(players.front());
    players.erase(players.begin());
    Wait(12);
    Tell("rest");
    const std::string state = Agreement(2);
    EXPECT_NE(state.find("players 2*"), std::string::npos) << state;
    silent->Signal(SIGCONT);
    std::string last;
    for (int i = 0; i < 40 && last != "Disconnected"; ++i, Wait(0.5f)) last = StateOf(*silent);
    EXPECT_EQ(last, "Disconnected") << "it learns that it is out";
}

TEST_F(ProcessesTest, AnEndingServerTellsItsPlayers) {
    Join();
    Agreement(1);
    EXPECT_EQ(server.End(SIGTERM), 0);
    Wait(0.5f);
    EXPECT_EQ(StateOf(*players[0]), "Disconnected");
}

}  // namespace
