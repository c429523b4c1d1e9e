// A player of a real match whose program has been changed tries everything that the server lets pass.
#include <random>

#include "../runtime/rooms/PartyLink.h"
#include "SeaAssets.h"
#include "TestSaves.h"
#include "actors/ActorLogicProject.h"
#include "match/ControllerNetworkGame.h"
#include "net/ControllerNetworkUsers.h"
#include "net/NetworkConnectionManager.h"
#include "progression/eLoadOutObject.h"
#include "runtime/rooms/RoomClient.h"
#include "ships/ActorDataBoat.h"

namespace {

class HostileTest : public testing::Test {
protected:
    // The game is number 1 and host, 2 is hostile, 3 is honest; two bots sail along. The match has not begun.
    HostileTest() {
        Rooms::SetLinkMaker([this] { return std::make_unique<PartyLink>(party, 0); });
        Game::Start();
        Game::RunFor(0.5f);
        NetworkConnectionManager::_pInstance()->RequestConnectToServer();
        Game::RunFor(0.5f);
        NetworkConnectionManager::_pInstance()->LoadLevelOverNetwork("Sea_Arena_Tropical_TropicalSands");
        for (const int player : {2, 3}) {
            party.Meet(player, {{"SHIP", std::string("Ship01_Huntmaster")}});
            party.Say(player, ToService::Join{Rooms::RoomName()});
        }
        Game::RunFor(2);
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
        return OneOf({-1, 0, 1, 2, 3, -10, int(chance() % 60), 300 + int(chance() % 30), int(chance())});
    }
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
        const uint16_t scene = RoomClient::Get().room->scene, view = uint16_t(AnyNumber());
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
        auto call = CallTable().begin();
        std::advance(call, chance() % size_t(std::distance(CallTable().begin(), CallTable().end())));
        if (call->first.ends_with("TakeDamage")) return;  // anybody may shoot
        std::vector<Value> arguments;
        for (const char kind : call->second.kinds) arguments.push_back(Any(kind));
        party.Say(2, ToService::Call{scene, view, uint8_t(chance() % 5), call->first, arguments});
    }
    // What the hostile player has, he may use or throw away as he likes.
    static std::string OthersThings() {
        std::string state = ToText(Rooms::MaxPlayers()) + (Rooms::IsOpen() ? " open " : " closed ") +
                            ToText(ControllerNetworkGame::_pInstance()->_pCurrentGameState());
        for (const Ref<UserData>& user : ControllerNetworkUsers::_pInstance()->_pFullUserList()) {
            const Ref<ActorLogicProject> ship = user->_pActorAssigned();
            if (user->_pUserId() == 2) continue;
            state += "; " + ToText(user->_pUserId()) + " " + user->GetLoadoutInternalId(eLoadOutObject::SHIP);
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
        if (i % 20 == 0) Game::Step(0.02f);
    }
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
    const ToService::Call death{RoomClient::Get().room->scene,
                                uint16_t(ship->Object().Get<NetView>()->Id()),
                                uint8_t(CallTarget::OTHERS),
                                "MessageReceive_LocalInstance_OnDeath",
                                {other->_pAssignedActorId()}};
    const auto sink = [&] {
        for (int i = 0; i < 50; ++i) {  // while it sinks, and when it has sunk
            party.Say(2, death);
            Game::RunFor(0.1f);
        }
    };
    sink();
    EXPECT_EQ(other->_pNumKills(), 1);
    ActorDataBoat& state = *ship->Object().Get<ActorDataBoat>();
    state._pFlagsBase(int(eFlagsActorBase::IN_USE) | int(eFlagsActorBase::IS_ALIVE));
    state._pFlagsBoat(0);
    Game::RunFor(0.1f);
    sink();
    EXPECT_EQ(other->_pNumKills(), 2);
}

}  // namespace
