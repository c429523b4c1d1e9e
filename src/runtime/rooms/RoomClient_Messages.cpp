// What the service tells: first the state changes, then the notices are raised.
#include "runtime/core/Log.h"
#include "runtime/core/Resources.h"
#include "runtime/core/SceneObject.h"
#include "runtime/rooms/RoomClient.h"

using namespace FromService;

// ---- the room as it is known here ----

int JoinedRoom::OwnerOf(int view) const {
    // An own transfer under way counts before the recorded owner. Lists in transfers are never
    // left empty, or back() here and front() in Answer would have nothing to read.
    if (const auto own = transfers.find(view); own != transfers.end()) return own->second.back();
    const auto found = owners.find(view);
    return found == owners.end() ? host : found->second;
}

// While the old scene is on its way out, nobody else has its objects any more.
bool JoinedRoom::CanSendFor(int view) const {
    return view > 0 && view <= LastRoomObject && (view < FirstSceneView || load.HasBegun());
}

void JoinedRoom::SetScene(uint16_t number, const std::string& itsName) {
    scene = number;
    sceneName = itsName;
    // Views below FirstSceneView outlive the scene and keep their owners. The others' numbers can
    // mean different objects in the next scene.
    const auto ofScene = [](const auto& entry) { return entry.first >= FirstSceneView; };
    std::erase_if(owners, ofScene);
    std::erase_if(transfers, ofScene);
}

// ---- taking messages ----

void RoomClient::Take(const RoomLink::Arrival& arrival) {
    // Relies on the order of the type numbers: everything above Entered concerns a room, and those
    // handlers use room without checking it. An empty packet has no type and is left to the reader
    // below.
    const bool isOfRoom = !arrival.packet->empty() && arrival.packet->front() > Entered::Type;
    if (isOfRoom && !room) return;  // it was on its way when the room was left
    const RoomOutcome outcome =
        TakeOneOf<Ready, InLobby, Failed, Entered, PlayerEntered, PlayerLeft, PlayerChanged, RoomChanged, SceneChanged,
                  Called, Made, Unmade, OwnerAsked, OwnerGiven, OwnerRefused>(
            *arrival.packet, arrival.isReliable, [&](const auto& message) {
                // Picks the handler that also wants to know the reliability, which is the one for
                // Called.
                if constexpr (requires { On(message, true); }) On(message, arrival.isReliable);
                else On(message);
                return RoomOutcome::DONE;
            });
    if (outcome != RoomOutcome::MALFORMED) return;
    Log::Error("The room service sent what cannot be read");
    End(RoomCause::Malformed);
}

void RoomClient::On(const Ready& message) {
    // From here on requests are accepted, and Dispatch no longer measures the time spent
    // connecting.
    const bool wasReady = std::exchange(isReady, true);  // by another server, which sent the player on
    region = message.region;
    if (!isOffline && !wasReady) Tell([](RoomComponent& c) { c.OnServiceConnected(); });
}

void RoomClient::On(const InLobby&) {
    _request = 0;
    isInLobby = true;
    Tell([](RoomComponent& c) { c.OnLobbyJoined(); });
}

void RoomClient::On(const Failed& message) {
    _request = 0;
    const int code = message.code;
    // Only a failed Find counts as a random join; a failure of any other request is told as a
    // failed join by name.
    const bool wasRandom = message.request == ToService::Find::Type;
    Tell([code, wasRandom, text = message.message](RoomComponent& c) {
        if (wasRandom) c.OnRandomJoinFailed(code, text);
        else c.OnJoinByNameFailed(code, text);
    });
}

