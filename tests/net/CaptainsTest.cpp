// The whole game on several machines: captains find each other, and agree on users, ships and pools whatever happens.
#include <atomic>

#include "../runtime/rooms/Datagrams.h"
#include "../runtime/rooms/Players.h"
#include "SeaAssets.h"

namespace {

// A way to the server that can be cut.
class Cable {
public:
    explicit Cable(const std::string& server) : _line(std::stoi(server), 0, 0) {
        _pump = std::jthread([this](const std::stop_token& end) {
            for (; !end.stop_requested(); usleep(500)) _line.Pump();
        });
    }
    std::string Port() const { return ToText(_line.Port()); }
    void Cut(bool cut) { _line.lossPercent = cut ? 100 : 0; }

private:
    BadLine _line;
    std::jthread _pump;
};

class CaptainsTest : public testing::Test, protected Players {
protected:
    CaptainsTest() : Players("captain") {}

    // So many users, each with a ship that its own machine sails.
    std::string AgreementOf(size_t players, size_t bots = 0) {
        return Agreement([=](const std::string& state) {
            const std::string users = state.substr(0, state.find("; ships")), ships = state.substr(users.size());
            const auto count = [](const std::string& text, const std::string& part) {
                size_t found = 0;
                for (size_t at = text.find(part); at != text.npos; at = text.find(part, at + 1)) ++found;
                return found;
            };
            if (count(users, "=") != players + bots || count(users, "?") || count(users, " -") != bots) return false;
            size_t own = 0;
            for (int player = 1; player < 40; ++player)
                own += count(ships, " of " + ToText(player) + " for " + ToText(player) + ",");
            return own == players && count(ships, " for -") == bots && count(ships, " for ") == players + bots;
        });
    }

    SeaAssets assets;
};

// GAME_CAPTAINS can be up to 16.
TEST_F(CaptainsTest, AgreeWhilePlayersComeAndGo) {
    const char* many = std::getenv("GAME_CAPTAINS");
    const size_t captains = many ? size_t(std::atoi(many)) : 5;
    Join();
    AgreementOf(1);
    Join();
    AgreementOf(2);
    Cable cable(port);
    Join(cable.Port());
    AgreementOf(3);
    players[0]->Say("bot");
    AgreementOf(3, 1);
    players[0]->Say("no bot");
    AgreementOf(3);

    while (players.size() < captains) Join();
    AgreementOf(captains);
    Leave(1, true);
    AgreementOf(captains - 1);

    cable.Cut(true);
    players[0]->Say("bot");
    Wait(5);
    cable.Cut(false);
    const std::string before = AgreementOf(captains - 1, 1);
    EXPECT_NE(before.find(" 3="), std::string::npos) << "it is still the same player";

    // The host, and who would be the next.
    Leave(0);
    Leave(0);
    const std::string after = AgreementOf(captains - 3, 1);
    EXPECT_NE(after.find(" 4*="), std::string::npos) << after;
    Tell("bot");  // the host alone can
    AgreementOf(captains - 3, 2);
    Tell("start");
    Agreement([](const std::string& state) { return state.ends_with("PLAYING"); });
}

}  // namespace
