/*
 * The static functions of Rooms keep nothing themselves: they read and change the one RoomClient
 * and its optional JoinedRoom. Requests go to the service as ToService messages. What the host
 * changes is checked for permission, written into the own JoinedRoom and then sent, so the host
 * reads the new value without waiting. SetCalls has to come before a LocalLink is made, because
 * that takes the rules by dereferencing the pointer.
 */
#include "runtime/rooms/Rooms.h"

#include "runtime/core/Log.h"
#include "runtime/core/Resources.h"
#include "runtime/core/SceneObject.h"
#include "runtime/rooms/EnetLink.h"
#include "runtime/rooms/LocalLink.h"
#include "runtime/rooms/RoamingLink.h"
#include "runtime/rooms/RoomClient.h"
#include "runtime/rooms/RoomSettings.h"

namespace {

constexpr size_t LongestName = 64;

RoomClient& Client() { return RoomClient::Get(); }
std::optional<JoinedRoom>& Joined() { return Client().room; }

// None without a server.
const RoomSettings* Servers() {
    // A missing asset and an empty address count alike: both give null, and MakeLink then takes
    // the service inside the game.
    const auto* settings = Resources::Load<RoomSettings>("RoomSettings");
    return settings && !settings->_address.empty() ? settings : nullptr;
}

// A link maker that was set goes before all settings; next comes the LocalLink when there is no
// server, and last the RoamingLink over the listed addresses.
std::unique_ptr<RoomLink> MakeLink() {
    if (Client().makeLink) return Client().makeLink();
    const RoomSettings* settings = Servers();
    if (!settings) return std::make_unique<LocalLink>(*Client().calls);
    const uint32_t connectNumber = RoomConnectNumber(uint16_t(settings->_gameVersion));
    return std::make_unique<RoamingLink>(RoomAddress::ParseList(settings->_address, uint16_t(settings->_port)),
                                         [connectNumber](const RoomAddress& server) {
                                             // The connect number is captured by value, as the
                                             // local variable ends with MakeLink. The timeout is
                                             // read when this function runs, so it is the one set
                                             // by then.
                                             return std::make_unique<EnetLink>(server.host, server.port, connectNumber,
                                                                               Client().timeoutMs);
                                         });
}

// Without what the service would not take.
RoomTable Sendable(const RoomTable& table) {
    RoomTable sendable;
    for (const auto& [key, value] : table) {
        // One bad property does not hold back the others. A value of none passes, as it is written
        // as 0; tables of changes need it to remove a key.
        if (CanTravel(value)) sendable.Set(key, value);
        else Log::Error("The property " + key + " holds what cannot be sent: " + value.Text());
    }
    return sendable;
}

// True also means that there is a room, since IsHost is false outside of one. The callers rely on
// this when they dereference Joined() without another test.
bool IsAllowedAsHost(const char* what) {
    if (Rooms::IsHost()) return true;
    Client().Note(std::string("only the host can ") + what);
    return false;
}

void SetFlag(RoomSettingBits setting, RoomFlags flag, bool on) {
    if (!IsAllowedAsHost("change the room's settings")) return;
    JoinedRoom& room = *Joined();
    // Only the one bit changes: flags 0b101 with flag 0b100 become 0b001 when it is turned off.
    // The message carries all flags, and its field which names the setting that is meant.
    room.flags = uint8_t(on ? room.flags | flag : room.flags & ~flag);
    room.openSettings.Add(setting);
    Client().Send(ToService::SetRoom{.which = setting, .flags = room.flags});
}

}  // namespace

// ---- the connection ----

void Rooms::Connect() {
    // A link exists from the first attempt on, and also offline, so a second call or one in
    // offline mode does nothing.
    if (!IsConnected()) Client().Open(MakeLink(), false);
}
void Rooms::Disconnect(RoomCause cause) { Client().End(cause); }

void Rooms::SetOffline(bool on) {
    if (on == IsOffline()) return;
    // Needed in both directions, as the old link has to end first. Turning offline mode off opens
    // no new link; that takes a call of Connect.
    Disconnect();
    if (on) Client().Open(std::make_unique<LocalLink>(*Client().calls), true);
}

// The order of the tests matters: IsReady stays true in lobby and room, so the narrower states are
// asked before Ready is answered. Without a link, HadLink tells a lost connection from one that
// never was.
RoomsState Rooms::State() {
    if (!Client().Link()) return Client().HadLink() ? RoomsState::Disconnected : RoomsState::Created;
    if (!IsReady()) return RoomsState::Connecting;
    if (IsInRoom()) return RoomsState::InRoom;
    return IsInLobby() ? RoomsState::InLobby : RoomsState::Ready;
}

