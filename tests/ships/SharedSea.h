// A sea with another player, number 2, who is written by hand. The game is the host and number 1.
#pragma once

#include "../runtime/rooms/PartyLink.h"
#include "TestSea.h"
#include "runtime/rooms/RoomClient.h"

class SharedSeaTest : public testing::Test {
protected:
    explicit SharedSeaTest(RoomTable otherPlayer = {}) : _otherPlayer(std::move(otherPlayer)) {}

    // What the other player's machine tells of an actor.
    void Call(const ActorLogicBase& actor, const std::string& name, std::vector<Value> arguments) {
        party.Say(2, ToService::Call{RoomClient::Get().room->scene, uint16_t(actor._pIdActor()),
                                     uint8_t(CallTarget::OTHERS), name, std::move(arguments)});
    }
    void Sync(const ActorLogicBase& actor, const std::vector<uint8_t>& message) {
        Call(actor, "MessageReceive_CustomMessage", {1205864285, message});
    }

private:
    void Enter() {
        Rooms::SetLinkMaker([this] { return std::make_unique<PartyLink>(party, 0); });
        Rooms::Connect();
        TestSea::Run(0.1f);
        Rooms::CreateRoom("Cove");
        TestSea::Run(0.1f);
        party.Meet(2, _otherPlayer);
        party.Say(2, ToService::Join{"Cove"});
        TestSea::Run(0.1f);
    }

    const RoomTable _otherPlayer;

protected:
    RoomParty party{RoomLimits::None()};
    TestSea sea{"NONE", TestSea::Ships::REAL, [this] { Enter(); }};
};
