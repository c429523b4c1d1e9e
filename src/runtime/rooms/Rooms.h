// Playing with others: the one connection to a room service, its lobbies, and the room the player is in.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "runtime/core/Enum.h"
#include "runtime/rooms/CallRules.h"
#include "runtime/rooms/NetPlayer.h"
#include "runtime/rooms/NetView.h"
#include "runtime/rooms/RoomComponent.h"

class RoomLink;

enum class RoomsState { Created, Connecting, Ready, InLobby, InRoom, Disconnected };
DESCRIBE_ENUM(RoomsState, Created, Connecting, Ready, InLobby, InRoom, Disconnected)

enum class RoomLogLevel { ERRORS, INFORMATION };
DESCRIBE_ENUM(RoomLogLevel, ERRORS, INFORMATION)

struct RoomOptions {
    int maxPlayers = 16;          // 1 to 32
    bool visible = true;          // found by filters
    bool open = true;             // takes newcomers
    bool cleanUpOnLeave = false;  // a leaver's buffered calls go
    RoomTable properties;
    std::vector<std::string> lobbyKeys;  // the properties that filters see
};

// Main thread only. Nothing is told, and no call from outside runs, inside a request: notices come to RoomComponents at
// the beginning of a later frame, each after the state that it tells of.
class Rooms {
public:
    // ---- the connection ----

    // To the server in the data asset RoomSettings; without an address there, to the service inside the game. Ends in
    // OnServiceConnected or OnServiceDisconnected.
    static void Connect();
    // Leaves the room, too, or gives up the attempt.
    static void Disconnect(RoomCause cause = RoomCause::Asked);
    // One client and no server: rooms are there as soon as they are created.
    static void SetOffline(bool on);

    static RoomsState State();
    static bool IsConnected();  // from Connect on, also offline
    static bool IsReady();      // greeted by the service; stays true in lobby and room
    static bool IsOffline();
    static bool CanMeetOthers();  // there is a server, and it is not offline: else the player is alone for sure
    static bool IsInLobby();
    static bool IsInRoom();
    static bool IsHost();
    static int PingMs();
    static std::string ServerAddress();
    static std::string Region();

    static void SetNickName(std::string name);  // cut to 64 bytes; kept over connections
    static const std::string& NickName();
    static void SetSendRate(int timesPerSecond);
    // How long the server may be silent; after ten seconds it has given the player up itself.
    static void SetTimeoutMs(int milliseconds);
    static void SetLogLevel(RoomLogLevel level);
    static void SetObservedRate(int /*timesPerSecond*/) {}  // nothing is observed
    static void KeepAlive();  // called by work that blocks the main thread for a second or more

    // ---- finding a room; each answers whether the request was sent ----

    static bool JoinLobby(const std::string& name = "");
    // Enters the oldest fitting room, or ends in OnRandomJoinFailed. Filters: see RoomFilter. Where many servers are one
    // service, rooms of the server that was asked come first.
    static bool FindRoom(const std::string& filter, int maxPlayers = 16, const std::string& lobby = "");
    // This one and the next end in OnRoomJoined or OnJoinByNameFailed.
    static bool JoinRoom(const std::string& name);
    static bool CreateRoom(const std::string& name = "", const RoomOptions& options = {},
                           const std::string& lobby = "");
    static void LeaveRoom();

    // ---- in the room; empty outside of one ----

    static std::string RoomName();
    static int MaxPlayers();
    static bool IsVisible();
    static bool IsOpen();
    static const RoomTable& Properties();
    static std::string RoomScene();
    // These by the host only, who reads the new value at once.
    static void SetMaxPlayers(int count);
    static void SetVisible(bool on);
    static void SetOpen(bool on);
    static void SetProperties(const RoomTable& changes);  // other keys stay

    static std::vector<NetPlayerPtr> Players();  // by number
    static int PlayerCount();
    static NetPlayerPtr FindPlayer(int number);
    static NetPlayerPtr LocalPlayer();
    static NetPlayerPtr HostPlayer();
    // The own ones, also before a room is entered. They are emptied when a connection or offline mode begins.
    static void SetPlayerProperties(const RoomTable& changes);

    // ---- by the host ----

    static void Kick(const NetPlayerPtr& player);
    // All clients load it, later joiners too. Messages wait until it is in place.
    static void LoadRoomScene(const std::string& name);
    // A clone of a packaged template with a NetView on its root, on all machines.
    static SceneObject* CreateRoomObject(const std::string& path, Vec3 position, Quat rotation);
    static void DestroyRoomObject(SceneObject& object);  // by the owner of its view, too

    // The component implements OwnershipListener.
    static void AddOwnershipListener(OwnershipListener& listener);
    static void RemoveOwnershipListener(OwnershipListener& listener);

    // Number of the player whose call is being run, else -1.
    static int Caller();

    // Which calls there are; given by the game before it begins.
    static void SetCalls(const CallRules& calls);
    // For tests: what Connect goes through.
    static void SetLinkMaker(std::function<std::unique_ptr<RoomLink>()> make);
};
