// The room engine: what each of several clients is told, and in which order.
#include "Messages.h"
#include "RoomParty.h"
#include "Stranger.h"

using namespace ToService;
using namespace FromService;

namespace {

// The server goes by these names to decide who may call, which arguments fit and whether a call is
// kept. The constants are called after who has the right.
const std::string FromHost = "MessageReceive_GameManagerHost_EndMatch";            // i, kept
const std::string FromAnybody = "MessageReceive_GameManagerAny_ResetChest";        // i, not kept
const std::string FromOwner = "MessageReceive_LocalInstance_OnDeath";              // i
const std::string FromOwnerOfFirst = "MessageReceive_PoolHost_ReturnPooledActor";  // ii, kept
// This target alone keeps nothing: the name must be one of those that are kept, too.
constexpr auto Buffered = uint8_t(CallTarget::ALL_BUFFERED_VIA_SERVER);

// The view and the scene come last here, though a Call begins with the scene and the view, so that
// most tests can leave them out.
Call MakeCall(const std::string& name, int argument, int target = int(CallTarget::ALL_VIA_SERVER), int view = 1,
              int scene = 0) {
    return {uint16_t(scene), uint16_t(view), uint8_t(target), name, {argument}};
}

// An unreliable one names the scene.
Call MakeQuickCall(const std::string& name, int argument) {
    return MakeCall(name, argument, int(CallTarget::ALL_VIA_SERVER), 1, 1);
}

TEST(RoomTest, ANewcomerDuringTrafficGetsEveryKeptCallOnceAndInOrder) {
    RoomParty party;
    party.Gather(2);
    for (int i = 0; i < 1000; ++i) {
        party.Say(1, MakeCall(FromHost, i, Buffered));
        // Calls 0 to 600 reach the newcomer from what was kept, and 601 to 999 as they are made.
        // The place where both meet is where one could be lost or come twice.
        if (i == 600) party.Join(3);
    }
    for (int i = 0; i < 1000; ++i) {
        const auto called = party.Next<Called>(3);
        ASSERT_TRUE(called);
        EXPECT_EQ(called->arguments[0], Value(i));
        // A kept call still says who made it.
        EXPECT_EQ(called->sender, 1);
    }
    // Nothing may come twice, not even at the end.
    EXPECT_FALSE(party.Next<Called>(3));
}

// Calls, properties and questions from different players go through one order, which is the same
// on each line. Those who sent something hear it in its place, too, and not sooner.
TEST(RoomTest, EverybodyHearsOfEverythingInOneOrder) {
    RoomParty party;
    party.Gather(3);
    party.Say(1, MakeCall(FromHost, 1, Buffered, 1));
    party.Say(1, SetRoom{.changed = {{"C0", 1}}});
    party.Say(3, MakeCall(FromAnybody, 2, int(CallTarget::ALL_VIA_SERVER), 2));
    party.Say(2, Me{"Two", {{"SHIP", "Sloop"}}});
    party.Say(3, AskOwner{.view = 2});
    const std::vector<int> order{Called::Type, RoomChanged::Type, Called::Type, PlayerChanged::Type, OwnerAsked::Type};
    for (int line = 1; line <= 3; ++line) EXPECT_EQ(party.Types(line), order);
}

TEST(RoomTest, TargetsOfCalls) {
    // ALL and OTHERS have the same receivers here: the server does not send a call for ALL back to
    // the caller. With the two that go via the server, the caller gets it like everybody else.
    const struct {
        CallTarget target;
        std::vector<int> receivers;  // of a call from player 2
    } cases[] = {{CallTarget::ALL, {1, 3}},
                 {CallTarget::OTHERS, {1, 3}},
                 {CallTarget::HOST, {1}},
                 {CallTarget::ALL_VIA_SERVER, {1, 2, 3}},
                 {CallTarget::ALL_BUFFERED_VIA_SERVER, {1, 2, 3}}};
    RoomParty party;
    party.Gather(3);
    for (const auto& [target, receivers] : cases) {
        party.Say(2, MakeCall(FromAnybody, 5, int(target)));
        std::vector<int> got;
        // Takes the call from each line, so that nothing is left over for the next case.
        for (int line = 1; line <= 3; ++line)
            if (party.Next<Called>(line)) got.push_back(line);
        EXPECT_EQ(got, receivers) << int(target);
    }
    // The last case had the target that keeps calls, but this name is not kept.
    party.Join(4);
    EXPECT_FALSE(party.Next<Called>(4)) << "a call that anybody may send is not kept";
}

TEST(RoomTest, RightsToCall) {
    RoomParty party;
    party.Gather(4);
    // Afterwards player 3 owns view 7, player 2 owned it before, player 1 is the host, and player
    // 4 has nothing to do with it.
    party.Say(1, GiveOwner{.view = 7, .player = 2});
    party.Say(2, GiveOwner{.view = 7, .player = 3});
    // The call goes to view 1, but the right depends on the view in the first argument, here 7.
    const auto pool = [](int view) {
        return Call{0, 1, uint8_t(CallTarget::ALL_VIA_SERVER), FromOwnerOfFirst, {view, 0}};
    };
    // Besides owner and host, the one who owned a view before may still call, as its call may have
    // been on the way when the view was given. A tap must carry the caller's own number first:
    // player 4 may send 4, but not 3. Unknown names, arguments of a wrong kind or number and views
    // without an object are refused.
    const struct {
        int player;
        Call call;
        bool isAllowed;
    } cases[] = {
        {1, MakeCall(FromHost, 0), true},
        {2, MakeCall(FromHost, 0), false},
        {3, MakeCall(FromOwner, 0, 3, 7), true},
        {2, MakeCall(FromOwner, 0, 3, 7), true},  // the owner before
        {1, MakeCall(FromOwner, 0, 3, 7), true},  // the host
        {4, MakeCall(FromOwner, 0, 3, 7), false},
        {3, pool(7), true},
        {4, pool(7), false},
        {4, {0, 1, 3, "MessageReceive_GameManagerTapper_SpecterTap", {4, 9}}, true},
        {4, {0, 1, 3, "MessageReceive_GameManagerTapper_SpecterTap", {3, 9}}, false},
        {4, {0, 1, 3, "OnBtnQuit", {}}, false},
        {4, {0, 1, 3, FromAnybody, {"five"}}, false},
        {4, {0, 1, 3, FromAnybody, {}}, false},
        {4, {0, 350, 3, FromAnybody, {1}}, false},  // there is no such object
        {4, {0, 5000, 3, FromAnybody, {1}}, false},
    };
    for (const auto& [player, call, isAllowed] : cases) {
        party.Types(1);
        party.Say(player, call);
        EXPECT_EQ(party.Next<Called>(1).has_value(), isAllowed) << "player " << player << " " << call.name;
    }
    // A call that is not allowed is dropped, but costs nobody the line.
    EXPECT_TRUE(party.closed.empty());
}

TEST(RoomTest, TheHostLeavesAndWhatItSaidStays) {
    RoomParty party;
    party.Gather(3);
    // View 5 belongs to a player who will leave, view 6 to the one who becomes host.
    party.Say(1, GiveOwner{.view = 5, .player = 3});
    party.Say(1, GiveOwner{.view = 6, .player = 2});
    party.Say(1, MakeCall(FromHost, 8, Buffered));
    // The line is gone without a Leave. The others are told who left and who is host now, in one
    // message.
    party.service.Closed(1);
    for (int line = 2; line <= 3; ++line) {
        const auto left = party.Next<PlayerLeft>(line);
        ASSERT_TRUE(left);
        EXPECT_EQ(left->player, 1);
        EXPECT_EQ(left->host, 2);
    }
    party.service.Closed(3);
    party.Join(4);
    const auto entered = party.Next<Entered>(4);
    // The newcomer is player 4, although only player 2 is left in the room.
    EXPECT_EQ(entered->own, 4);
    EXPECT_EQ(entered->host, 2);
    EXPECT_EQ(entered->players.size(), 2u);
    ASSERT_EQ(entered->owners.size(), 1u);  // what player 3 owned is the host's again
    EXPECT_EQ(entered->owners[0].view, 6);
    // The old host's kept call is still told, as this room does not clean up after those who
    // leave.
    EXPECT_EQ(party.Next<Called>(4)->arguments[0], Value(8));
    party.Say(2, MakeCall(FromHost, 9));
    EXPECT_TRUE(party.Next<Called>(4)) << "the new host has the rights";
}

TEST(RoomTest, TwoAskForAViewAndOneGetsIt) {
    RoomParty party;
    party.Gather(3);
    // Player 2 tries to take a view that the host owns. The refusal names the owner who stays, and
    // player 3 hears of it, too.
    party.Say(2, GiveOwner{.view = 6, .player = 2});  // not its own
    EXPECT_EQ(party.Next<OwnerRefused>(3)->owner, 1);
    party.Say(1, GiveOwner{.view = 6, .player = 2});
    // Player 9 does not exist. The view stays with player 2, who has just got it.
    party.Say(1, GiveOwner{.view = 6, .player = 9});  // gone meanwhile
    for (int line = 1; line <= 3; ++line) {
        const auto given = party.Next<OwnerGiven>(line);
        EXPECT_EQ(given->owner, 2);
        EXPECT_EQ(given->previous, 1);
        // Looked for after the OwnerGiven, so this is the refusal for player 9 and not the earlier
        // one.
        const auto refused = party.Next<OwnerRefused>(line);
        EXPECT_EQ(refused->wanted, 9);
        EXPECT_EQ(refused->owner, 2);
    }
    party.Say(2, GiveOwner{.view = 6, .player = 2});
    EXPECT_TRUE(party.Next<OwnerGiven>(1)) << "giving it to its owner is told, too";
}

TEST(RoomTest, ANewSceneForgetsTheObjectsAndCallsOfTheOldOne) {
    RoomParty party;
    party.Gather(2);
    party.Say(1, Scene{"Race"});
    // The server numbers the scenes and tells the number. Later messages carry it, so that what
    // belongs to an old scene can be known.
    const int race = party.Next<SceneChanged>(2)->scene;
    party.Say(1, Make{uint16_t(race), 300, "Ships/Sloop", {}});
    // Three kept calls on different views: 300 was made in this scene, 51 goes with the scene as
    // well, and 5 outlives it.
    party.Say(1, MakeCall(FromHost, 1, Buffered, 300, race));
    party.Say(1, MakeCall(FromHost, 2, Buffered, 51, race));
    party.Say(1, MakeCall(FromHost, 3, Buffered, 5, race));
    party.Say(1, Scene{"Arena"});
    const int arena = party.Next<SceneChanged>(2)->scene;
    EXPECT_EQ(arena, race + 1);
    party.Types(1);
    // Sent with the number of the old scene. On view 51 it is dropped, while on view 5 the old
    // number does no harm.
    party.Say(2, MakeCall(FromAnybody, 4, 3, 51, race));  // late
    party.Say(2, MakeCall(FromAnybody, 5, 3, 5, race));
    EXPECT_EQ(party.Next<Called>(1)->arguments[0], Value(5));
    party.Join(3);
    EXPECT_EQ(party.Next<Entered>(3)->sceneName, "Arena");
    // Of the kept calls 1, 2 and 3 only the one on view 5 is left.
    EXPECT_EQ(party.Next<Called>(3)->arguments[0], Value(3));
    EXPECT_EQ(party.Types(3), std::vector<int>());
}

TEST(RoomTest, RoomObjectsAreTheHosts) {
    RoomParty party;
    party.Gather(3);
    party.Say(1, Scene{"Arena"});
    const auto scene = party.Next<SceneChanged>(2)->scene;
    const Make sloop{scene, 300, "Ships/Sloop", {{1, 2, 3}, {}}};
    party.Say(1, sloop);
    EXPECT_EQ(party.Next<Made>(2)->pose.position, (Vec3{1, 2, 3}));
    // The second Make with the same number is answered with Unmade, to the one who sent it.
    party.Say(1, sloop);  // the number is taken
    EXPECT_TRUE(party.Next<Unmade>(1));
    // A guest may not make objects for the room, and is answered in the same way.
    party.Say(2, Make{scene, 301, "Ships/Sloop", {}});
    EXPECT_TRUE(party.Next<Unmade>(2));
    party.Say(1, MakeCall(FromHost, 1, Buffered, 300, scene));
    party.Say(2, Unmake{scene, 300});
    party.Say(1, GiveOwner{scene, 300, 2});
    party.Types(3);
    party.Types(1);
    party.Say(2, Unmake{scene, 300});
    EXPECT_EQ(party.Types(3), std::vector<int>{Unmade::Type});
    party.Say(3, MakeCall(FromAnybody, 1, 3, 300, scene));
    EXPECT_FALSE(party.Next<Called>(1)) << "nobody calls what is gone";
    party.Join(4);
    // Takes the Entered out first, so that the check below sees only what would follow it.
    party.Next<Entered>(4);
    EXPECT_EQ(party.Types(4), std::vector<int>()) << "neither the object nor its calls are kept";
}

TEST(RoomTest, ALeaversCallsGoWhereTheRoomCleansUp) {
    RoomParty party;
    party.Meet(1);
    // Gather is not used here, because the room needs a flag of its own, CLEANS_UP.
    party.Say(1, Create{.name = "Cove", .flags = IS_VISIBLE | IS_OPEN | CLEANS_UP});
    party.Join(2);
    party.Say(1, MakeCall(FromHost, 1, Buffered));
    party.service.Closed(1);
    // Player 2 is the host now and may make this call. A newcomer hears it first, as the one of
    // the player who left is gone.
    party.Say(2, MakeCall(FromHost, 2, Buffered));
    party.Join(3);
    EXPECT_EQ(party.Next<Called>(3)->arguments[0], Value(2));
}

TEST(RoomTest, WritesAreAnsweredAndRefusedOnesWithWhatStands) {
    RoomParty party;
    party.Gather(2);
    party.service.SetTime(1);
    // Only the host may change the maximum. Player 2 alone gets an answer, with the 16 that still
    // stands, so that it can put its own copy right.
    party.Say(2, SetRoom{.which = SETS_MAXIMUM, .maximum = 3});
    const auto refused = party.Next<RoomChanged>(2);
    EXPECT_EQ(refused->maximum, 16);
    EXPECT_EQ(refused->which, SETS_MAXIMUM);
    EXPECT_FALSE(party.Next<RoomChanged>(1));
    party.Say(1, SetRoom{.changed = {{"big", std::string(8000, 'x')}}});
    // Refused as a whole: "big" does not become 5 either, although that alone would fit.
    party.Say(2, SetRoom{.changed = {{"big", 5}, {"more", std::string(9000, 'x')}}});
    // The host's change comes first on this line, and the answer to the refused one after it.
    EXPECT_EQ(party.Next<RoomChanged>(2)->player, 1);
    const auto old = party.Next<RoomChanged>(2);
    EXPECT_EQ(old->changed.Find<std::string>("big")->size(), 8000u);
    // A property that does not exist is sent as none, which lets the writer remove what it has set
    // on its side.
    EXPECT_TRUE(old->changed.Find("more")->IsNone());
}

TEST(RoomTest, OnlyTheHostSendsAway) {
    RoomParty party;
    party.Gather(3);
    // Two that must do nothing: a guest who sends somebody away, and the host who sends itself
    // away.
    party.Say(2, Kick{3});
    party.Say(1, Kick{1});
    EXPECT_TRUE(party.closed.empty());
    party.Say(1, Kick{2});
    EXPECT_EQ(party.closed, (std::map<int, RoomCause>{{2, RoomCause::Kicked}}));
    EXPECT_EQ(party.Next<PlayerLeft>(3)->player, 2);
}

// ---- lobbies ----

TEST(RoomServiceTest, TheOldestFittingRoomIsFound) {
    RoomParty party;
    // Each line makes one room. Only C3 is among the keys for filters; "own" is a property like
    // it, but cannot be searched for.
    const auto create = [&](int line, const std::string& name, int maximum, int skill, uint8_t flags = 3) {
        party.Meet(line);
        party.Say(line, Create{"Ranked", name, uint8_t(maximum), flags, {{"C3", skill}, {"own", 1}}, {"C3"}});
    };
    // Of the right skill, but for 15 players, while the searches below want 16.
    create(1, "fifteen", 15, 100);
    create(2, "hidden", 16, 100, IS_OPEN);
    create(3, "closed", 16, 100, IS_VISIBLE);
    create(4, "far", 16, 300);
    create(5, "old", 16, 120);
    create(6, "new", 16, 110);
    // Filters are tried from left to right, and within one the oldest room wins: 75 to 125 fits
    // "old" with 120 and "new" with 110. A later filter counts only if those before it find
    // nothing, so 105 to 115 gives "new" although older rooms fit the second. One that can't be
    // read is passed over. In the last case the fourth filter would fit, but it is not tried any
    // more.
    const struct {
        std::string filter, room;
    } cases[] = {{"C3 BETWEEN 75 AND 125", "old"},
                 {"C3 BETWEEN 105 AND 115;C3 >= 0", "new"},
                 {"C3 = 1; nonsense; C3 >= 0", "far"},
                 {"", "far"},
                 {"own = 1", ""},
                 {"C3 = 7;C3 = 8;C3 = 9;C3 >= 0", ""}};
    int line = 10;
    for (const auto& [filter, room] : cases) {
        party.Meet(++line);
        party.Say(line, Find{"Ranked", 16, filter});
        const auto entered = party.Next<Entered>(line);
        EXPECT_EQ(entered ? entered->room : "", room) << filter;
        // Leaves again, so that the searchers don't fill the rooms for those after them.
        party.Say(line, Leave{});
    }
    party.Meet(99);
    // The rooms above would fit the empty filter, but they are in another lobby.
    party.Say(99, Find{"Other", 16, ""});
    EXPECT_EQ(party.Next<Failed>(99)->code, uint8_t(RoomFailure::NONE_MATCHES));
}

TEST(RoomServiceTest, WhoLookAtTheSameTimeMeet) {
    RoomParty party;
    const Find search{"Ranked", 16, "C3 >= 0"};
    // All four search before there is any room, and all fail. The server remembers what each
    // looked for.
    for (const int line : {1, 2, 3, 4}) {
        party.Meet(line);
        party.Say(line, search);
        EXPECT_TRUE(party.Next<Failed>(line));
    }
    // The creation has no name, so the server may choose the room. With C3 at 100 it fits the
    // search for 0 and more.
    Create creation{.lobby = "Ranked", .lobbyKeys = {"C3"}};
    creation.properties.Set("C3", 100);
    const auto enter = [&](int line) {
        party.Say(line, creation);
        return party.Next<Entered>(line)->room;
    };
    const std::string first = enter(1);
    // Player 2 wants to make a room but is led into the first one, which fits its search from
    // before. Otherwise two who look at the same moment would sit in two rooms, each alone.
    EXPECT_EQ(enter(2), first);
    party.Say(2, Leave{});
    // The remembered search counts once: after leaving, the same creation makes a new room.
    EXPECT_NE(enter(2), first) << "he has not looked again";
    creation.maximum = 8;
    EXPECT_NE(enter(3), first) << "he wants another kind of room";
    creation.maximum = 16;
    creation.flags = IS_OPEN;
    EXPECT_NE(enter(4), first) << "he wants a room that nobody finds";
}

TEST(RoomServiceTest, JoiningByName) {
    RoomParty party;
    party.Meet(1);
    // Its maker fills the room at once.
    party.Say(1, Create{.name = "Tiny", .maximum = 1});
    party.Meet(2);
    party.Say(2, Create{.name = "Shut", .flags = IS_VISIBLE});
    party.Meet(3);
    party.Say(3, Create{.name = "Quiet", .flags = IS_OPEN});
    party.Meet(4);
    const std::pair<std::string, RoomFailure> cases[] = {
        {"Tiny", RoomFailure::FULL}, {"Shut", RoomFailure::CLOSED}, {"None", RoomFailure::UNKNOWN}};
    for (const auto& [name, code] : cases) {
        party.Say(4, Join{name});
        EXPECT_EQ(party.Next<Failed>(4)->code, uint8_t(code)) << name;
    }
    // The name of a hidden room is taken as well.
    party.Say(4, Create{.name = "Quiet"});
    EXPECT_EQ(party.Next<Failed>(4)->code, uint8_t(RoomFailure::NAME_IN_USE));
    party.Say(4, Join{"Quiet"});
    EXPECT_TRUE(party.Next<Entered>(4)) << "a hidden room can be joined by name";
    party.service.Closed(1);
    EXPECT_EQ(party.service.RoomCount(), 2u) << "an empty room ends";
}

// ---- strangers ----

TEST(RoomServiceTest, WhatNoHonestClientSendsEndsItsLine) {
    const std::string longName(65, 'n');
    // An empty packet has not even a type, and the one cut short starts as a Call but ends before
    // its fields do. The others can be read or nearly so, but break a limit or hold what is no
    // text.
    const std::pair<const char*, RoomPacket> cases[] = {
        {"nothing", std::make_shared<std::vector<uint8_t>>()},
        {"unknown type", std::make_shared<std::vector<uint8_t>>(1, 200)},
        {"cut short", std::make_shared<std::vector<uint8_t>>(3, Call::Type)},
        {"bad letters", Pack(Me{"\xff", {}})},
        {"long name", Pack(Me{longName, {}})},
        {"too much", Pack(Me{"", {{"x", std::string(5000, 'x')}}})},
        {"maximum", Pack(SetRoom{.maximum = 33})},
        {"target", Pack(Call{0, 1, 5, FromAnybody, {1}})},
        {"arguments", Pack(Call{0, 1, 0, FromAnybody, std::vector<Value>(17, Value(1))})},
        {"keys for filters", Pack(Create{.lobbyKeys = std::vector<std::string>(9, "C0")})},
        {"size", Pack(Call{0, 1, 0, FromAnybody, {std::vector<uint8_t>(33000)}})},
    };
    for (const auto& [name, packet] : cases) {
        RoomParty party;
        party.Gather(3);
        party.service.Receive(2, *packet, true);
        EXPECT_EQ(party.closed, (std::map<int, RoomCause>{{2, RoomCause::Malformed}})) << name;
        // The others hear only that the player left, and nothing of the message.
        EXPECT_EQ(party.Types(3), std::vector<int>{PlayerLeft::Type}) << name;
    }
    RoomParty party;
    party.Gather(2);
    party.Say(2, SetRoom{}, false);
    EXPECT_EQ(party.closed.size(), 1u) << "reliable message on the unreliable channel";
    // Open without Meet leaves out the Me, so this line asks to join before it has said its name.
    party.service.Open(3);
    party.Say(3, Join{"Cove"});
    EXPECT_EQ(party.closed.size(), 2u) << "without a name";
}

TEST(RoomServiceTest, FloodsEndAndQuietOnesToo) {
    RoomParty party;
    party.Gather(3);
    party.service.SetTime(20);
    // All at one moment, as the time stands still. Of the 2500 calls 2400 come through and 100 are
    // dropped.
    for (int i = 0; i < 2500; ++i) party.Say(2, MakeQuickCall(FromAnybody, i), false);
    EXPECT_TRUE(party.closed.empty()) << "unreliable calls are only dropped";
    EXPECT_EQ(party.Types(3).size(), 2400u);
    // Still the same moment: 5000 in all are too many even for calls that may be dropped.
    for (int i = 0; i < 2500; ++i) party.Say(2, MakeQuickCall(FromAnybody, i), false);
    EXPECT_EQ(party.closed, (std::map<int, RoomCause>{{2, RoomCause::Flood}}));
    party.closed.clear();
    party.Join(2);
    // Reliable calls can't be left out without a gap, so the line ends, and fewer of them are
    // enough for it.
    for (int i = 0; i < 1300; ++i) party.Say(2, MakeCall(FromAnybody, i));
    EXPECT_EQ(party.closed, (std::map<int, RoomCause>{{2, RoomCause::Flood}}));
    party.Meet(4);
    // Each of them fails, but failed requests count as well.
    for (int i = 0; i < 11; ++i) party.Say(4, Join{"nowhere"});
    EXPECT_EQ(party.closed[4], RoomCause::Flood);
    party.Meet(5);
    party.service.SetTime(141);
    EXPECT_EQ(party.closed[5], RoomCause::Idle);
    EXPECT_FALSE(party.closed.contains(3));
}

// What each second of a client brings, for a minute.
std::optional<RoomCause> AfterAMinuteOf(RoomParty& party, int line, const std::function<void(int second)>& talk) {
    for (int second = 1; second <= 60 && !party.closed.contains(line); ++second) {
        party.service.SetTime(second);
        talk(second);
    }
    return party.closed.contains(line) ? std::optional(party.closed[line]) : std::nullopt;
}

TEST(RoomServiceTest, NobodySendsMoreThanTheOthersLinesCanTake) {
    RoomParty party;
    party.Gather(16);
    size_t bytes = 0;
    const auto cause = AfterAMinuteOf(party, 2, [&](int second) {
        // 60 times 3900 bytes are 234,000 a second, for each of the others. The letter changes
        // every time, so that each Me brings something new.
        for (int i = 0; i < 60; ++i)
            party.Say(2, Me{"loud", {{"SHIP", std::string(3900, char('a' + (second + i) % 26))}}});
        // Counts what another player's line had to carry, and empties it.
        for (const auto& packet : std::exchange(party.inboxes[3], {})) bytes += packet->size();
    });
    EXPECT_EQ(cause, RoomCause::Flood);
    // The sender must be stopped long before its neighbours' lines are full, which would cost them
    // their places.
    EXPECT_LT(bytes, size_t(RoomLimits().lineBytes) / 4);
}

TEST(RoomServiceTest, ThoseWhoComeAndGoAllTheTimeDoNotFillTheOthersLines) {
    RoomParty party;
    party.Gather(2);
    int entries = 0;
    for (int i = 0; i < 6000; ++i) {
        party.service.SetTime(i / 100);
        // Comes each time with almost 4000 bytes of properties, which everybody in the room gets
        // to see.
        party.Meet(3, {{"SHIP", std::string(3900, 'x')}});
        party.Say(3, Join{"Cove"});
        party.service.Closed(3);
        while (party.Next<PlayerEntered>(2)) ++entries;
    }
    // Of 6000 entries fewer than 273 are told: 32 at first and four a second for a minute, which
    // makes 272.
    EXPECT_LT(entries, 32 + 60 * 4 + 1);
    // A little later others can enter again, so nobody is shut out for good.
    party.service.SetTime(61);
    party.Join(4);
    EXPECT_TRUE(party.Next<Entered>(4));
}

// Strangers who come on new lines all the time gain nothing by that, and take nothing from others who have just come.
TEST(RoomServiceTest, LoudNewcomersNeitherDrownNorMuteTheOthers) {
    RoomParty party;
    party.Gather(2);
    size_t bytes = 0, calls = 0;
    // Four visits a second, each on a new line: what a single line may send would start afresh
    // every time.
    for (int i = 0; i < 240; ++i) {  // a minute
        party.service.SetTime(i / 4.);
        party.Join(3);
        // 31,200 bytes with each visit, or 124,800 a second.
        for (int j = 0; j < 8; ++j) party.Say(3, Me{"loud", {{"SHIP", std::string(3900, char('a' + j))}}});
        party.service.Closed(3);
        if (i == 200) party.Join(4);
        for (int j = 0; i >= 200 && j < 15; ++j) party.Say(4, MakeQuickCall(FromAnybody, j), j % 5 == 0);
        for (const auto& packet : std::exchange(party.inboxes[2], {})) {
            if (packet->front() == Called::Type) ++calls;
            else bytes += packet->size();
        }
    }
    // Less than half of what one single line may send in that minute.
    EXPECT_LT(bytes, 60u * size_t(RoomLimits().bytesPerSecond) / 2);
    EXPECT_EQ(calls, 40u * 15);
}

TEST(RoomServiceTest, ANewcomerWhoBecomesTheHostCanMakeTheArena) {
    RoomParty party;
    party.Gather(3);
    party.service.Closed(1);
    // 700 reliable messages at one moment, from a player who has been here for no time at all.
    // What holds back newcomers must not end the line of a host who fills a scene.
    for (int i = 0; i < 700; ++i) party.Say(2, Make{1, uint16_t(300 + i), "Ships/Ship00_DeadReconing", {}});
    EXPECT_FALSE(party.closed.contains(2));
}

TEST(RoomServiceTest, TheHostOfAFullMatchStaysWithinTheLimits) {
    RoomParty party;
    party.Gather(3);
    const std::vector<uint8_t> ship(120);
    // A busy but honest host: 160 unreliable and 160 reliable calls a second for a minute, and 700
    // objects in the first second.
    const auto cause = AfterAMinuteOf(party, 1, [&](int second) {
        if (second == 1)  // the pools
            for (int i = 0; i < 700; ++i) party.Say(1, Make{1, uint16_t(300 + i), "Ships/Ship00_DeadReconing", {}});
        for (int i = 0; i < 16 * 10; ++i)
            party.Say(1, Call{1, 60, 1, "MessageReceive_CustomMessage", {7, ship}}, false);
        for (int i = 0; i < 16 * 10; ++i) party.Say(1, MakeCall(FromAnybody, i));
    });
    EXPECT_EQ(cause, std::nullopt);
    // 700 objects and 60 times 320 calls are 19,900 messages. All of them must arrive, as dropped
    // calls would not show in the cause.
    EXPECT_EQ(party.Types(3).size(), 700u + 60 * 320);
}

TEST(RoomServiceTest, StrangersDoNotFillTheLog) {
    RoomParty party;
    Messages messages;
    party.Gather(1);
    // 25 visits a second for two minutes, each with a Kick that is not allowed.
    for (int i = 0; i < 3000; ++i) {
        party.service.SetTime(i / 25);
        party.Meet(2);
        party.Say(2, Kick{1});
        party.service.Closed(2);
    }
    // The first refusal is written at once, and the next one a minute later. In that minute 25
    // times 60 came, so 1499 went unwritten and are only counted.
    EXPECT_EQ(messages.texts,
              (std::vector<std::string>{"Message 15 of line 2 was not allowed",
                                        "Message 15 of line 2 was not allowed, nor were 1499 others before"}));
}

TEST(RoomServiceTest, HonestPlayersGoOnBesideAStranger) {
    // The limits are lifted so far that the stranger is not stopped as a flood, and all its
    // messages are really read.
    RoomLimits limits;
    limits.newcomersAtOnce = 1000000;
    limits.messagesPerSecond = limits.reliablePerSecond = limits.requestsAtOnce = limits.requestsPerSecond = 1000000;
    limits.bytesPerSecond = 1000000000;
    RoomParty party(limits);
    party.Gather(2);
    Stranger stranger(5);
    party.Join(3);
    for (int i = 0; i < 100000; ++i) {
        party.service.Receive(3, *stranger.Next(), stranger.Number(10) > 0);
        // Whenever its line was closed, the stranger comes back under the same number. Taking the
        // entry out also lets the check at the end see whether anybody else was closed.
        if (party.closed.erase(3)) party.Join(3);
        // The honest players are looked at after every thousandth message, 100 times in all.
        if (i % 1000) continue;
        party.Types(2);
        // Only a host may make this call, so it also shows that the stranger has not become host.
        party.Say(1, MakeCall(FromHost, i));
        EXPECT_EQ(party.Next<Called>(2)->arguments[0], Value(i));
    }
    EXPECT_TRUE(party.closed.empty());
    party.service.Closed(3);
    party.Join(4);
    // Players 1 and 2 and the newcomer; nothing is left of the stranger.
    EXPECT_EQ(party.Next<Entered>(4)->players.size(), 3u);
}

TEST(RoomServiceTest, ARoomThatCannotTellItsStoryTakesNobodyIn) {
    RoomLimits limits;
    limits.cacheEntries = 3;
    RoomParty party(limits);
    party.Gather(2);
    // One more than fits, so the room can't tell a newcomer everything any more.
    for (int i = 0; i < 4; ++i) party.Say(1, MakeCall(FromHost, i, Buffered, 51, 1));
    party.Join(3);
    // Refused as if the room were full, rather than let in with a gap in the story.
    EXPECT_EQ(party.Next<Failed>(3)->code, uint8_t(RoomFailure::FULL));
    // The new scene forgets the calls on view 51, and with them the gap.
    party.Say(1, Scene{"Arena"});
    party.Say(3, Join{"Cove"});
    EXPECT_TRUE(party.Next<Entered>(3));
}

}  // namespace
