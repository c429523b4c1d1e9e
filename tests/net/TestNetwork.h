// The game with its line to other players, who are written by hand.
#pragma once

#include "../runtime/rooms/PartyLink.h"
#include "net/ControllerNetworkUsers.h"
#include "net/NetworkConnectionManagerProject.h"
#include "progression/TestPlayer.h"
#include "runtime/rooms/RoomClient.h"
#include "runtime/services/ReachabilityChecker.h"

struct NetworkTest : PlayerTest {
    // More objects of the start scene, each with a comma before it.
    explicit NetworkTest(const std::string& objects = "")
        : PlayerTest(R"({ "objects": [ { "components": [ { "InitialisationFacade": {} } ], "children": [
            { "name": "1", "components": [ { "ControllerLoadout": {} } ] } ] },
            { "components": [ { "ReachabilityChecker": {} } ] },
            { "components": [ { "NetworkConnectionManagerProject": {} }, { "NetView": { "_id": 1 } } ], "children": [
                { "components": [ { "ControllerNetworkUsers": {} }, { "NetView": { "_id": 2 } } ] } ] })" +
                     objects + " ] }") {
        Rooms::SetLinkMaker([this] { return std::make_unique<PartyLink>(party, 0); });
        Run(0.1f);
    }

    static void Run(float seconds) {
        for (int i = 0; i < int(seconds * 50 + 0.5f); ++i) Game::Step(0.02f);
    }
    static NetworkConnectionManagerProject& Connection() {
        return static_cast<NetworkConnectionManagerProject&>(*NetworkConnectionManager::_pInstance());
    }
    static ControllerNetworkUsers& Roster() { return *ControllerNetworkUsers::_pInstance(); }

    // As number 1, the host of the room "Cove"; or as the next one into the room that the others have made.
    void Enter() {
        Rooms::Connect();
        Run(0.02f);
        if (party.service.RoomCount()) Rooms::JoinRoom("Cove");
        else Rooms::CreateRoom("Cove");
        Run(0.1f);
        for (auto& [line, inbox] : party.inboxes) inbox.clear();
    }
    void Say(int player, int view, const std::string& name, std::vector<Value> arguments,
             CallTarget to = CallTarget::ALL_BUFFERED_VIA_SERVER) {
        const uint16_t scene = RoomClient::Get().room ? RoomClient::Get().room->scene : 0;
        party.Say(player, ToService::Call{scene, uint16_t(view), uint8_t(to), name, std::move(arguments)});
    }

    RoomParty party;
};
