// The game's side: notices, calls, owners, scenes and offline play, with other players written by hand.
#include "PartyLink.h"
#include "TestAssets.h"
#include "runtime/core/Game.h"
#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/rooms/Rooms.h"

using namespace ToService;
using namespace FromService;

namespace {

// Shared by the watchers and cargo of a test, in the order in which their hooks run. It outlives
// the fixture, which therefore has to empty it.
std::vector<std::string> notes;
void Note(const std::string& text) { notes.push_back(text); }

// Notes everything, and carries out a few of the game's calls.
class Watcher : public RoomComponent, public OwnershipListener, public ViewSubscriber {
    DESCRIBED(Watcher)
public:
    void OnActivation() override {}
    void BeforeFirstFrame() override { wasPrepared = true; }

    void OnServiceConnected() override { Note("connected"); }
    void OnServiceDisconnected(RoomCause cause) override { Note("disconnected " + ToText(cause)); }
    void OnLobbyJoined() override { Note("lobby joined"); }
    void OnLobbyLeft() override { Note("lobby left"); }
    void OnRoomJoined() override { Note("room joined"); }
    void OnRoomLeft() override { Note("room left"); }
    void OnRandomJoinFailed(int code, const std::string&) override { Note("find failed " + ToText(code)); }
    void OnJoinByNameFailed(int code, const std::string&) override { Note("join failed " + ToText(code)); }
    void OnUserEntered(const NetPlayerPtr& player) override { Note("entered " + player->NickName()); }
    // Host and control are read inside the hook, so the note shows whether both had already passed
    // on when the notice came. View 7 must exist, as it is used without a check.
    void OnUserLeft(const NetPlayerPtr& player) override {
        const NetView* crate = NetViews::Find(7);
        Note("left " + player->NickName() + (Rooms::IsHost() ? ", host" : "") +
             (crate->IsMine() ? ", crate mine" : ""));
    }
    void OnPlayerPropertiesChanged(const NetPlayerPtr& player, const RoomTable& changed) override {
        Note("player " + ToText(player->Number()) + Written(changed));
    }
    void OnRoomPropertiesChanged(const RoomTable& changed) override { Note("room" + Written(changed)); }
    void OnHostSwitched(const NetPlayerPtr& player) override { Note("host " + ToText(player->Number())); }

    void OnOwnerChanged(NetView& view, const NetPlayerPtr& owner, const NetPlayerPtr&) override {
        Note("owner of " + ToText(view.Id()) + " is " + ToText(owner->Number()));
    }
    void OnControllerChanged(NetView& view, const NetPlayerPtr& player) override {
        Note("controller of " + ToText(view.Id()) + " is " + ToText(player->Number()));
    }
    void OnOwnershipRequest(NetView& view, const NetPlayerPtr& player) override {
        Note("request for " + ToText(view.Id()) + " by " + ToText(player->Number()));
        // Giving takes effect at once, so a second request handled later finds the view no longer
        // its own and gives nothing.
        if (view.IsMine()) view.GiveTo(player);
    }
    void OnOwnershipTransfered(NetView& view, const NetPlayerPtr& previous) override {
        Note("transfer of " + ToText(view.Id()) + " from " + ToText(previous->Number()));
    }
    void OnOwnershipTransferFailed(NetView& view, const NetPlayerPtr&) override {
        Note("transfer of " + ToText(view.Id()) + " failed");
    }

    void MessageReceive_GameManagerAny_ResetChest(int id) {
        // The last word tells whether the first-frame hook had run before the call arrived. The
        // caller is -1 outside a room.
        Note("chest " + ToText(id) + " by " + ToText(Rooms::Caller()) + (wasPrepared ? " prepared" : ""));
    }
    void MessageReceive_GameManagerHost_EndMatch(int id) {
        Note("end " + ToText(id));
        // Lets a test act from within a call that is being delivered, for instance to change
        // rooms.
        if (onEnd) onEnd();
    }
    // Described like the other two, but a message from the network must not be able to run it.
    void OnBtnQuit() { Note("quit"); }

