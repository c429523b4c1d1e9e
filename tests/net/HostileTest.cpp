// A player of a real match whose program has been changed tries everything that the server lets pass.
#include <random>

#include "../runtime/rooms/PartyLink.h"
#include "SeaAssets.h"
#include "TestSaves.h"
#include "actors/ActorMessagesBase.h"
#include "actors/MsgData_ActorSyncDataBase.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "match/ControllerGameRules.h"
#include "match/ControllerNetworkGame.h"
#include "net/ControllerNetworkUsers.h"
#include "net/MsgData.h"
#include "net/NetworkConnectionManager.h"
#include "progression/eLoadOutObject.h"
#include "progression/ePooledTypeNetwork.h"
#include "race/ControllerNetworkGameIsland.h"
#include "runtime/rooms/RoomClient.h"
#include "ships/ActorDataBoat.h"
#include "ships/ActorLogicBoat.h"
#include "ships/ActorMessagesBoat.h"
#include "ships/ActorVisualBoat.h"
#include "ships/pickups/ControllerPickupsInArea.h"

namespace {

// Puts words into the mouths of other players in the room of a running game and checks what
// becomes of the game's state. In HostileTest the game is host and player 2 speaks to it; in
// HostileHostTest player 2 has the room first, and the game joins what he has prepared. Both
// fixtures bind the game's link to their RoomParty, so their destructors stop the game before that
// member goes. Messages go through party.Say, and the tests let the game run with RunFor or Step
// before they look at the outcome.
class HostileTest : public testing::Test {
protected:
    // The game is number 1 and host, 2 is hostile, 3 is honest; two bots sail along. The match has not begun.
    HostileTest() {
        // This must stand before the game starts and connects, or it would get another link than
        // the one into this party.
        Rooms::SetLinkMaker([this] { return std::make_unique<PartyLink>(party, 0); });
        Game::Start();
        Game::RunFor(0.5f);
        NetworkConnectionManager::_pInstance()->RequestConnectToServer();
        Game::RunFor(0.5f);
        NetworkConnectionManager::_pInstance()->LoadLevelOverNetwork("Sea_Arena_Tropical_TropicalSands");
        // The guests join by the room's name, which is there to ask for only after the game has
        // connected.
        for (const int player : {2, 3}) {
            party.Meet(player, {{"SHIP", std::string("Ship01_Huntmaster")}});
            party.Say(player, ToService::Join{Rooms::RoomName()});
        }
        Game::RunFor(2);
        // Two bots and the players 1, 2 and 3 make the five boats that NothingOfOthersChanges
        // counts on.
        for (int i = 0; i < 2; ++i)
            ControllerNetworkUsers::_pInstance()->FabricateBotNetworkUserFromLobby(false, false);
        Game::RunFor(3);
    }
    ~HostileTest() override { Game::Stop(); }

