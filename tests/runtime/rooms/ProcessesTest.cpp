// Several players, each in a process of its own, with a room server between them on the loopback address.
#include <gtest/gtest.h>

#include <chrono>

#include "Players.h"
#include "Stranger.h"
#include "TestAssets.h"
#include "TestFleet.h"
#include "runtime/rooms/EnetLink.h"

namespace {

// Bytes that are no messages at all.
void SendNoise(int port, Stranger& stranger) {
    // A plain datagram socket, so the bytes reach the server's port outside any connection.
    const int socket = ::socket(AF_INET, SOCK_DGRAM, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(uint16_t(port));
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    std::vector<uint8_t> noise(stranger.Number(200));
    for (uint8_t& byte : noise) byte = uint8_t(stranger.Number(256));
    sendto(socket, noise.data(), noise.size(), 0, reinterpret_cast<sockaddr*>(&address), sizeof address);
    close(socket);
}

class ProcessesTest : public testing::Test, protected Players {
protected:
    // The base class has started only the server by now. The players start with Join, so these
    // files are there before any of them reads its assets.
    ProcessesTest() : Players("room_player") {
        assets.Write("data/RoomSettings.json", R"({ "RoomSettings": { "_address": "127.0.0.1" } })");
        assets.Write("templates/Barrel.json", R"({ "name": "Barrel", "components": [ { "NetView": {} } ] })");
        assets.WriteScene("Port", R"({ "objects": [] })");
        std::string flags;
        // Four objects with the fixed ids 60 to 63; a test later looks for "62:" in the state.
        for (int id = 60; id < 64; ++id)
            flags += (flags.empty() ? "" : ", ") + Format(R"({ "components": [ { "NetView": { "_id": {0} } } ] })", id);
        assets.WriteScene("Arena", R"({ "objects": [ )" + flags + " ] }");
    }

    // They come one after the other, so that the first is the host, and begin.
    void StartMatch(size_t count) {
        for (size_t i = 1; i <= count; ++i) {
            Join();
            // Waits until all see the newcomer before the next one starts, which fixes the order
            // of their numbers.
            AgreementOf(i);
        }
        Tell("play");
    }
    // Counts the blanks before the first semicolon: "players 1* 2 3" has three, one before each
    // player. The star marks the host.
    std::string AgreementOf(size_t count) {
        return Agreement([count](const std::string& state) {
            const std::string list = state.substr(0, state.find(';'));
            return size_t(std::count(list.begin(), list.end(), ' ')) == count;
        });
    }

    TestAssets assets;
};

TEST_F(ProcessesTest, PlayersComeAndGoInMidMatchAndAllAgree) {
    StartMatch(3);
    Wait(1);
    // Nobody waits for agreement here, so the three join while the others are playing.
    for (int i = 0; i < 3; ++i) Join().Say("play");  // during traffic
    Wait(2);
    Leave(0, true);  // the host
    Wait(2);
    // Agreement asks one player after the other, so states that keep changing would hardly ever be
    // equal.
    Tell("rest");
    const std::string state = AgreementOf(5);
    // Six less the host makes five, and the second to come has taken over.
    EXPECT_NE(state.find("players 2*"), std::string::npos) << state;
    EXPECT_NE(state.find("62:"), std::string::npos) << state;
    Join();
    EXPECT_EQ(AgreementOf(6).find("Disconnected"), std::string::npos);
}

TEST_F(ProcessesTest, ASilentHostIsReplaced) {
    StartMatch(3);
    Wait(1);
    // A stopped process keeps its socket and says no goodbye, so only its silence can give it
    // away.
    players.front()->Signal(SIGSTOP);
    // Taken out of the list, or Tell and Agreement would turn to a player that cannot answer. It
    // is still owned here and ended with the test.
    const auto silent = std::move(players.front());
    players.erase(players.begin());
    Wait(12);
    Tell("rest");
    const std::string state = AgreementOf(2);
    EXPECT_NE(state.find("players 2*"), std::string::npos) << state;
    silent->Signal(SIGCONT);
    std::string last;
    // Up to 240 tries, half a second apart, for it to notice.
    for (int i = 0; i < 240 && last != "Disconnected"; ++i, Wait(0.5f)) last = StateOf(*silent);
    EXPECT_EQ(last, "Disconnected") << "it learns that it is out";
}

// GAME_ATTACK_SECONDS makes it longer.
TEST_F(ProcessesTest, AMatchGoesOnWhileStrangersTryEverything) {
    StartMatch(3);
    const char* seconds = std::getenv("GAME_ATTACK_SECONDS");
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(seconds ? std::atoi(seconds) : 5);
    Stranger stranger(9);
    std::array<std::unique_ptr<EnetLink>, 6> links;
    int64_t sent = 0, closed = 0;
    // Goes on past the time until more than ten lines have ended, so even a short run has seen
    // strangers lose their lines.
    while (std::chrono::steady_clock::now() < end || closed <= 10) {
        SendNoise(std::stoi(port), stranger);
        for (size_t i = 0; i < links.size(); ++i) {
            auto& link = links[i];
            if (!link || link->Ended()) {
                // An empty place at the start is not counted, only a link that had ended; either
                // way a new one takes its place.
                closed += link != nullptr;
                link = std::make_unique<EnetLink>("127.0.0.1", uint16_t(std::stoi(port)), RoomConnectNumber(1), 5000);
            }
            link->Receive();
            if (!link->IsOpen()) continue;
            // The first ones get into the room; the last one floods.
            if (stranger.Number(20) == 0) link->Send(Pack(ToService::Me{"stranger", {}}), true);
            if (stranger.Number(20) == 0) link->Send(Pack(ToService::Find{"Ranked", 16, "C0 = 0"}), true);
            // Fifty messages a round from the last link and one from each of the others.
            for (int count = i + 1 == links.size() ? 50 : 1; count > 0; --count, ++sent)
                link->Send(stranger.Next(), stranger.Number(3) > 0);
            link->Flush();
        }
        Wait(0.002f);
    }
    // Strangers who got into the room must leave it, or the list would show more than three.
    for (auto& link : links) link.reset();
    Tell("rest");
    const std::string state = AgreementOf(3);
    EXPECT_TRUE(state.starts_with("players 1*")) << state;
    // End returns the wait status, so 0 means that the server finished by itself and was not
    // felled by a signal.
    EXPECT_EQ(server.End(SIGTERM), 0);
    std::cout << sent << " messages of strangers, " << closed << " lines closed\n";
}

TEST_F(ProcessesTest, PlayersOfAllServersOfAFleetMeet) {
    TestFleet fleet(3, {.players = 0});
    for (size_t i = 0; i < 3; ++i) {
        // Each player comes in by another server, and the growing count shows that all land in one
        // room.
        Join(fleet.PortOf(i)).Say("play");
        AgreementOf(i + 1);
    }
    Tell("rest");
    const std::string state = AgreementOf(3);
    EXPECT_TRUE(state.starts_with("players 1*")) << state;
}

TEST_F(ProcessesTest, AnEndingServerTellsItsPlayers) {
    Join();
    AgreementOf(1);
    EXPECT_EQ(server.End(SIGTERM), 0);
    Agreement([](const std::string& state) { return state == "Disconnected"; }, 4);  // else only silence would tell
}

TEST_F(ProcessesTest, AServerOutlivesTheReaderOfItsLog) {
    const std::string other = ToText(FreePort()), start = CommandOf("room_server") + " --port " + other;
    // The log goes to a program that ends at once, and the shell waits for that end, so the pipe
    // has no reader before the server writes its first line. The last exec puts the server in the
    // shell's place, so ending this process ends the server.
    const Process unread({"/bin/bash", "-c", "exec > >(true); wait $!; exec " + start});
    Join(other);
    AgreementOf(1);
}

}  // namespace