    bool wasPrepared = false;
    std::function<void()> onEnd;

private:
    static std::string Written(const RoomTable& table) {
        std::string text;
        for (const auto& [key, value] : table) text += " " + key + "=" + value.Text();
        return text;
    }
};
DESCRIBE(Watcher, RoomComponent, MessageReceive_GameManagerAny_ResetChest, MessageReceive_GameManagerHost_EndMatch,
         OnBtnQuit)

// Notes what a room object knows in its first hook.
class Cargo : public Component {
    DESCRIBED(Cargo)
public:
    // Uses the view without a check, so the view must be there, with its number, owner and
    // position, before the first hook runs. The templates list Cargo ahead of NetView, which makes
    // the order matter.
    void OnCreation() override {
        const NetView& view = *Object().Get<NetView>();
        Note("made " + ToText(view.Id()) + " of " + ToText(view.OwnerNumber()) + " at " +
             ToText(transform().Position().x));
    }
};
DESCRIBE(Cargo, Component)

const std::string Chest = "MessageReceive_GameManagerAny_ResetChest",
                  EndMatch = "MessageReceive_GameManagerHost_EndMatch";

class RoomsTest : public testing::Test {
protected:
    RoomsTest() {
        assets.Write(
            "templates/Barrel.json",
            R"({ "name": "Barrel", "components": [ { "Cargo": {} }, { "NetView": {} }, { "Watcher": {} } ] })");
        // Has the same view number as the fixture's own hub, to try a template whose number is
        // already taken.
        assets.Write("templates/Hub.json", R"({ "components": [ { "Cargo": {} }, { "NetView": { "_id": 7 } } ] })");
        assets.WriteScene("Port", R"({ "objects": [] })");
        // Race and Arena share this content, so view 60 exists in both. A message meant for one
        // scene could therefore land in the other if only the view number were compared.
        const std::string arena =
            R"({ "objects": [ { "name": "Crate", "components": [ { "NetView": { "_id": 60 } }, { "Watcher": {} } ] } ] })";
        assets.WriteScene("Race", arena);
        assets.WriteScene("Arena", arena);
        // The delay is read when a link is made, so a test has to set it before it connects.
        Rooms::SetLinkMaker([this] { return std::make_unique<PartyLink>(party, delay); });
        // Gathers everything above plain information. Nothing empties it during a test, so a check
        // covers all that was logged up to then.
        Log::OnMessage.Add([this](const std::string& text, const std::string&, Log::Kind kind) {
            if (kind != Log::Kind::INFORMATION) problems += text + "\n";
        });
        Game::Start();
        hub = &Add(7);
        // Scene changes would otherwise destroy view 7, which the tests call before and after
        // them.
        hub->Object().KeepAcrossScenes();
    }
    ~RoomsTest() override {
        // Stopping comes first, so that notes made by closing hooks are cleared too and do not
        // show up in the next test.
        Game::Stop();
        notes.clear();
    }

    // An object that can be called and hears everything.
    static NetView& Add(int id) {
        auto& object = SceneObject::Create("hub");
        // Kept inactive until the number is written and the watcher is added, so that no hook sees
        // a half-built object.
        object.SetActive(false);
        NetView& view = object.Add<NetView>();
        TypeOf<NetView>().FindMember("_id")->Set(PlaceOf(view), id);
        object.Add<Watcher>();
        object.SetActive(true);
        return view;
    }
    // Takes the notes away as it returns them, so each expectation sees just what happened since
    // the last one. A test also calls it alone to drop what it does not care about.
    static std::vector<std::string> Notes() { return std::exchange(notes, {}); }
    static std::vector<std::string> NotesAfterStep() {
        Game::Step();
        return Notes();
    }

