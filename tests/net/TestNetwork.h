// The game with its line to other players, who are written by hand.
#pragma once

#include "../actors/TestConnection.h"
#include "../runtime/rooms/PartyLink.h"
#include "net/ControllerNetworkUsers.h"
#include "progression/TestPlayer.h"
#include "runtime/services/ReachabilityChecker.h"

inline void PrintTo(const RoomTable& table, std::ostream* out) {
    for (const auto& [key, value] : table) *out << key << ": " << value.Text() << "; ";
}

// The other players, and the way to them.
struct Crowd {
    Crowd() {
        Rooms::SetLinkMaker([this] { return std::make_unique<PartyLink>(party, 0); });
    }

    static void Sail(float seconds) {
        for (int i = 0; i < int(seconds * 50 + 0.5f); ++i) Game::Step(0.02f);
    }
    // The game is number 1, the host of the room "Cove"; or the next one in the room that the others have made.
    void Enter() {
        Rooms::Connect();
        Sail(0.02f);
        if (party.service.RoomCount()) Rooms::JoinRoom("Cove");
        else Rooms::CreateRoom("Cove");
        Sail(0.1f);
        for (auto& [line, inbox] : party.inboxes) inbox.clear();
    }
    void Say(int player, int view, const std::string& name, std::vector<Value> arguments,
             CallTarget to = CallTarget::ALL_BUFFERED_VIA_SERVER) {
        party.Say(player, ToService::Call{uint16_t(scene), uint16_t(view), uint8_t(to), name, std::move(arguments)});
    }

    RoomParty party;
    int scene = 0;  // for views that stand in one
};

struct NetworkTest : PlayerTest, Crowd {
    // The game's own connection looks for a room by itself.
    explicit NetworkTest(const std::string& connection = "TestConnection")
        : PlayerTest(R"({ "objects": [ { "components": [ { "InitialisationFacade": {} } ], "children": [
            { "name": "1", "components": [ { "ControllerLoadout": {} } ] } ] },
            { "components": [ { "ReachabilityChecker": {} } ] },
            { "components": [ { "ControllerNetworkUsers": {} }, { "NetView": { "_id": 2 } } ] },
            { "components": [ { "NetView": { "_id": 1 } }, { ")" +
                     connection + "\": {} } ] } ] }") {
        Sail(0.1f);
    }
    ~NetworkTest() override { Game::Stop(); }

    static NetworkConnectionManager& Connection() { return *NetworkConnectionManager::_pInstance(); }
    static ControllerNetworkUsers& Roster() { return *ControllerNetworkUsers::_pInstance(); }
};