bool Rooms::IsConnected() { return Client().Link() != nullptr; }
bool Rooms::IsReady() { return Client().isReady; }
bool Rooms::IsOffline() { return Client().isOffline; }
// A link maker counts as a server, in the same way as MakeLink prefers it.
bool Rooms::CanMeetOthers() { return !IsOffline() && (Client().makeLink || Servers()); }
bool Rooms::IsInLobby() { return Client().isInLobby; }
bool Rooms::IsInRoom() { return Joined().has_value(); }
bool Rooms::IsHost() {
    const auto& room = Joined();
    return room && room->IsHost();
}
int Rooms::PingMs() { return IsConnected() ? Client().Link()->PingMs() : 0; }
std::string Rooms::ServerAddress() { return IsConnected() ? Client().Link()->Address() : ""; }
std::string Rooms::Region() { return IsReady() ? Client().region : ""; }

// The loop looks at the first byte that would be cut off and steps back while it continues a
// letter. If a letter of two bytes lies at 63 and 64, the length goes from 64 to 63.
void Rooms::SetNickName(std::string name) {
    // A letter is kept or cut as a whole.
    size_t length = std::min(name.size(), LongestName);
    while (length < name.size() && length > 0 && (uint8_t(name[length]) & 0xC0) == 0x80) --length;
    name.resize(length);
    // An unchanged name, compared after the cut, causes no message. The empty table leaves the
    // properties alone.
    if (name != NickName()) Client().ChangeLocalPlayer(name, {});
}
const std::string& Rooms::NickName() { return Client().nickName; }

// Zero and negative rates become 1.
void Rooms::SetSendRate(int timesPerSecond) { Client().sendRate = std::max(timesPerSecond, 1); }
void Rooms::SetTimeoutMs(int milliseconds) { Client().timeoutMs = milliseconds; }
void Rooms::SetLogLevel(RoomLogLevel level) { Client().logLevel = level; }
void Rooms::KeepAlive() { Client().KeepAlive(); }

// ---- finding a room ----

bool Rooms::JoinLobby(const std::string& name) { return !IsOffline() && Client().Request(ToService::Lobby{name}); }

bool Rooms::FindRoom(const std::string& filter, int maxPlayers, const std::string& lobby) {
    return Client().Request(ToService::Find{lobby, uint8_t(maxPlayers), filter});
}

bool Rooms::JoinRoom(const std::string& name) { return Client().Request(ToService::Join{name}); }

bool Rooms::CreateRoom(const std::string& name, const RoomOptions& options, const std::string& lobby) {
    // Packs the three options into the bits that JoinedRoom keeps as flags and that SetFlag
    // changes later.
    const int flags =
        (options.visible ? IS_VISIBLE : 0) | (options.open ? IS_OPEN : 0) | (options.cleanUpOnLeave ? CLEANS_UP : 0);
    // A maximum of 0 becomes 1, and one that is too high becomes MostPlayers. Properties that
    // cannot travel are logged and left out, but the room is still requested.
    return Client().Request(ToService::Create{lobby, name, uint8_t(std::clamp(options.maxPlayers, 1, MostPlayers)),
                                              uint8_t(flags), Sendable(options.properties), options.lobbyKeys});
}

void Rooms::LeaveRoom() { Client().LeaveRoom(); }

// ---- in the room ----

std::string Rooms::RoomName() { return Joined() ? Joined()->name : ""; }
int Rooms::MaxPlayers() { return Joined() ? Joined()->maximum : 0; }
bool Rooms::IsVisible() { return Joined() && Joined()->flags & IS_VISIBLE; }
bool Rooms::IsOpen() { return Joined() && Joined()->flags & IS_OPEN; }
std::string Rooms::RoomScene() { return Joined() ? Joined()->sceneName : ""; }
const RoomTable& Rooms::Properties() {
    // Gives callers outside a room something to refer to. Inside one the reference points into the
    // JoinedRoom and must not be kept beyond it.
    static const RoomTable none;
    return Joined() ? Joined()->properties : none;
}

void Rooms::SetMaxPlayers(int count) {
    if (!IsAllowedAsHost("change the room's settings")) return;
    // The clamped value is both kept and sent, so that host and service work with the same number.
    Joined()->maximum = std::clamp(count, 1, MostPlayers);
    Joined()->openSettings.Add(SETS_MAXIMUM);
    Client().Send(ToService::SetRoom{.which = SETS_MAXIMUM, .maximum = uint8_t(Joined()->maximum)});
}
void Rooms::SetVisible(bool on) { SetFlag(SETS_VISIBLE, IS_VISIBLE, on); }
void Rooms::SetOpen(bool on) { SetFlag(SETS_OPEN, IS_OPEN, on); }