    void Connect() {
        Rooms::SetNickName("me");
        Rooms::Connect();
        // Longer delays need more time for the answer: with a delay of 10 this runs about 0.43
        // seconds.
        Game::RunFor(0.1f + float(delay) / 30);
    }
    // The game makes the room, the others join it: numbers are 1, 2, 3 ...
    void Host(int others = 0) {
        Connect();
        Rooms::CreateRoom("Cove");
        Game::RunFor(0.1f + float(delay) / 30);
        // They join one by one after the room exists, so a player's line and number are the same,
        // starting at 2.
        for (int line = 2; line < 2 + others; ++line) party.Join(line);
        Game::RunFor(0.1f + float(delay) / 30);
        Notes();
    }
    // Somebody else makes it; the game's number is 2.
    void JoinOther() {
        party.Join(11);
        Connect();
        Rooms::JoinRoom("Cove");
        Game::RunFor(0.1f);
        Notes();
        party.Types(11);
    }
    // The numbers are narrowed to the 16 bits they have on the wire. Scene 0 serves for the
    // fixture's own views; a test passes another number to tie the call to one loaded scene.
    Call MakeCall(const std::string& name, int argument, int view, int scene = 0) {
        return {uint16_t(scene), uint16_t(view), uint8_t(CallTarget::ALL_BUFFERED_VIA_SERVER), name, {argument}};
    }