    template <class T>
    T OneOf(std::initializer_list<T> values) {
        return values.begin()[chance() % values.size()];
    }
    int AnyNumber() {
        // The whole list is worked out before one entry is picked, so each call draws four numbers
        // from chance. They are drawn in a fixed order from a fixed seed, and a failing run can be
        // repeated. The last entry reaches up to 2147483646 but is not negative; the small
        // negative ones are listed for that.
        return OneOf({-1, 0, 1, 2, 3, -10, int(chance() % 60), 300 + int(chance() % 30), int(chance())});
    }
    // Makes a value of the kind that a letter in the call table asks for. A letter without a case
    // of its own gets 0 to 39 bytes, all of the same value.
    Value Any(char kind) {
        const float number = OneOf({0.f, -1.f, 7.f, 1e30f});
        switch (kind) {
            case 'b': return bool(chance() % 2);
            case 'y': return uint8_t(chance());
            case 'i': return AnyNumber();
            case 'f': return number;
            case 'v': return Vec3{number, 0, 1};
            case 'r': return Quat();
            case 't': return std::string(OneOf({"", "Ship00_DeadReconing", "1;2;3", "{0}"}));
            default: return std::vector<uint8_t>(chance() % 40, uint8_t(chance()));
        }
    }
    void TryAnything() {
        // The scene is the real one, while the view may be nonsense: the cast to 16 bits turns -1
        // into 65535 and -10 into 65526.
        const uint16_t scene = RoomClient::Get().room->scene, view = uint16_t(AnyNumber());
        // Eight of the twelve numbers are requests to the service itself. 8 to 11 leave the
        // switch, so about a third of the tries become calls on objects.
        switch (chance() % 12) {
            case 0: return party.Say(2, ToService::GiveOwner{scene, view, AnyNumber()});
            case 1: return party.Say(2, ToService::Unmake{scene, view});
            case 2: return party.Say(2, ToService::Make{.scene = scene, .view = view, .path = "Ships/Ship00"});
            case 3: return party.Say(2, ToService::AskOwner{scene, view});
            case 4: return party.Say(2, ToService::ClearCalls{scene, view});
            case 5: return party.Say(2, ToService::Scene{"Empty"});
            case 6: return party.Say(2, ToService::Kick{OneOf({1, 3})});
            case 7:
                return party.Say(2, ToService::SetRoom{.which = uint8_t(chance() % 8),
                                                       .maximum = 1,
                                                       .changed = {{OneOf({"C0", "SBGS", "SBGM"}), AnyNumber()}}});
            default: break;
        }
        // The table is walked from its beginning to a random entry, so a call that is added to it
        // is tried here without further work.
        auto call = CallTable().begin();
        std::advance(call, chance() % size_t(std::distance(CallTable().begin(), CallTable().end())));
        if (call->first.ends_with("TakeDamage")) return;  // anybody may shoot
        std::vector<Value> arguments;
        // Number and kinds of the arguments agree with the table; it is their values that are odd.
        // So the calls are not turned away for their mere shape.
        for (const char kind : call->second.kinds) arguments.push_back(Any(kind));
        party.Say(2, ToService::Call{scene, view, uint8_t(chance() % 5), call->first, arguments});
    }
    // What the hostile player has, he may use or throw away as he likes.
    static std::string OthersThings() {
        // Everything that must stay the same goes into one text, so that a single comparison finds
        // a change and the failure shows both states. Whatever is added here must not change by
        // itself while the match waits.
        std::string state = ToText(Rooms::MaxPlayers()) + (Rooms::IsOpen() ? " open " : " closed ") +
                            ToText(ControllerNetworkGame::_pInstance()->_pCurrentGameState());
        for (const Ref<UserData>& user : ControllerNetworkUsers::_pInstance()->_pFullUserList()) {
            const Ref<ActorLogicProject> ship = user->_pActorAssigned();
            if (user->_pUserId() == 2) continue;
            state += "; " + ToText(user->_pUserId()) + " " + user->GetLoadoutInternalId(eLoadOutObject::SHIP);
            // A ship that is gone, inactive or dead drops out of the text, and so its loss shows
            // as a difference, too.
            if (ship && ship->Object().IsActive() && ship->_pIsAlive())
                state += " " + ToText(ship->_pIdActor()) + " of " + ToText(ship->_pNetViewActorNumber()) + " for " +
                         ToText(ship->_pNetworkIdOfUserInControl());
        }
        return state;
    }