void RoomClient::On(const Entered& message) {
    _request = 0;
    JoinedRoom& entered = room.emplace();
    entered.name = message.room;
    entered.own = message.own;
    entered.host = message.host;
    entered.maximum = message.maximum;
    entered.flags = message.flags;
    entered.properties = message.properties;
    // Must come before the owners are filled in, since it erases those of scene views.
    entered.SetScene(message.scene, message.sceneName);
    for (const auto& [number, nick, table] : message.players) {
        // The own table is taken from here, as it may have changed since the service last heard of
        // it.
        const bool isLocal = number == message.own;
        entered.players[number] = std::make_shared<NetPlayer>(number, nick, isLocal ? properties : table, isLocal);
    }
    for (const auto& [view, owner] : message.owners) entered.owners[view] = owner;
    Note("entered " + message.room + " as player " + std::to_string(message.own));

    if (std::exchange(isInLobby, false)) Tell([](RoomComponent& c) { c.OnLobbyLeft(); });
    Tell([](RoomComponent& c) { c.OnRoomJoined(); });
    if (message.sceneName.empty()) return;
    FollowScene();
    // The wait is queued behind the notices above, so that OnRoomJoined is told before the scene
    // is loaded. Set directly, it would hold them back. FollowScene may have ended the connection,
    // and the room with it.
    if (room) _notices.push_back({Notice::PASSING, [this] { room->isWaiting = true; }});
}

void RoomClient::FollowScene() {
    room->load = Scenes::Load(room->sceneName);
    // Ending the connection destroys the room, so callers must not use it afterwards without
    // checking.
    if (!room->load) End(RoomCause::Version);
}

void RoomClient::On(const SceneChanged& message) {
    room->SetScene(message.scene, message.name);
    room->isWaiting = true;
    FollowScene();
}

// ---- players ----

void RoomClient::On(const PlayerEntered& message) {
    const auto& [number, nick, table] = message.player;
    const auto player = std::make_shared<NetPlayer>(number, nick, table, false);
    room->players[number] = player;
    Tell([player](RoomComponent& c) { c.OnUserEntered(player); });
}

void RoomClient::On(const PlayerLeft& message) {
    const NetPlayerPtr left = room->Player(message.player);
    // Gathered before the tables change: once the entries are erased, OwnerOf gives the host for
    // these views and the leaver can no longer be matched.
    std::vector<NetView*> passedOn;
    for (NetView* view : NetViews::All())
        if (view->BelongsToRoom() && view->OwnerNumber() == message.player) passedOn.push_back(view);

    room->players.erase(message.player);
    std::erase_if(room->owners, [&](const auto& owned) { return owned.second == message.player; });
    // Gifts to the leaver are no longer wished for. Without this OwnerOf would go on naming a
    // player who is gone.
    for (auto& [view, wanted] : room->transfers) std::erase(wanted, message.player);
    std::erase_if(room->transfers, [](const auto& transfer) { return transfer.second.empty(); });
    const bool isHostNew = std::exchange(room->host, message.host) != message.host;

    if (left) Tell([left](RoomComponent& c) { c.OnUserLeft(left); });
    // The new owner is asked for when the notice is told, by which time the new host is in force.
    for (NetView* view : passedOn)
        TellSubscribers(view, [](ViewSubscriber& s, NetView& v) { s.OnControllerChanged(v, v.Owner()); });
    if (isHostNew) Tell([host = room->Player(message.host)](RoomComponent& c) { c.OnHostSwitched(host); });
}

void RoomClient::On(const PlayerChanged& message) {
    const auto& [number, nick, table] = message.player;
    const NetPlayerPtr player = room->Player(number);
    if (!player) return;
    RoomTable changed = table;
    if (player->IsLocal()) {
        // What was written since is on its way already: an old value would be taken for a new wish.
        for (const auto& [key, value] : table) {
            const Value* present = properties.Find(key);
            if (present ? !(*present == value) : !value.IsNone()) changed.Remove(key);
        }
    } else {
        player->_nickName = nick;
        player->_properties.Merge(table);
    }
    if (!changed.IsEmpty()) Tell([player, changed](RoomComponent& c) { c.OnPlayerPropertiesChanged(player, changed); });
}

// ---- properties ----