    using Lines = std::vector<std::string>;
    TestAssets assets;
    RoomParty party;
    int delay = 0;
    std::string problems;
    NetView* hub = nullptr;
};

TEST_F(RoomsTest, TheWayIntoARoom) {
    EXPECT_EQ(Rooms::State(), RoomsState::Created);
    Rooms::Connect();
    EXPECT_TRUE(Rooms::IsConnected());
    EXPECT_FALSE(Rooms::IsReady());
    // The link has been asked for but the service has not answered yet, so requests are refused.
    EXPECT_FALSE(Rooms::JoinLobby("Ranked"));
    Game::RunFor(0.1f);
    EXPECT_EQ(Notes(), Lines{"connected"});
    EXPECT_TRUE(Rooms::JoinLobby("Ranked"));
    EXPECT_FALSE(Rooms::FindRoom("", 16, "Ranked")) << "one request at a time";
    EXPECT_EQ(NotesAfterStep(), Lines{"lobby joined"});
    Rooms::FindRoom("C1 = 'Royale'", 16, "Ranked");
    EXPECT_EQ(NotesAfterStep(), Lines{"find failed 1"});
    // A search that fails leaves the game in its lobby, free to ask again.
    EXPECT_EQ(Rooms::State(), RoomsState::InLobby);

    RoomOptions options{.properties = {{"C1", "Royale"}}, .lobbyKeys = {"C1"}};
    Rooms::CreateRoom("", options, "Ranked");
    // Changed after the request was made, and it must have no effect: the room below still says
    // "Royale".
    options.properties.Set("C1", "Race");
    EXPECT_EQ(Notes(), Lines());
    EXPECT_EQ(NotesAfterStep(), (Lines{"lobby left", "room joined"}));
    EXPECT_TRUE(Rooms::IsHost());
    EXPECT_EQ(*Rooms::Properties().Find("C1"), Value("Royale"));
    party.Meet(2);
    party.Say(2, Find{"Ranked", 16, "C1 = 'Royale'"});
    EXPECT_EQ(NotesAfterStep(), Lines{"entered player 2"});
    EXPECT_EQ(Rooms::PlayerCount(), 2);
    Rooms::Disconnect();
    // State and player count change inside the call, while the notices wait for the next step.
    EXPECT_EQ(Rooms::State(), RoomsState::Disconnected);
    EXPECT_EQ(Rooms::PlayerCount(), 0);
    EXPECT_EQ(Notes(), Lines());
    EXPECT_EQ(NotesAfterStep(), (Lines{"room left", "disconnected Asked"}));
    // The others are told as well, not just the game itself.
    EXPECT_TRUE(party.Next<PlayerLeft>(2));
}

TEST_F(RoomsTest, ACancelledConnectionLeadsNowhere) {
    Rooms::Connect();
    EXPECT_TRUE(Rooms::IsConnected());
    Rooms::Disconnect();
    Game::RunFor(0.2f);
    // The connection was given up before the service answered, so "connected" must never follow.
    EXPECT_EQ(Notes(), Lines{"disconnected Asked"});
    EXPECT_FALSE(Rooms::IsConnected());
}

TEST_F(RoomsTest, ANewSessionIsNotEndedByTheOldOne) {
    Rooms::SetOffline(true);
    Rooms::CreateRoom();
    Game::Step();
    Notes();
    Rooms::SetOffline(false);
    // Going online ends the offline room at once, but its notice is still waiting. It comes first
    // in the list below.
    EXPECT_EQ(Rooms::State(), RoomsState::Disconnected);
    Rooms::Connect();
    // Dropped and started again within one frame. The end of the first attempt must neither close
    // the second nor be told as a disconnection.
    Rooms::Disconnect();
    Rooms::Connect();
    Game::RunFor(0.1f);
    EXPECT_EQ(Notes(), (Lines{"room left", "connected"}));
}

TEST_F(RoomsTest, OfflineTheRoomIsThereAtOnce) {
    Rooms::SetOffline(true);
    EXPECT_TRUE(Rooms::IsReady());
    // Offline play is ready without connecting, but it has no lobbies.
    EXPECT_FALSE(Rooms::JoinLobby());
    ASSERT_TRUE(Rooms::CreateRoom("Own"));
    EXPECT_TRUE(Rooms::IsHost());
    Rooms::SetVisible(false);
    EXPECT_FALSE(Rooms::IsVisible());
    EXPECT_EQ(Notes(), Lines());
    EXPECT_EQ(NotesAfterStep(), Lines{"room joined"});
    // Even offline, a call through the server waits for the next step, so game code sees the same
    // order as online.
    hub->Call(EndMatch, CallTarget::ALL_VIA_SERVER, true, 3);
    EXPECT_EQ(Notes(), Lines()) << "never inside the send";
    EXPECT_EQ(NotesAfterStep(), Lines{"end 3"});
    Rooms::SetOffline(false);
    EXPECT_EQ(NotesAfterStep(), Lines{"room left"});
}

TEST_F(RoomsTest, AHandlerCanMoveToAnotherRoom) {
    Rooms::SetOffline(true);
    Rooms::CreateRoom("One");
    Game::Step();
    Notes();
    hub->Object().Get<Watcher>()->onEnd = [] {
        Rooms::LeaveRoom();
        Rooms::CreateRoom("Two");
    };
    // Both calls are queued before either runs. The first one's handler leaves the room, so the
    // second must be dropped although a new room exists by then.
    hub->Call(EndMatch, CallTarget::ALL_VIA_SERVER, true, 1);
    hub->Call(EndMatch, CallTarget::ALL_VIA_SERVER, true, 2);
    Game::RunFor(0.1f);
    EXPECT_EQ(Notes(), (Lines{"end 1", "room left", "room joined"})) << "the rest was for the old room";
    EXPECT_EQ(Rooms::RoomName(), "Two");
}

TEST_F(RoomsTest, OwnWritesAreNeverTakenBackByOldAnswers) {
    // Set before connecting, because the link takes the delay when it is made. Answers now arrive
    // many frames after the writes.
    delay = 10;
    Host(1);
    Lines read;
    for (int frame = 0; frame < 30; ++frame) {
        if (frame < 5) Rooms::SetMaxPlayers(Rooms::MaxPlayers() - 1);
        if (frame < 5) Rooms::SetProperties({{"step", frame}});
        // This player is not the host, so its 99 must appear neither in the values read nor in the
        // notices.
        if (frame == 2) party.Say(2, SetRoom{.changed = {{"step", 99}}});
        Game::Step();
        const std::string now = ToText(Rooms::MaxPlayers()) + " " + Rooms::Properties().Find("step")->Text();
        // Only changes are kept. An old answer that took a value back, from "11 4" to "15 0" for
        // instance, would show as an extra entry.
        if (read.empty() || read.back() != now) read.push_back(now);
    }
    EXPECT_EQ(read, (Lines{"15 0", "14 1", "13 2", "12 3", "11 4"}));
    // Answers to steps 0 to 3 were overtaken by newer writes of the game's own, so only the last
    // one is told.
    EXPECT_EQ(Notes(), Lines{"room step=4"});
    party.Say(2, SetRoom{.changed = {{"step", 99}}});
    Game::RunFor(0.5f);
    EXPECT_EQ(Notes(), Lines()) << "only the host writes";
}

TEST_F(RoomsTest, AChangeOfMindAboutTheTeamIsToldOnce) {
    Host(1);
    Rooms::LocalPlayer()->SetTeam(1);
    Rooms::LocalPlayer()->SetTeam(2);
    // Another player's team cannot be set from here: nothing is sent or told, and player 2 still
    // has no team below.
    Rooms::FindPlayer(2)->SetTeam(5);
    Game::RunFor(0.2f);
    EXPECT_EQ(Notes(), Lines{"player 1 _pt=2"});
    EXPECT_EQ(Rooms::LocalPlayer()->Team(), 2);
    EXPECT_EQ(Rooms::FindPlayer(2)->Team(), std::nullopt);
    party.Say(2, Me{"two", {{"_pt", uint8_t(1)}}});
    // The new nickname comes in the same message and gets no notice of its own.
    EXPECT_EQ(NotesAfterStep(), Lines{"player 2 _pt=1"});
    EXPECT_EQ(Rooms::FindPlayer(2)->NickName(), "two");
}

TEST_F(RoomsTest, TargetsOfCalls) {
    // "inside" is what the own copy notes before the send returns, "later" what it notes in the
    // next step. The game is the host here, so a call to the host runs inside the send and goes to
    // no one else.
    const struct {
        CallTarget target;
        const char *inside, *later;  // own copies
        bool reachesOthers;
    } cases[] = {{CallTarget::ALL, "chest 1 by 1 prepared", "", true},
                 {CallTarget::OTHERS, "", "", true},
                 {CallTarget::HOST, "chest 1 by 1 prepared", "", false},
                 {CallTarget::ALL_VIA_SERVER, "", "chest 1 by 1 prepared", true},
                 {CallTarget::ALL_BUFFERED_VIA_SERVER, "", "chest 1 by 1 prepared", true}};
    Host(1);
    const auto written = [](const char* line) { return *line ? Lines{line} : Lines(); };
    for (const auto& [target, inside, later, reachesOthers] : cases) {
        hub->Call(Chest, target, true, 1);
        EXPECT_EQ(Notes(), written(inside)) << int(target);
        EXPECT_EQ(NotesAfterStep(), written(later)) << int(target);
        // Taking the message out of the inbox keeps it from being counted for the next target.
        EXPECT_EQ(party.Next<Called>(2).has_value(), reachesOthers) << int(target);
    }
    Rooms::Disconnect();
    Game::Step();
    Notes();
    // Five calls and one note: a call to the others, to the host or through the server has nowhere
    // to go without a room.
    for (const auto& entry : cases) hub->Call(Chest, entry.target, true, 1);
    Game::Step();
    EXPECT_EQ(Notes(), Lines{"chest 1 by -1 prepared"}) << "only the own copy of a call to all runs outside a room";
    EXPECT_EQ(problems, "");
}

TEST_F(RoomsTest, WhatACallReaches) {
    JoinOther();
    NetView& sleeping = Add(8);
    // This object was active once and the next one never was. Calls reach both, but a notice such
    // as a changed property reaches only the hub, hence one "player 1" line from three watchers.
    sleeping.Object().SetActive(false);
    SceneObject& never = SceneObject::Create("never");
    never.SetActive(false);
    TypeOf<NetView>().FindMember("_id")->Set(PlaceOf(never.Add<NetView>()), 9);
    never.Add<Watcher>();
    party.Say(11, MakeCall(EndMatch, 8, 8));
    party.Say(11, MakeCall(EndMatch, 9, 9));
    party.Say(11, Me{"one", {{"SHIP", "Sloop"}}});
    EXPECT_EQ(NotesAfterStep(), (Lines{"end 8", "end 9", "player 1 SHIP=Sloop"})) << "notices reach only the running";
    // The game is number 2 here. A host's call from anyone else is stopped before even the own
    // copy runs.
    hub->Call(EndMatch, CallTarget::ALL, true, 1);
    EXPECT_EQ(Notes(), Lines()) << "only the host may send it";
    // Put straight into the game's inbox, past the service, so that the receiving side alone has
    // to refuse a method that is not meant to be called from outside.
    party.inboxes[PartyLink::OwnLine].push_back(Pack(Called{0, 7, 1, "OnBtnQuit", {}}));
    // Once cleaned up, the view can no longer be found by its number, though its object may still
    // exist.
    sleeping.CleanUp();
    party.Say(11, MakeCall(EndMatch, 8, 8));
    EXPECT_EQ(NotesAfterStep(), Lines());
}

TEST_F(RoomsTest, UnreliableCallsToWhatIsNotThereAreDroppedQuietly) {
    JoinOther();
    const auto scene = uint16_t(1);
    // Unreliable has to come first: the collected problems are never emptied, so a reliable call's
    // complaint would spoil the other check.
    for (const bool isReliable : {false, true}) {
        const auto packet = Pack(Called{scene, 320, 1, Chest, {1}});
        party.inboxes[PartyLink::OwnLine].push_back(packet);
        if (!isReliable) party.isUnreliable.insert(packet);
        Game::Step();
        EXPECT_EQ(problems.empty(), !isReliable);
    }
}

TEST_F(RoomsTest, TheHostLeaves) {
    JoinOther();
    // Only subscribers hear of a view's owner and controller, so without this the list below would
    // lack its middle line.
    hub->Subscribe(*hub->Object().Get<Watcher>());
    EXPECT_FALSE(hub->IsMine());
    party.Join(12);
    Game::Step();
    Notes();
    party.service.Closed(11);
    // Host and control have passed to the game before the first notice goes out. Nobody owns the
    // view, so only its controller changes: number 2 takes over rather than number 3, who came
    // later.
    EXPECT_EQ(NotesAfterStep(), (Lines{"left player 11, host, crate mine", "controller of 7 is 2", "host 2"}));
    Rooms::Disconnect();
    EXPECT_TRUE(hub->IsMine()) << "a view keeps its answer";
    EXPECT_EQ(hub->OwnerNumber(), -1);
}

TEST_F(RoomsTest, OfTwoWhoAskOneGetsTheFlag) {
    Host(2);
    Watcher& watcher = *hub->Object().Get<Watcher>();
    // The two registrations serve different hooks: requests and transfers come through Rooms,
    // changes of owner and controller through the view.
    Rooms::AddOwnershipListener(watcher);
    hub->Subscribe(watcher);
    party.Say(2, AskOwner{.view = 7});
    party.Say(3, AskOwner{.view = 7});
    Game::RunFor(0.1f);
    // The first request gives the view to player 2 at once. When the second is heard the game no
    // longer has it, so there are two requests but one transfer.
    EXPECT_EQ(Notes(), (Lines{"request for 7 by 2", "request for 7 by 3", "transfer of 7 from 1", "owner of 7 is 2",
                              "controller of 7 is 2"}));
    for (const int line : {2, 3}) {
        EXPECT_EQ(party.Next<OwnerGiven>(line)->owner, 2);
        // Each player gets exactly one result, also the one whose request failed.
        EXPECT_FALSE(party.Next<OwnerGiven>(line));
    }
    hub->GiveTo(Rooms::LocalPlayer());
    EXPECT_TRUE(hub->IsMine()) << "in force at once";
    Game::Step();
    Notes();
    // Asking for a view one already owns still goes the whole way and ends in a transfer from 1 to
    // 1.
    hub->AskOwnership();
    Game::RunFor(0.1f);
    EXPECT_EQ(Notes(),
              (Lines{"request for 7 by 1", "transfer of 7 from 1", "owner of 7 is 1", "controller of 7 is 1"}));
    // Held here because the player can no longer be looked up once it has gone.
    const NetPlayerPtr gone = Rooms::FindPlayer(3);
    party.service.Closed(3);
    // The game has not heard yet that player 3 left, so it hands over control at once. The service
    // then refuses, and control comes back with a failure notice.
    hub->GiveTo(gone);
    EXPECT_FALSE(hub->IsMine());
    Game::RunFor(0.1f);
    EXPECT_TRUE(hub->IsMine());
    EXPECT_EQ(Notes().back(), "transfer of 7 failed");
}

TEST_F(RoomsTest, MessagesWaitForTheScene) {
    JoinOther();
    party.Say(11, ToService::Scene{"Arena"});
    // Arrives together with the scene change and has to wait for it, or the new scene's watchers
    // would miss the notice.
    party.Say(11, SetRoom{.changed = {{"after", 1}}});
    Game::Step();  // learns of it
    EXPECT_EQ(Rooms::RoomScene(), "Arena");
    NetView* const old = NetViews::Find(60);
    EXPECT_EQ(old, nullptr);
    // A room starts with scene 1, so Arena is number 2. View 60 does not exist yet, and the calls
    // must be kept until it does.
    party.Say(11, MakeCall(EndMatch, 5, 60, 2));
    party.Say(11, MakeCall(Chest, 6, 60, 2));
    Game::Step();  // the scene comes into being
    EXPECT_EQ(Notes(), Lines());
    // The property is noted twice, by the hub and by the crate's watcher. "prepared" shows that
    // the crate's first-frame hook ran before the waiting calls did.
    EXPECT_EQ(NotesAfterStep(), (Lines{"room after=1", "room after=1", "end 5", "chest 6 by 1 prepared"}))
        << "first hooks have run";
}

TEST_F(RoomsTest, NothingOfTheOldSceneReachesTheNewOne) {
    Host(1);
    Rooms::LoadRoomScene("Race");
    Game::RunFor(0.1f);
    // The number the room gave to Race, used below to send a call that is out of date.
    const auto race = party.Next<SceneChanged>(2)->scene;
    ASSERT_NE(Rooms::CreateRoomObject("Barrel", {}, {}), nullptr);
    // This call belongs to view 60 of Race and is forgotten with that scene. The next one belongs
    // to the hub, which stays, so later players still get it.
    NetViews::Find(60)->Call(EndMatch, CallTarget::ALL_BUFFERED_VIA_SERVER, true, 1);
    hub->Call(EndMatch, CallTarget::ALL_BUFFERED_VIA_SERVER, true, 2);
    Game::RunFor(0.1f);
    Rooms::LoadRoomScene("Arena");
    // Asking again for the scene already on its way counts for nothing: the newcomer below is told
    // race + 1, not race + 2.
    Rooms::LoadRoomScene("Arena");
    party.Types(2);
    // The old crate is still there because the change has not been carried out, but its call must
    // not go out. The first one player 2 receives is the hub's.
    NetViews::Find(60)->Call(Chest, CallTarget::OTHERS, true, 3);  // of the old scene
    hub->Call(Chest, CallTarget::OTHERS, true, 4);
    EXPECT_EQ(party.Next<Called>(2)->arguments[0], Value(4));
    Notes();
    // Arena has a view 60 too, so only the scene number keeps this late call away from it.
    party.Say(2, MakeCall(Chest, 5, 60, race));
    Game::RunFor(0.1f);
    EXPECT_EQ(Notes(), Lines());
    party.Join(3);
    EXPECT_EQ(party.Next<Entered>(3)->scene, race + 1);
    EXPECT_EQ(party.Next<Called>(3)->arguments[0], Value(2));
    EXPECT_FALSE(party.Next<Called>(3));
    // The room is left before the scene it asked for arrives. The game must still end up with a
    // crate in place and nothing logged.
    Rooms::LoadRoomScene("Race");
    Rooms::LeaveRoom();
    Game::RunFor(0.1f);
    EXPECT_EQ(NetViews::Find(60)->Object().Name, "Crate");
    EXPECT_EQ(problems, "");
}

TEST_F(RoomsTest, RoomObjectsKnowThemselvesInTheirFirstHook) {
    party.Join(11);
    party.Say(11, ToService::Scene{"Arena"});
    // Sent under scene 1 after the room moved on to scene 2, so it is ignored. The same view under
    // scene 2 is then made just once.
    party.Say(11, Make{1, 300, "Barrel", {{5, 0, 0}, {}}});
    party.Say(11, Make{2, 300, "Barrel", {{5, 0, 0}, {}}});
    party.Say(11, Make{2, 301, "Barrel", {{6, 0, 0}, {}}});
    party.Say(11, Make{2, 310, "Hub", {{6, 0, 0}, {}}});  // there is only one
    // A path that leads out of the templates is refused: no "made" line appears for 302.
    party.Say(11, Make{2, 302, "../Secret", {{6, 0, 0}, {}}});
    Connect();
    Rooms::JoinRoom("Cove");
    Game::RunFor(0.1f);
    EXPECT_EQ(Notes(), (Lines{"connected", "room joined", "made 300 of 1 at 5", "made 301 of 1 at 6"}));
    // Only the host can make room objects, and the game is not the host yet.
    EXPECT_EQ(Rooms::CreateRoomObject("Barrel", {}, {}), nullptr);
    party.Say(11, Unmake{2, 301});
    party.service.Closed(11);
    Game::RunFor(0.1f);
    Notes();
    SceneObject* made = Rooms::CreateRoomObject("Barrel", {7, 0, 0}, {});
    // The note is there before the call returns, so the first hook runs inside it. 301 was unmade
    // but is not given out again.
    EXPECT_EQ(Notes(), Lines{"made 303 of 2 at 7"});
    party.Join(12);
    // Objects made by an earlier host are still passed on to newcomers.
    EXPECT_EQ(party.Next<Made>(12)->view, 300);
    Rooms::DestroyRoomObject(*made);
    Game::Step();
    EXPECT_EQ(party.Next<Unmade>(12)->view, 303);
}

TEST_F(RoomsTest, WhoComesLateKnowsWhoseTheObjectsAre) {
    for (const int line : {11, 12}) party.Join(line);
    const uint16_t scene = party.Next<Entered>(11)->scene;
    party.Say(11, Make{.scene = scene, .view = 400, .path = "Barrel"});
    // The owner changes before the game joins, so the room has to remember the gift and not just
    // who made the object.
    party.Say(11, GiveOwner{scene, 400, 2});
    Connect();
    Rooms::JoinRoom("Cove");
    Game::RunFor(0.1f);
    ASSERT_TRUE(NetViews::Find(400));
    EXPECT_EQ(NetViews::Find(400)->OwnerNumber(), 2);
}

TEST_F(RoomsTest, AnUnknownSceneEndsTheConnection) {
    JoinOther();
    party.Say(11, ToService::Scene{"Atlantis"});
    // No asset of that name exists here. The game cannot follow the room, so it leaves and
    // disconnects instead of playing on in another scene.
    EXPECT_EQ(NotesAfterStep(), (Lines{"room left", "disconnected Version"}));
}

TEST_F(RoomsTest, AKickedPlayerIsTold) {
    JoinOther();
    // The number is the player's own in the room, not its line: the game is 2.
    party.Say(11, Kick{2});
    EXPECT_EQ(NotesAfterStep(), (Lines{"room left", "disconnected Kicked"}));
}

}  // namespace