    SeaAssets assets;
    TestSaves saves;
    RoomParty party{RoomLimits::None()};
    std::minstd_rand chance{5};
};

TEST_F(HostileTest, NothingOfOthersChanges) {
    const std::string before = OthersThings();
    ASSERT_EQ(ControllerNetworkUsers::_pNumberOfUsersWithBoatAssigned(), 5) << before;
    for (int i = 0; i < 20000; ++i) {
        TryAnything();
        // Twenty tries are made for each step, so many messages meet in one. The 20000 tries take
        // 1000 steps of 0.02, which is 20 seconds of the game.
        if (i % 20 == 0) Game::Step(0.02f);
    }
    // What was said after the last step must have its effect before the states are compared.
    Game::RunFor(0.5f);
    EXPECT_FALSE(party.closed.contains(1) || party.closed.contains(3));
    EXPECT_EQ(OthersThings(), before);
}

TEST_F(HostileTest, SinksOnceUntilItsShipIsBack) {
    ControllerNetworkGame::_pInstance()->MessageReceive_GameManagerHost_StartMatch();
    Game::RunFor(6);
    const auto& roster = ControllerNetworkUsers::_pInstance();
    const Ref<ActorLogicProject> ship = roster->GetActorAssignedToNetworkUserId(2);
    const Ref<UserData> other = roster->GetUserDataFromNetworkId(3);
    // Player 2 reports the death of his own ship and names the ship of player 3 as the one that
    // sank it. The kills of player 3 then tell how many of the reports were counted.
    const ToService::Call death{RoomClient::Get().room->scene,
                                uint16_t(ship->Object().Get<NetView>()->Id()),
                                uint8_t(CallTarget::OTHERS),
                                "MessageReceive_LocalInstance_OnDeath",
                                {other->_pAssignedActorId()}};
    const auto sink = [&] {
        // Fifty reports over five seconds may count as one kill together.
        for (int i = 0; i < 50; ++i) {  // while it sinks, and when it has sunk
            party.Say(2, death);
            Game::RunFor(0.1f);
        }
    };
    sink();
    EXPECT_EQ(other->_pNumKills(), 1);
    ActorDataBoat& state = *ship->Object().Get<ActorDataBoat>();
    // The flags are set by hand to those of a living ship in use, and those of the boat are
    // cleared. With that a new death may count, and the second round must add exactly one kill.
    state._pFlagsBase(int(eFlagsActorBase::IN_USE) | int(eFlagsActorBase::IS_ALIVE));
    state._pFlagsBoat(0);
    Game::RunFor(0.1f);
    sink();
    EXPECT_EQ(other->_pNumKills(), 2);
}

TEST_F(HostileTest, CostsNobodyHisLine) {
    ControllerGameRules::_pInstance()->SetFreeSailRules();
    ControllerNetworkGame::_pInstance()->MessageReceive_GameManagerHost_StartMatch();
    Game::RunFor(6);
    const auto ship = ControllerNetworkUsers::_pInstance()->GetActorAssignedToNetworkUserId(1).As<ActorLogicBoat>();
    const auto say = [&](const char* name, const std::vector<Value>& arguments) {
        // The calls go to the view of the match controller, not to that of a ship.
        const int view = ControllerNetworkGame::_pInstance()->Object().Get<NetView>()->Id();
        party.Say(2, ToService::Call{RoomClient::Get().room->scene, uint16_t(view), uint8_t(CallTarget::OTHERS), name,
                                     arguments});
    };
    const auto reliableOnes = [&] {
        // The exchange empties the inbox of player 3, so each count covers what has come since the
        // one before.
        const auto heard = std::exchange(party.inboxes[3], {});
        return std::ranges::count_if(heard, [&](const RoomPacket& packet) {
            const auto call = Unpack<FromService::Called>(*packet);
            // Only calls sent by player 1, the game, count, and of these only the ones not marked
            // as unreliable.
            return call && call->sender == 1 && !party.isUnreliable.contains(packet);
        });
    };
    // The result is dropped on purpose: it clears away what the start of the match has sent.
    reliableOnes();
    for (int i = 0; i < 1500; ++i) {
        // The chests land at the ship or up to 8/3 beside it, near enough to be taken up. With a
        // step after every fifth, 1500 of them come in 300 steps, or six seconds.
        say("MessageReceive_GameManagerAny_PlaceSeaChest", {-1, ship->_pPosition() + Vec3{float(i % 9) / 3, 0, 0}});
        if (i % 5 == 0) Game::Step(0.02f);
    }
    // This shows that chests were really taken; without it a low count of messages would prove
    // nothing.
    EXPECT_GT(ship->_pNumChests(), 20);
    EXPECT_LT(reliableOnes(), 100) << "though chests rain on him";

    ship->_pActorMessages()->MessageSend_AllInstances_OnDeath(-1);
    Game::Step();
    EXPECT_LT(reliableOnes(), 40) << "when he sinks with all of them";
}

// The room of a host who tells what he likes. What he has told before the game comes is heard there at once.
struct HostileHostTest : testing::Test {
    HostileHostTest() {
        Rooms::SetLinkMaker([this] { return std::make_unique<PartyLink>(party, 0); });
        party.Join(2);
    }
    ~HostileHostTest() override { Game::Stop(); }

    void Open(const char* name) {
        party.Say(2, ToService::Scene{name});
        // Player 2 was told the number of the scene he came into. The one he has just asked for is
        // counted one higher, and Tell puts that number on each call.
        scene = party.Next<FromService::Entered>(2)->scene + 1;
    }
    void Tell(int view, const char* name, const std::vector<Value>& arguments) {
        // The buffered target keeps the call for those who join later, as the game does in Come.
        party.Say(
            2, ToService::Call{scene, uint16_t(view), uint8_t(CallTarget::ALL_BUFFERED_VIA_SERVER), name, arguments});
    }
    static void Come() {
        Game::Start();
        Rooms::Connect();
        Game::RunFor(0.5f);
        Rooms::LeaveRoom();  // the one that was made for the game
        Rooms::JoinRoom("Cove");
        Game::RunFor(5);
    }

