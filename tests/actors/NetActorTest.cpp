// Actors that others see: what their owner tells, and what strangers try. The other players are written by hand.
#include "../runtime/rooms/PartyLink.h"
#include "Messages.h"
#include "TestActors.h"
#include "TestConnection.h"
#include "runtime/core/Game.h"
#include "runtime/core/Time.h"
#include "runtime/rooms/RoomClient.h"

#include <cstring>

namespace {

using Bytes = std::vector<uint8_t>;
constexpr int SyncHash = 1205864285;

class NetActorTest : public testing::Test {
protected:
    // The game is host and number 1; 2 and 3 sail along.
    NetActorTest() {
        WriteRafts(assets);
        // Has to be set before Connect, so that the connection is made through `party`, where the
        // test can speak for the other players.
        Rooms::SetLinkMaker([this] { return std::make_unique<PartyLink>(party, 0); });
        Game::Start();
        AddConnection();
        Rooms::Connect();
        Run(0.1f);
        Rooms::CreateRoom("Cove");
        Run(0.1f);
        // They join only once the room is there, and before the raft is made. The game makes the
        // raft, so player 1 owns it at first.
        for (const int line : {2, 3}) party.Join(line);
        Run(0.1f);
        raft = Rooms::CreateRoomObject("NetRaft", {}, {})->Get<ActorLogicRaft>();
        Run(0.1f);
    }
    // Stops the game while `party`, on which its link was built, still exists.
    ~NetActorTest() override { Game::Stop(); }

    static void Run(float seconds) {
        // The half rounds to the nearest number of steps. 0.02f is slightly less than 0.02, and
        // must still give one whole step.
        for (int i = 0; i < int(seconds * 50 + 0.5f); ++i) Game::Step(0.02f);
    }
    ActorMessagesRaft& Net() { return static_cast<ActorMessagesRaft&>(*raft->_pActorMessages()); }
    ActorVisualRaft& Visual() { return static_cast<ActorVisualRaft&>(*raft->_pActorVis()); }
    NetView& RaftView() { return *raft->Object().Get<NetView>(); }
    void GiveTo(int player) {
        RaftView().GiveTo(Rooms::FindPlayer(player));
        Run(0.1f);
    }

    // Sends a call as that player's machine would, for the raft's view in the current room, then
    // runs one frame so that the game handles it. Nothing is checked here on the sender's side, so
    // a test can also send what an honest player never would.
    void Call(int player, const std::string& name, std::vector<Value> arguments, CallTarget to = CallTarget::OTHERS) {
        party.Say(player, ToService::Call{RoomClient::Get().room->scene, uint16_t(RaftView().Id()), uint8_t(to), name,
                                          std::move(arguments)});
        Run(0.02f);
    }
    void Sync(int player, const Bytes& data) { Call(player, "MessageReceive_CustomMessage", {SyncHash, data}); }
    // What a player was told by that call, by its last argument.
    template <class T>
    std::vector<T> Heard(int player, const std::string& name) {
        // Takes all calls that wait for this player, and drops those of other names. Calling it
        // without using the result therefore clears what was said before.
        std::vector<T> heard;
        while (const auto call = party.Next<FromService::Called>(player))
            if (call->name == name) heard.push_back(call->arguments.back().template As<T>());
        return heard;
    }
    // Everything that a message can change.
    std::string State() {
        return ToText(raft->_pActorData()->_pFlagsBase()) + " " + ToText(raft->_pHealth()) + " " + Net().flag + " " +
               ToText(raft->_pPosition().x);
    }

