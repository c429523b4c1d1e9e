// All messages between clients and the room service. The first byte of each is its type. All fields have defaults, so
// that a message can be written by naming only those that matter.
#pragma once

#include "runtime/core/Enum.h"
#include "runtime/rooms/RoomWire.h"

constexpr uint16_t RoomProtocolVersion = 6;

// What a client names when it connects; the service takes only its own.
constexpr uint32_t RoomConnectNumber(uint16_t gameVersion) { return uint32_t(RoomProtocolVersion) << 16 | gameVersion; }

// Why a connection ended. The numbers travel.
enum class RoomCause : uint8_t {
    Asked,  // by the client itself
    NoServer,
    Timeout,
    ServerClosed,
    Version,
    Full,
    Kicked,
    Flood,
    Malformed,
    Idle,
    Slow
};
DESCRIBE_ENUM(RoomCause, Asked, NoServer, Timeout, ServerClosed, Version, Full, Kicked, Flood, Malformed, Idle, Slow)

// Who gets a remote call. The numbers travel.
enum class CallTarget : uint8_t {
    ALL,                     // the sender at once, the others in the server's order
    OTHERS,                  // all but the sender
    HOST,                    // the host only; at once, when the sender is the host
    ALL_VIA_SERVER,          // all, the sender too, in the server's order
    ALL_BUFFERED_VIA_SERVER  // the same, and everybody who joins later
};

// Numbers of views: small ones survive changes of scene; those above RoomObjects' are known on one machine only.
constexpr int FirstSceneView = 50, FirstRoomObject = 300, LastRoomObject = 1000;
constexpr int MostPlayers = 32;      // in a room
constexpr size_t LongestPath = 256;  // of a template
constexpr int MostMoves = 3;         // of one request, from server to server

// Which settings a message means, and their values.
enum RoomSettingBits : uint8_t { SETS_MAXIMUM = 1, SETS_VISIBLE = 2, SETS_OPEN = 4 };
enum RoomFlags : uint8_t { IS_VISIBLE = 1, IS_OPEN = 2, CLEANS_UP = 4 };

enum class RoomFailure : uint8_t { NONE_MATCHES = 1, UNKNOWN, FULL, CLOSED, NAME_IN_USE };

// ---- to the service ----

namespace ToService {

struct Me {
    static constexpr uint8_t Type = 1;
    std::string nick{};
    RoomTable changed{};
    WIRE_FIELDS(nick, changed)
};
struct Lobby {
    static constexpr uint8_t Type = 2;
    std::string lobby{};
    WIRE_FIELDS(lobby)
};
struct Find {
    static constexpr uint8_t Type = 3;
    std::string lobby{};
    uint8_t maximum = 16;
    std::string filter{};
    uint8_t moves = 0;  // how often it was sent on; so in the next two
    WIRE_FIELDS(lobby, maximum, filter, moves)
};
struct Join {
    static constexpr uint8_t Type = 4;
    std::string name{};
    uint8_t moves = 0;
    WIRE_FIELDS(name, moves)
};
struct Create {
    static constexpr uint8_t Type = 5;
    std::string lobby{}, name{};  // without a name the service makes one up
    uint8_t maximum = 16, flags = IS_VISIBLE | IS_OPEN;
    RoomTable properties{};
    std::vector<std::string> lobbyKeys{};
    uint8_t moves = 0;
    std::string sought{};  // the filter with which another server found no room before; empty: none
    WIRE_FIELDS(lobby, name, maximum, flags, properties, lobbyKeys, moves, sought)
};
struct Leave {
    static constexpr uint8_t Type = 6;
    WIRE_FIELDS()
};
struct SetRoom {
    static constexpr uint8_t Type = 7;
    uint8_t which = 0, maximum = 16, flags = 0;
    RoomTable changed{};
    WIRE_FIELDS(which, maximum, flags, changed)
};
struct Scene {
    static constexpr uint8_t Type = 8;
    std::string name{};
    WIRE_FIELDS(name)
};
struct Call {
    static constexpr uint8_t Type = 9;
    static constexpr bool CanBeUnreliable = true;
    uint16_t scene = 0, view = 0;
    uint8_t target = 0;
    std::string name{};
    std::vector<Value> arguments{};
    WIRE_FIELDS(scene, view, target, name, arguments)
};
struct Make {
    static constexpr uint8_t Type = 10;
    uint16_t scene = 0, view = 0;
    std::string path{};
    RoomPose pose{};
    WIRE_FIELDS(scene, view, path, pose)
};
struct Unmake {
    static constexpr uint8_t Type = 11;
    uint16_t scene = 0, view = 0;
    WIRE_FIELDS(scene, view)
};
struct AskOwner {
    static constexpr uint8_t Type = 12;
    uint16_t scene = 0, view = 0;
    WIRE_FIELDS(scene, view)
};
struct GiveOwner {
    static constexpr uint8_t Type = 13;
    uint16_t scene = 0, view = 0;
    int32_t player = 0;
    WIRE_FIELDS(scene, view, player)
};
struct ClearCalls {
    static constexpr uint8_t Type = 14;
    uint16_t scene = 0, view = 0;
    WIRE_FIELDS(scene, view)
};
struct Kick {
    static constexpr uint8_t Type = 15;
    int32_t player = 0;
    WIRE_FIELDS(player)
};

}  // namespace ToService

