// One player of the tests with several processes. It is told what to do in lines of text, and answers "state" with all
// that players must agree on:
//
//     room_player ASSETS PORT NAME
#include <iostream>

#include "../Orders.h"
#include "runtime/core/Application.h"
#include "runtime/core/Game.h"
#include "runtime/core/Random.h"
#include "runtime/core/SceneObject.h"
#include "runtime/rooms/RoomLink.h"
#include "runtime/rooms/RoomSettings.h"
#include "runtime/rooms/Rooms.h"

namespace {

// Sent by name with Call, so it must match the Referee's method letter for letter, and the method
// must be listed in DESCRIBE.
const std::string EndMatch = "MessageReceive_GameManagerHost_EndMatch";
constexpr int FirstFlag = 60, Flags = 4;

// Tells what has happened to the room, and gives a flag to whoever asks its owner.
class Referee : public RoomComponent, public OwnershipListener {
    DESCRIBED(Referee)
public:
    void OnCreation() override { Rooms::AddOwnershipListener(*this); }
    // Each step waits for the answer to the last: "connect" leads here, then come the lobby, the
    // search for a room and, if there is none, a new one. Whoever is host once inside loads the
    // scene.
    void OnServiceConnected() override { Rooms::JoinLobby("Ranked"); }
    void OnLobbyJoined() override { Rooms::FindRoom("C0 = 0", 16, "Ranked"); }
    void OnRandomJoinFailed(int, const std::string&) override {
        // C0 is both set and shown to the lobby, so the search of the next player for "C0 = 0"
        // finds this room.
        Rooms::CreateRoom("", {.properties = {{"C0", 0}}, .lobbyKeys = {"C0"}}, "Ranked");
    }
    void OnRoomJoined() override {
        if (Rooms::IsHost()) Rooms::LoadRoomScene("Arena");
    }
    void OnOwnershipRequest(NetView& view, const NetPlayerPtr& player) override {
        // Only the present owner gives the view away; with anybody else the request passes without
        // effect.
        if (view.IsMine()) view.GiveTo(player);
    }
    void OnOwnershipTransfered(NetView&, const NetPlayerPtr&) override {}
    void OnOwnershipTransferFailed(NetView&, const NetPlayerPtr&) override {}

    // Order counts: every player must have had the same calls.
    void MessageReceive_GameManagerHost_EndMatch(int number) { _told = _told * 31 + uint32_t(number); }

    void EachFrame() override {
        if (isPlaying && Rooms::IsInRoom()) PlayAtRandom();
    }
    bool isPlaying = false;

    // The test compares these lines between processes, so whatever may come in a different order
    // is sorted first. Outside a room there is just the state of the connection.
    std::string State() const {
        if (!Rooms::IsInRoom()) return ToText(Rooms::State());
        std::string state = "players";
        for (const auto& player : Rooms::Players())
            state += " " + ToText(player->Number()) + (player->IsHost() ? "*" : "") + Written(player->Properties());
        state += "; room" + Written(Rooms::Properties()) + "; views";
        // Sorted by view number, as players may have come to know the views in different orders.
        std::map<int, int> owners;
        for (const NetView* view : NetViews::All()) owners[view->Id()] = view->OwnerNumber();
        for (const auto& [view, owner] : owners) state += " " + ToText(view) + ":" + ToText(owner);
        return state + "; told " + ToText(_told);
    }

private:
    // One draw a frame. Everybody acts on 1 and 2; 0, 3, 4 and 5 to 7 are for the host, and with
    // any other draw nothing happens.
    void PlayAtRandom() {
        const int choice = Random::Int(0, 12);
        if (Rooms::IsHost() && choice == 0)
            Rooms::SetProperties({{"P" + ToText(Random::Int(0, 5)), Random::Int(0, 1000)}});
        else if (choice == 1) Rooms::SetPlayerProperties({{"SHIP", Random::Int(0, 1000)}});
        else if (choice == 2) {
            if (NetView* flag = NetViews::Find(FirstFlag + Random::Int(0, Flags))) flag->AskOwnership();
        } else if (Rooms::IsHost() && choice == 3) {
            Rooms::CreateRoomObject("Barrel", {}, {});
        } else if (Rooms::IsHost() && choice == 4) {
            // Removes the first room object and returns at once, since the loop must not go on
            // over a collection that has just changed. Views with lower numbers are left alone.
            for (NetView* view : NetViews::All())
                if (view->Id() >= FirstRoomObject) return Rooms::DestroyRoomObject(view->Object());
        } else if (Rooms::IsHost() && choice < 8) {
            // Goes through the server and is kept for latecomers, so that every player counts the
            // same calls in the same order; otherwise the told numbers would differ.
            Object().Get<NetView>()->Call(EndMatch, CallTarget::ALL_BUFFERED_VIA_SERVER, true, Random::Int(0, 1000));
        }
    }

    // By key: players who were there got them in another order than who came later.
    static std::string Written(const RoomTable& table) {
        std::map<std::string, std::string> sorted;
        for (const auto& [key, value] : table) sorted[key] = value.Text();
        std::string text;
        for (const auto& [key, value] : sorted) text += "," + key + "=" + value;
        return text;
    }

    // Depends on the order: from 7, the calls 1 and 2 give 218 and then 6760, while 2 and 1 give
    // 219 and then 6790. Being unsigned, it may wrap around.
    uint32_t _told = 7;
};
DESCRIBE(Referee, RoomComponent, MessageReceive_GameManagerHost_EndMatch)

void Obey(const std::string& order, Referee& referee) {
    // An order that is not known is ignored. The answer to "state" ends with endl, which flushes
    // it, so whoever waits for the line gets it at once.
    if (order == "connect") Rooms::Connect();
    else if (order == "play") referee.isPlaying = true;
    else if (order == "rest") referee.isPlaying = false;
    else if (order == "state") std::cout << "state " << referee.State() << std::endl;
    else if (order == "quit") Application::Quit();
}

}  // namespace

int main(int, char** arguments) {
    Resources::SetFolder(arguments[1]);
    auto& settings = *Resources::Load<RoomSettings>("RoomSettings");
    // Set before the game starts and before any order can ask for a connection.
    settings._port = std::stoi(arguments[2]);
    Game::Start();
    Rooms::SetNickName(arguments[3]);
    // Seeded by name, so players act differently from each other but alike in each run.
    Random::Seed(std::hash<std::string>()(arguments[3]));

    SceneObject& object = SceneObject::Create("referee");
    // The host loads "Arena" after joining, and the referee has to outlive that change of scene.
    object.KeepAcrossScenes();
    // Every process gives this view the number 1, so that a call made on one player's referee
    // finds the referee of the others.
    TypeOf<NetView>().FindMember("_id")->Set(PlaceOf(object.Add<NetView>()), 1);
    Referee& referee = object.Add<Referee>();

    Orders orders;
    while (Game::Step() && orders.Obey([&](const std::string& order) { Obey(order, referee); }))
        // Without a line the clock is the test's own; orders come in real time.
        if (!Rooms::IsConnected()) usleep(10000);
    Game::Stop();
}