    TestAssets assets;
    RoomParty party;
    Ref<ActorLogicRaft> raft;
};

// Flags 3, position, health 60, a flag.
Bytes WholeMessage() {
    MessageWriter writer;
    // Bits 0, 1, 3 and 4 make 27. Bit 2, the yaw, is left out, so its four bytes are missing below
    // too. The values follow without names and have to come in the order in which they are read.
    writer.Write(int32_t(1 << 0 | 1 << 1 | 1 << 3 | 1 << 4));
    writer.Write(int32_t(3));
    writer.Write(Vec3{7, 0, 0});
    writer.Write(60.f);
    writer.Write(std::string("skull"));
    return writer.Take();
}

TEST_F(NetActorTest, TheOwnerTellsOthersOnSchedule) {
    party.Types(2);
    Run(3);
    int full = 0, urgent = 0;
    for (const Bytes& data : Heard<Bytes>(2, "MessageReceive_CustomMessage")) {
        // The mask is written with its lowest byte first, so bit 0, the flags, is found in the
        // first byte.
        const bool isFull = data[0] & 1;  // the flags wait for the schedule
        ++(isFull ? full : urgent);
        // Mask 4, flags 4, position 12 and yaw 4 make 24 bytes, or 20 without the flags. In 3 s
        // about ten of each kind are due.
        EXPECT_EQ(data.size(), isFull ? 4 + 4 + 12 + 4 : 4 + 12 + 4);
    }
    EXPECT_NEAR(full, 10, 1);
    EXPECT_NEAR(urgent, 10, 1);
}

TEST_F(NetActorTest, TheFlagsAloneAreEightBytes) {
    MsgData_ActorSyncDataBase message(Net());
    // Sends off what has gathered so far, so that only the change registered below is left to
    // tell. Registering it twice must not write it twice.
    Net().SendSyncDataMessage(false);
    for (int twice = 0; twice < 2; ++twice) Net().RegisterSyncableDataChange(0, false);
    message.SerialiseToByteArrayWitPriority(false);
    EXPECT_EQ(message._pBinaryData(), (Bytes{1, 0, 0, 0, 3, 0, 0, 0}));
    message.SerialiseToByteArrayWitPriority(true);
    // With nothing to tell, a message is just its empty mask.
    EXPECT_EQ(message._pBinaryData(), (Bytes{0, 0, 0, 0}));
}

TEST_F(NetActorTest, ARemoteActorIsAsItsOwnerTells) {
    GiveTo(2);
    party.Types(3);
    EXPECT_FALSE(raft->_pIsLocalActor());
    Sync(2, WholeMessage());
    EXPECT_EQ(State(), "3 60 skull 7");
    EXPECT_TRUE(raft->_pIsAlive());
    // Clears what player 3 has heard up to now, so that the next look shows only the second that
    // follows.
    Heard<Bytes>(3, "MessageReceive_CustomMessage");
    Run(1);
    EXPECT_TRUE(Heard<Bytes>(3, "MessageReceive_CustomMessage").empty()) << "it leaves the talking to the owner";

    // Damage is for all to see; only the owner lets it die.
    raft->TakeDamage(80, {}, {}, -1, false, 0);
    EXPECT_TRUE(raft->_pIsAlive());
    Call(2, "MessageReceive_LocalInstance_OnDeath", {5});
    EXPECT_EQ(Visual().deaths, 1);
    // The mask names the flags alone, and 7 is the 3 from before with the bit for a teleport
    // added. It has to be seen once, and not again in the frames after.
    Sync(2, {1, 0, 0, 0, 7, 0, 0, 0});
    EXPECT_EQ(Visual().teleports, 1);
    Run(0.1f);
    EXPECT_EQ(Visual().teleports, 1);
}

TEST_F(NetActorTest, BrokenForeignAndLateMessagesChangeNothing) {
    GiveTo(2);
    const std::string before = State();
    const Bytes whole = WholeMessage();
    std::vector<Bytes> broken;
    // Cut off at every length, from nothing at all to one byte short.
    for (size_t length = 0; length < whole.size(); ++length) broken.emplace_back(whole.begin(), whole.begin() + length);
    broken.push_back(whole);
    broken.back().push_back(0);  // too long
    for (const float health : {NAN, INFINITY}) {
        broken.push_back(whole);
        // The health lies behind mask, flags and position, at byte 20. The text follows at byte
        // 24.
        std::memcpy(&broken.back()[4 + 4 + 12], &health, 4);
    }
    broken.push_back(whole);
    broken.back()[4 + 4 + 12 + 4] = 0xff;  // a text of more bytes than there are
    for (const Bytes& data : broken) {
        Messages messages;
        Sync(2, data);
        // The parts before the damage are valid in many of these messages, yet even they must not
        // be applied.
        EXPECT_EQ(State(), before) << data.size();
        EXPECT_LE(messages.texts.size(), 1);
    }

    Messages messages;
    Sync(3, whole);  // by somebody else
    EXPECT_EQ(State(), before);
    Sync(2, whole);
    EXPECT_EQ(Net().flag, "skull") << "the whole one does count";
    // Emptied by hand, so that a message wrongly taken from the former owner would bring the
    // "skull" back.
    Net().flag = "";
    GiveTo(1);
    Sync(2, whole);  // by the owner before
    EXPECT_EQ(Net().flag, "");
    EXPECT_EQ(messages.problems, std::vector<std::string>());
}

TEST_F(NetActorTest, OnlyTheOwnerTellsOfDeath) {
    GiveTo(2);
    Call(3, "MessageReceive_LocalInstance_OnDeath", {5});
    EXPECT_EQ(Visual().deaths, 0);
}

// It is the host's then, who has heard only of the death.
TEST_F(NetActorTest, AWreckStaysOneWhenItsOwnerLeaves) {
    GiveTo(2);
    Sync(2, WholeMessage());
    Call(2, "MessageReceive_LocalInstance_OnDeath", {5});
    // The last health told was 60, so health does not show that this is a wreck. The death has to
    // be remembered from the call alone when the raft passes to the host.
    party.service.Closed(2);
    Run(0.2f);
    EXPECT_TRUE(raft->_pIsLocalActor());
    EXPECT_TRUE(raft->_pIsDead());
}

TEST_F(NetActorTest, DamageByOthersKillsOnTheOwnersMachine) {
    party.Types(2);
    const std::string name = "MessageReceive_MachineThatDamagedWasRegisteredOn_TakeDamage";
    Call(2, name, {60.f, 5, 0});
    EXPECT_EQ(raft->_pHealth(), 40);
    // 100 - 60 leaves 40, and the second 60 is more than that. The 5 travels on as the kind of
    // damage in the one death call that player 2 hears.
    Call(2, name, {60.f, 5, 0});
    EXPECT_TRUE(raft->_pIsDead());
    EXPECT_EQ(Visual().deaths, 1);
    EXPECT_EQ(Heard<int>(2, "MessageReceive_LocalInstance_OnDeath"), std::vector<int>{5});
}

TEST_F(NetActorTest, ADelayedHandOverComesAfter61Frames) {
    Net().TransferOwnershipAfterDelay(Rooms::FindPlayer(3));
    Run(0.2f);
    // Replaces the hand-over to player 3 and starts the count again. Had the first one stayed, its
    // 10 + 60 frames would have been enough to give the raft away before the next check.
    Net().TransferOwnershipAfterDelay(Rooms::FindPlayer(2));
    for (int frame = 0; frame < 60; ++frame) Game::Step(0.02f);
    EXPECT_EQ(RaftView().OwnerNumber(), 1);
    Run(0.06f);
    EXPECT_EQ(RaftView().OwnerNumber(), 2);
}

TEST_F(NetActorTest, APlayerWhoLeftGetsNoActor) {
    Net().TransferOwnershipAfterDelay(Rooms::FindPlayer(2));
    Run(0.2f);
    // Player 2 leaves some ten frames into the delay. The 2 s after it are 100 frames, well past
    // the end of the count, so the hand-over does come due and has to be dropped.
    party.service.Closed(2);
    Run(2);
    EXPECT_EQ(RaftView().OwnerNumber(), 1);
    EXPECT_TRUE(raft->_pIsLocalActor());
}

}  // namespace