    // The views that Tell addresses: the list of users and the pools.
    static constexpr int Users = 1, Pools = 51;
    SeaAssets assets;
    TestSaves saves;
    RoomParty party{RoomLimits::None()};
    uint16_t scene = 0;
};

// Whoever is host after him has his bots.
TEST_F(HostileHostTest, LeavesNothingThatCannotBeBorne) {
    Open("Sea_Arena_Tropical_TropicalSands");
    constexpr int Ship = 300, Bot = -10, Pool = int(ePooledTypeNetwork::ACTOR_BOAT_00);
    const std::string name = "Ships/Ship00";
    // The object has to exist before the pool calls name it, and the pool has to know it before a
    // bot is given it. Keep this order.
    party.Say(2, ToService::Make{scene, Ship, name, {{0, 1, 0}, {}}});
    Tell(Pools, "MessageReceive_PoolHost_InformOfPooledObjectCreation", {Ship, name, Pool, true});
    Tell(Pools, "MessageReceive_PoolHost_InitialisationFinished", {});
    // Counting down from INT_MIN would leave the range of int, so a new bot's number can't simply
    // be one less than the lowest.
    const int bots[] = {Bot, INT_MIN, -1000000000, -1000000001};  // later hosts count on from them
    for (const int bot : bots) Tell(Users, "MessageReceive_Master_BotCreated", {bot, name, name, name, name});
    Tell(Users, "MessageReceive_Master_BoatAssigment", {Bot, Ship, 0});
    Tell(Pools, "MessageReceive_PoolHost_InformOfPoolRelease", {Ship, Pool, true});
    Come();
    ActorLogicBoat* const ship = ActorDataBoat::FindActorLogicBoat(Ship);
    ControllerNetworkUsers& users = *ControllerNetworkUsers::_pInstance();
    ASSERT_TRUE(ship && users.IsActorAssignedToBotUser(Ship));

    // The bot is now assigned the figure aboard its ship instead of a ship. The old assignment has
    // to survive that.
    Tell(Users, "MessageReceive_Master_BoatAssigment", {Bot, ship->_pActorVisBoat()->_pActorHopper()->_pIdActor(), 0});
    MessageWriter chests;
    // The message is written by hand: first a mask with the bit for the chests, then their number.
    // The hash in the call tells the receiver which kind of message the bytes are.
    chests.Write(int32_t(1 << int(eSyncDataBoat::CHESTS)));
    chests.Write(int32_t(INT_MAX));
    Tell(Ship, "MessageReceive_CustomMessage", {MsgData_ActorSyncDataBase::MSG_STATIC_HASH, chests.Take()});
    Game::RunFor(0.1f);
    EXPECT_TRUE(users.IsActorAssignedToBotUser(Ship)) << "a pirate is no ship";
    // As a guest the game takes the number as the host tells it. It is when the game becomes host
    // itself, after player 2 is closed, that at most 100 may be left.
    EXPECT_EQ(ship->_pNumChests(), INT_MAX);
    party.service.Closed(2);
    Game::RunFor(0.1f);
    EXPECT_TRUE(Rooms::IsHost());
    EXPECT_LE(ship->_pNumChests(), 100);
    for (const int bot : bots) EXPECT_TRUE(users.GetUserDataFromNetworkId(bot)) << bot;
    EXPECT_LT(users.FabricateBotNetworkUserFromLobby(false, false)->_pUserId(), 0) << "or it is taken for a player";
}

TEST_F(HostileHostTest, NobodyWhoComesToHisRaceIsHarmed) {
    assets.UsePackaged("scenes/TropicalSands_Run.json");
    Open("TropicalSands_Run");
    // One place lies below zero and one far beyond any list of places. Both are told of user 1
    // before the game arrives.
    for (const int place : {-100, INT_MAX}) Tell(Users, "MessageReceive_Master_CharacterAssigment", {1, 1, place});
    Tell(Pools, "MessageReceive_PoolHost_InitialisationFinished", {});
    Come();
    EXPECT_TRUE(Rooms::IsInRoom() && ControllerNetworkGameIsland::_pExists());
}

}  // namespace