void Rooms::SetProperties(const RoomTable& changes) {
    const RoomTable changed = Sendable(changes);
    // Emptiness is tested after filtering and before the right to change, so a call that leaves
    // nothing to send gives no note about the host.
    if (changed.IsEmpty() || !IsAllowedAsHost("change the room's properties")) return;
    Joined()->properties.Merge(changed);
    for (const auto& [key, value] : changed) Joined()->openKeys.Add(key);
    Client().Send(ToService::SetRoom{.changed = changed});
}

std::vector<NetPlayerPtr> Rooms::Players() {
    std::vector<NetPlayerPtr> players;
    if (Joined())
        for (const auto& [number, player] : Joined()->players) players.push_back(player);
    return players;
}
int Rooms::PlayerCount() { return Joined() ? int(Joined()->players.size()) : 0; }
NetPlayerPtr Rooms::FindPlayer(int number) { return Joined() ? Joined()->Player(number) : nullptr; }
NetPlayerPtr Rooms::LocalPlayer() { return Joined() ? Joined()->Player(Joined()->own) : nullptr; }
NetPlayerPtr Rooms::HostPlayer() { return Joined() ? Joined()->Player(Joined()->host) : nullptr; }

// Needs no room: the change goes through ChangeLocalPlayer, with the present name passed along
// unchanged.
void Rooms::SetPlayerProperties(const RoomTable& changes) {
    const RoomTable changed = Sendable(changes);
    if (!changed.IsEmpty()) Client().ChangeLocalPlayer(NickName(), changed);
}

// ---- by the host ----

void Rooms::Kick(const NetPlayerPtr& player) {
    // A null player is ignored without a note.
    if (player && IsAllowedAsHost("send players away")) Client().Send(ToService::Kick{player->Number()});
}

void Rooms::LoadRoomScene(const std::string& name) {
    if (!IsAllowedAsHost("load a scene for all")) return;
    JoinedRoom& room = *Joined();
    // Asking again for the scene that is still loading changes nothing. Once its load is done, the
    // same name starts a new load.
    if (room.sceneName == name && !room.load.IsDone()) return;
    if (!room.load.HasBegun()) room.load.Drop();
    // The number goes up with each load, so that two loads of one name differ; after 65535 comes
    // 0. Make and Unmake messages carry it to say which scene they belong to.
    room.SetScene(uint16_t(room.scene + 1), name);
    room.isWaiting = true;
    Client().Send(ToService::Scene{name});
    Client().FollowScene();
}

SceneObject* Rooms::CreateRoomObject(const std::string& path, Vec3 position, Quat rotation) {
    if (!IsAllowedAsHost("make room objects")) return nullptr;
    const int id = Client().FreeObjectId();
    // An id of 0 means that none is free.
    if (!id) {
        Log::Error("There are too many room objects");
        return nullptr;
    }
    // Ids can be used again, and entries left under this one would give the new object a former
    // owner or transfer.
    Joined()->owners.erase(id);  // of an earlier object
    Joined()->transfers.erase(id);
    const RoomPose pose{position, rotation};
    // Make runs this function itself, which is why the message is not simply sent after it
    // returns. Where CanSendFor refuses, no message goes out.
    return Client().Make(id, path, pose, [&] {
        // The others must know it before they hear what its first hooks send.
        if (Joined()->CanSendFor(id)) Client().Send(ToService::Make{Joined()->scene, uint16_t(id), path, pose});
    });
}

void Rooms::DestroyRoomObject(SceneObject& object) {
    const auto* view = object.Get<NetView>();
    // Lower ids do not belong to room objects, and an object without a NetView on it is refused in
    // the same way.
    if (!view || view->Id() < FirstRoomObject) return Log::Error("This is no room object", &object);
    // Outside a room neither this test nor the message applies, and the object is just destroyed
    // here.
    if (Joined() && !IsHost() && !view->IsMine()) return Client().Note("only its owner and the host destroy an object");
    // The message comes before Destroy because the id is read from the object's view.
    if (Joined() && Joined()->CanSendFor(view->Id()))
        Client().Send(ToService::Unmake{Joined()->scene, uint16_t(view->Id())});
    Destroy(object);
}

void Rooms::AddOwnershipListener(OwnershipListener& listener) { Client().listeners.emplace_back(listener); }
void Rooms::RemoveOwnershipListener(OwnershipListener& listener) {
    // Entries whose listener is gone are swept out as well, and a listener that was added twice
    // loses both entries.
    std::erase_if(Client().listeners, [&](const auto& l) { return !l || l == &listener; });
}

int Rooms::Caller() { return Client().caller; }
// Only the address is kept, so the rules must live as long as the client uses them.
void Rooms::SetCalls(const CallRules& calls) { Client().calls = &calls; }
// An empty function brings back the choice by RoomSettings.
void Rooms::SetLinkMaker(std::function<std::unique_ptr<RoomLink>()> make) { Client().makeLink = std::move(make); }