// ---- from the service ----

namespace FromService {

struct Ready {
    static constexpr uint8_t Type = 64;
    std::string region{};
    WIRE_FIELDS(region)
};
struct InLobby {
    static constexpr uint8_t Type = 65;
    std::string lobby{};
    WIRE_FIELDS(lobby)
};
struct Failed {
    static constexpr uint8_t Type = 66;
    uint8_t request = 0, code = 0;  // the request's type, a RoomFailure
    std::string message{};
    WIRE_FIELDS(request, code, message)
};
struct Member {
    int32_t number = 0;
    std::string nick{};
    RoomTable properties{};
    WIRE_FIELDS(number, nick, properties)
};
struct OwnedView {
    uint16_t view = 0;
    int32_t owner = 0;
    WIRE_FIELDS(view, owner)
};
struct Entered {
    static constexpr uint8_t Type = 67;
    int32_t own = 0, host = 0;
    std::string room{};
    uint8_t maximum = 0, flags = 0;
    RoomTable properties{};
    uint16_t scene = 0;
    std::string sceneName{};
    std::vector<Member> players{};
    std::vector<OwnedView> owners{};  // other than the host
    WIRE_FIELDS(own, host, room, maximum, flags, properties, scene, sceneName, players, owners)
};
struct PlayerEntered {
    static constexpr uint8_t Type = 68;
    Member player{};
    WIRE_FIELDS(player)
};
struct PlayerLeft {
    static constexpr uint8_t Type = 69;
    int32_t player = 0, host = 0;  // the host from now on
    WIRE_FIELDS(player, host)
};
struct PlayerChanged {
    static constexpr uint8_t Type = 70;
    Member player{};  // with changed properties only
    WIRE_FIELDS(player)
};
struct RoomChanged {
    static constexpr uint8_t Type = 71;
    int32_t player = 0;  // who wrote it
    uint8_t which = 0, maximum = 0, flags = 0;
    RoomTable changed{};
    WIRE_FIELDS(player, which, maximum, flags, changed)
};
struct SceneChanged {
    static constexpr uint8_t Type = 72;
    uint16_t scene = 0;
    std::string name{};
    WIRE_FIELDS(scene, name)
};
struct Called {
    static constexpr uint8_t Type = 73;
    static constexpr bool CanBeUnreliable = true;
    uint16_t scene = 0, view = 0;
    int32_t sender = 0;
    std::string name{};
    std::vector<Value> arguments{};
    WIRE_FIELDS(scene, view, sender, name, arguments)
};
struct Made {
    static constexpr uint8_t Type = 74;
    uint16_t scene = 0, view = 0;
    std::string path{};
    RoomPose pose{};
    WIRE_FIELDS(scene, view, path, pose)
};
struct Unmade {
    static constexpr uint8_t Type = 75;
    uint16_t scene = 0, view = 0;
    WIRE_FIELDS(scene, view)
};
struct OwnerAsked {
    static constexpr uint8_t Type = 76;
    uint16_t scene = 0, view = 0;
    int32_t player = 0;
    WIRE_FIELDS(scene, view, player)
};
struct OwnerGiven {
    static constexpr uint8_t Type = 77;
    uint16_t scene = 0, view = 0;
    int32_t owner = 0, previous = 0;
    WIRE_FIELDS(scene, view, owner, previous)
};
struct OwnerRefused {
    static constexpr uint8_t Type = 78;
    uint16_t scene = 0, view = 0;
    int32_t wanted = 0, owner = 0;
    WIRE_FIELDS(scene, view, wanted, owner)
};
// The answer to a request that another server can grant: there it is to be asked again.
struct Moved {
    static constexpr uint8_t Type = 79;
    std::string server{};  // its address
    WIRE_FIELDS(server)
};

}  // namespace FromService

template <>
struct WireCount<FromService::OwnedView> {
    using Type = uint16_t;
};

// What became of a received message: carried out; well formed but not allowed, which happens when rights change while
// it is under way; or nothing that an honest sender writes.
enum class RoomOutcome { DONE, REFUSED, MALFORMED };

// Reads the message as the one of these types that it is, and hands it to the function, which answers the outcome.
template <class... Messages>
RoomOutcome TakeOneOf(std::span<const uint8_t> bytes, bool isReliable, auto&& function) {
    auto outcome = RoomOutcome::MALFORMED;
    const auto take = [&]<class Message>(TypeTag<Message>) {
        if (bytes.empty() || bytes[0] != Message::Type) return false;
        constexpr bool canBeUnreliable = requires { Message::CanBeUnreliable; };
        RoomReader reader(bytes.subspan(1));
        Message message;
        reader.Read(message);
        if (!reader.IsComplete() || (!isReliable && !canBeUnreliable)) return true;
        outcome = reader.IsFinite() ? function(message) : RoomOutcome::REFUSED;
        return true;
    };
    (take(TypeTag<Messages>()) || ...);
    return outcome;
}