void RoomClient::On(const RoomChanged& message) {
    const bool isOwn = message.player == room->own;
    // Asked once for each key a message names, because an own answer is counted off here. After
    // two own writes of a key the count is 2: the first answer leaves 1 and is ignored, as are
    // others' writes meanwhile, and the second leaves none and is applied.
    const auto isInForce = [isOwn](auto& open, const auto& key) {
        if (isOwn) open.Answer(key);
        return !open.Has(key);
    };
    // The test of which must come first, or a setting the message does not name would be counted
    // as answered.
    if (message.which & SETS_MAXIMUM && isInForce(room->openSettings, SETS_MAXIMUM)) room->maximum = message.maximum;
    for (const auto& [setting, flag] : {std::pair(SETS_VISIBLE, IS_VISIBLE), std::pair(SETS_OPEN, IS_OPEN)})
        if (message.which & setting && isInForce(room->openSettings, setting))
            room->flags = uint8_t((room->flags & ~flag) | (message.flags & flag));
    RoomTable changed;
    for (const auto& [key, value] : message.changed)
        if (isInForce(room->openKeys, key)) changed.Set(key, value);
    if (changed.IsEmpty()) return;
    room->properties.Merge(changed);
    Tell([changed](RoomComponent& c) { c.OnRoomPropertiesChanged(changed); });
}

// ---- calls and objects ----

void RoomClient::On(const Called& message, bool isReliable) {
    if (!room->IsPresent(message.scene, message.view, isReliable)) return;
    NetView* view = NetViews::Find(message.view);
    if (view && calls->Find(message.name))
        return Run(*view, message.name, message.arguments, message.sender, isReliable);
    if (isReliable)
        Log::Warning("The call " + message.name + " for view " + std::to_string(message.view) + " has no receiver");
}

void RoomClient::On(const Made& message) {
    if (!room->IsPresent(message.scene, message.view)) return;
    // Numbers made elsewhere move the mark too, so FreeObjectId goes on behind them if this client
    // has to choose one.
    room->lastObject = message.view;
    Make(message.view, message.path, message.pose);
}

void RoomClient::On(const Unmade& message) {
    if (!room->IsPresent(message.scene, message.view)) return;
    // Cleared even when no view is found: the number can be given again, and its next object must
    // start with the host as owner.
    room->owners.erase(message.view);
    room->transfers.erase(message.view);
    if (NetView* view = NetViews::Find(message.view)) Destroy(view->Object());
}

// ---- owners ----

void RoomClient::On(const OwnerAsked& message) {
    if (!room->IsPresent(message.scene, message.view)) return;
    TellListeners(message.view, [player = room->Player(message.player)](OwnershipListener& l, NetView& view) {
        l.OnOwnershipRequest(view, player);
    });
}

namespace {

void Answer(JoinedRoom& room, int view, int player) {
    const auto open = room.transfers.find(view);
    // Answers are matched in the order of the requests. With a view given to 2 and then 3, the
    // answer for 2 leaves 3 waiting, and OwnerOf keeps saying 3. A change that somebody else made
    // usually does not match the front and leaves the list alone.
    if (open == room.transfers.end() || open->second.front() != player) return;
    open->second.pop_front();
    if (open->second.empty()) room.transfers.erase(open);
}

}  // namespace

void RoomClient::On(const OwnerGiven& message) {
    if (!room->IsPresent(message.scene, message.view)) return;
    Answer(*room, message.view, message.owner);
    room->owners[message.view] = message.owner;
    const NetPlayerPtr owner = room->Player(message.owner), previous = room->Player(message.previous);
    TellListeners(message.view,
                  [previous](OwnershipListener& l, NetView& view) { l.OnOwnershipTransfered(view, previous); });
    NetView* view = NetViews::Find(message.view);
    // Two separate notices, so all subscribers hear of the owner before the first hears of the
    // controller.
    TellSubscribers(view, [=](ViewSubscriber& s, NetView& v) { s.OnOwnerChanged(v, owner, previous); });
    TellSubscribers(view, [=](ViewSubscriber& s, NetView& v) { s.OnControllerChanged(v, owner); });
}

void RoomClient::On(const OwnerRefused& message) {
    if (!room->IsPresent(message.scene, message.view)) return;
    // The recorded owner was never changed, so taking out the refused wish is enough for OwnerOf
    // to return to it, or to a later wish that is still open.
    Answer(*room, message.view, message.wanted);
    TellListeners(message.view, [wanted = room->Player(message.wanted)](OwnershipListener& l, NetView& view) {
        l.OnOwnershipTransferFailed(view, wanted);
    });
}
