// Players in processes of their own, with a room server between them on the loopback address.
#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <memory>
#include <thread>

#include "../../Programs.h"
#include "FreePort.h"
#include "Process.h"
#include "runtime/core/Resources.h"
#include "runtime/core/Text.h"

inline void Wait(float seconds) { std::this_thread::sleep_for(std::chrono::duration<float>(seconds)); }

class Players {
protected:
    // The program gets the folder of assets, the port and its name, and answers "state" with all that must be the same.
    explicit Players(const std::string& program)
        : port(ToText(FreePort())), server({PathOf("room_server"), "--port", port}), _program(PathOf(program)) {
        server.Hear();
    }

    Process& Join(const std::string& way = "") {
        auto& player = *players.emplace_back(std::make_unique<Process>(std::vector<std::string>{
            _program, Resources::Folder().string(), way.empty() ? port : way, "player" + ToText(_joined++)}));
        if (!firstOrder.empty()) player.Say(firstOrder);
        player.Say("connect");
        return player;
    }
    // Gone without a word, or in order.
    void Leave(size_t player, bool inOrder = false) {
        if (inOrder) players[player]->Say("quit");
        const int end = players[player]->End(inOrder ? 0 : SIGKILL);
        if (inOrder) EXPECT_EQ(end, 0);
        players.erase(players.begin() + ptrdiff_t(player));
    }
    void Tell(const std::string& order) {
        for (const auto& player : players) player->Say(order);
    }

    static std::string StateOf(Process& player, const std::string& question = "state") {
        player.Say(question);
        const std::string mark = "state ";
        for (std::string line; !(line = player.Hear()).empty();)
            if (line.starts_with(mark)) return line.substr(mark.size());  // the others are its log
        return "";
    }
    // Until all tell the same and it is what is waited for, for at most so many seconds.
    std::string Agreement(const std::function<bool(const std::string&)>& isWanted, float seconds = 120) {
        std::string states;
        for (float waited = 0; waited < seconds; waited += 0.5f) {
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
            if (isSame && isWanted(first)) return first;
        }
        ADD_FAILURE() << "They do not agree:\n" << states;
        return "";
    }

    std::string firstOrder;  // to each who joins
    const std::string port;
    Process server;
    std::vector<std::unique_ptr<Process>> players;

private:
    const std::string _program;
    int _joined = 0;
};
