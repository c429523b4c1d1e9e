// The line to the other players: one for the whole run.
#pragma once

#include "engine/core/ControllerBase.h"
#include "net/NetBehaviourTovak.h"
#include "net/NetworkInfoTicker.h"
#include "runtime/core/Event.h"
#include "runtime/rooms/Rooms.h"

class RoomProperties;

// Follows the service's own state, frame by frame. Where a room comes from is up to the derived class.
class NetworkConnectionManager : public ControllerBase<NetworkConnectionManager, NetBehaviourTovak> {
    DESCRIBED(NetworkConnectionManager)
public:
    enum class eState {
        WAIT_FOR_CONNECT_REQUEST = 0,
        CONNECTING_TO_SERVER = 1,
        CONNECTED_TO_SERVER = 2,  // neither in a lobby nor in a room
        LOBBY = 3,
        IN_ROOM = 4
    };

    // Names of the room's properties: the match is in progress; the least skill for a developers' room.
    static constexpr const char *ROOM_PROPERTY_INPROGRESS = "C0", *ROOM_PROPERTY_SKILL = "RS";
    static constexpr int MAX_PLAYERS_PER_ROOM_DEFAULT = 16;

    static inline Event<eState> _OnInternalStateChange;

    // ---- questions for everybody, at any time ----

    static bool _pProjectHasMpSupport() { return _pExists(); }  // without it the game is played alone
    static bool _pIsWayToRoomsOpen();                           // alone no internet is needed
    static bool _pIsConnected() { return Rooms::IsConnected(); }
    static bool _pIsConnectedAndReady() { return Rooms::IsReady(); }
    static bool _pIsInLobby() { return Rooms::IsInLobby(); }
    static bool _pIsInRoom() { return Rooms::IsInRoom(); }
    static bool _pIsInOfflineMode() { return Rooms::IsOffline(); }
    static bool _pIsInOnlineMode() { return !Rooms::IsOffline(); }
    static bool _pIsMaster() { return Rooms::IsHost(); }  // this machine is the room's host
    static int _pPingTimeMs() { return Rooms::PingMs(); }
    static std::string _pServerAddress() { return Rooms::ServerAddress(); }
    static RoomsState _pConnectionState() { return Rooms::State(); }
    static const std::string& _pPlayerName() { return Rooms::NickName(); }
    static NetPlayerPtr _pLocalPlayer() { return Rooms::LocalPlayer(); }
    static int _pLocalPlayerActorNumber() { return NumberOf(Rooms::LocalPlayer()); }  // -1: none
    static NetPlayerPtr _pMasterPlayer() { return Rooms::HostPlayer(); }
    static int _pMasterPlayerActorNumber() { return NumberOf(Rooms::HostPlayer()); }
    static std::vector<NetPlayerPtr> _pPlayersInRoom() { return Rooms::Players(); }
    static int _pNumberOfPlayersInRoom() { return Rooms::PlayerCount(); }
    static int _pMaxRoomSize() {
        return _pExists() ? _pInstance()->_pMaxPlayersPerRoom() : MAX_PLAYERS_PER_ROOM_DEFAULT;
    }
    static NetPlayerPtr FindPlayerInRoomByActorNumber(int number) { return Rooms::FindPlayer(number); }

    eState _pState() const { return _state; }
    const std::string& _pInfoText() const { return _infoText; }  // for those who make the game
    virtual int _pMaxPlayersPerRoom() const { return _maxPlayersPerRoom; }

    // ---- requests; false, with a line in the log, when they don't fit the present state ----

    virtual void RequestConnectToServer() = 0;
    void DisconnectFromServer();
    void SetPlayerName(const std::string& name);
    bool JoinLobbyDefault();
    bool JoinCustomLobby();
    // Filters: see RoomFilter. The outcome comes as a notice.
    bool JoinRandomRoom(const std::string& filter);
    bool JoinRoomByName(const std::string& name);
    void LeaveRoom();
    bool CreateRandomRoom();
    bool CreateRandomRoomWithOptions(const RoomOptions& options);
    static bool CreateRoomWithProperties(const Ref<RoomProperties>& properties);
    bool SetRoomOptionsAndCreateRoom(const std::string& roomName, const RoomOptions& options);

    // ---- by the host of a room ----

    void LockAndHideCurrentRoom();
    void KickPlayer(const std::string& nickName);
    void LoadLevelOverNetwork(const std::string& sceneName);  // on all machines

    // ---- what the room remembers ----

    static void WriteRoomProperty(const std::string& key, Value value) {
        WriteRoomProperties({{key, std::move(value)}});
    }
    static void WriteRoomProperties(const RoomTable& properties);
    static Value ReadRoomProperty(const std::string& key);  // none when it is missing
    // Fills in what is there; false when something is missing.
    static bool ReadRoomProperties(RoomTable& properties);

    // To everybody's ticker.
    void MessageSend_All_InfoTickerMessage(const std::string& message, NetworkInfoTicker::ELogType type);
    virtual void MessageReceive_Any_InfoTickerMessage(const std::string& message, uint8_t type);

    void OnCreation() override;
    void EachFrame() override;
    void OnDestruction() override;

protected:
    bool TakesPlaceOf(NetworkConnectionManager& first) override;

    virtual void Log(const std::string& message, Log::Kind level = ::Log::Kind::INFORMATION) const;
    void SwitchToState(eState newState, RoomCause cause = RoomCause::Asked);  // should the line end with it

    RoomOptions _roomOptionsDefault;

private:
    static int NumberOf(const NetPlayerPtr& player) { return player ? player->Number() : -1; }
    eState NextState() const;
    std::string DescribeState() const;
    bool IsReadyOrComplain() const;
    bool IsHostInRoomOrComplain() const;

    int _maxPlayersPerRoom = MAX_PLAYERS_PER_ROOM_DEFAULT;  // authored, as these
    bool _tovakDebugLogging = true;                         // tells what it does
    RoomLogLevel _serviceLogLevel = RoomLogLevel::ERRORS;

    eState _state = eState::WAIT_FOR_CONNECT_REQUEST;
    std::string _infoText;
};
DESCRIBE_ENUM(NetworkConnectionManager::eState, WAIT_FOR_CONNECT_REQUEST, CONNECTING_TO_SERVER, CONNECTED_TO_SERVER,
              LOBBY, IN_ROOM)
