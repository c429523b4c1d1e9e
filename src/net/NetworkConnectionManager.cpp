/*
 * Keeps a state of its own in step with the room service and passes requests on to it. Entering
 * CONNECTING_TO_SERVER through SwitchToState opens the line; from then on EachFrame asks NextState
 * what the service has reached and switches when that differs, which rebuilds the info text and
 * tells the listeners. Joining a lobby or a room therefore doesn't set the state itself: the
 * request goes to Rooms, and the state follows once EachFrame sees the result. To join a room by
 * name one connects, joins a lobby and then asks for the room.
 */
#include "net/NetworkConnectionManager.h"

#include "net/RoomProperties.h"
#include "persistence/InternetCheckFacade.h"
#include "platform/streaming/VistrelFacade.h"
#include "progression/ControllerPlayerProfile.h"

DESCRIBE(NetworkConnectionManager, NetBehaviourTovak, _maxPlayersPerRoom, _tovakDebugLogging, _serviceLogLevel,
         MessageReceive_Any_InfoTickerMessage)

namespace {

constexpr const char* CustomLobby = "zorivedSkillBased";

}  // namespace

// ---- life ----

bool NetworkConnectionManager::TakesPlaceOf(NetworkConnectionManager&) {
    ::Log::Warning("Launcher instance already exists, overwriting this with a new one, this could be bad", this);
    return true;
}

void NetworkConnectionManager::OnCreation() {
    NetBehaviourTovak::OnCreation();
    Object().KeepAcrossScenes();
    Rooms::SetLogLevel(_serviceLogLevel);
    Rooms::SetTimeoutMs(65535);
    Log("Creating default room options instance.");
    // The size comes from a virtual method, so a derived class can decide it; CreateRandomRoom
    // asks again before each room.
    _roomOptionsDefault.maxPlayers = _pMaxPlayersPerRoom();
    _roomOptionsDefault.properties = {{ROOM_PROPERTY_INPROGRESS, 0}};
    _roomOptionsDefault.lobbyKeys = {ROOM_PROPERTY_INPROGRESS};
    // Whoever takes over has no place in the room of the player before.
    TovakEngine::VistrelFacade::_OnLoggedInProfileChanged.Add(this, &NetworkConnectionManager::DisconnectFromServer);
}

// Does nothing when the state is already WAIT_FOR_CONNECT_REQUEST.
void NetworkConnectionManager::OnDestruction() { DisconnectFromServer(); }

void NetworkConnectionManager::Log(const std::string& message, Log::Kind level) const {
    // Silences errors and warnings as well, but only those that come through this method; what
    // goes straight to ::Log is still written.
    if (!_tovakDebugLogging) return;
    const std::string text = "NetworkConnectionManager - " + message;
    if (level == Log::Kind::ERROR) ::Log::Error(text, this);
    else if (level == Log::Kind::WARNING) ::Log::Warning(text, this);
    else ::Log::Info(text, this);
}

// ---- state ----

void NetworkConnectionManager::SwitchToState(eState newState, RoomCause cause) {
    // Stored before all else, because DescribeState reads it. The event comes last, so listeners
    // find both the state and the info text up to date.
    _state = newState;
    Log("Internal State Change: " + ToText(newState));
    if (newState == eState::CONNECTING_TO_SERVER) {
        Rooms::SetOffline(false);
        SetPlayerName(ControllerPlayerProfile::_pInstance()->_pPlayerName());
        // In any other state of the service a connection exists or is under way, and NextState
        // picks up its progress in the coming frames.
        if (Rooms::State() == RoomsState::Created || Rooms::State() == RoomsState::Disconnected) {
            Log("Peer Created but not connected, attempting to connect to server now");
            Rooms::Connect();
        }
    }
    // The cause matters only here; for the other states it is ignored. In offline mode the state
    // changes without a call to Disconnect.
    if (newState == eState::WAIT_FOR_CONNECT_REQUEST && !_pIsInOfflineMode()) Rooms::Disconnect(cause);
    // The text is a snapshot taken at a change of state. Players or properties that change while
    // the state stays IN_ROOM don't rebuild it.
    _infoText = DescribeState();
    _OnInternalStateChange(_state);
}

void NetworkConnectionManager::EachFrame() {
    // A change found here was not asked for through DisconnectFromServer, so a line that ends this
    // way is closed with Timeout instead of Asked.
    if (const eState next = NextState(); next != _state) SwitchToState(next, RoomCause::Timeout);
    NetworkInfoTicker::AgeMessages();
}

bool NetworkConnectionManager::_pIsWayToRoomsOpen() {
    return !Rooms::CanMeetOthers() || TovakEngine::InternetCheckFacade::_pIsOnline();
}

NetworkConnectionManager::eState NetworkConnectionManager::NextState() const {
    using enum eState;
    // Waiting is left only by a request that calls SwitchToState. Without this line a service that
    // is still connected would pull the state back up by itself.
    if (_state == WAIT_FOR_CONNECT_REQUEST) return _state;
    const bool isUp = _pIsWayToRoomsOpen();
    // Not being connected yet is no failure while connecting: only a closed way to the rooms gives
    // up, otherwise the state holds until the service is ready.
    if (_state == CONNECTING_TO_SERVER)
        return !isUp ? WAIT_FOR_CONNECT_REQUEST : _pIsConnectedAndReady() ? CONNECTED_TO_SERVER : _state;
    // Past connecting, a lost connection does count, and leads back to waiting.
    if (!isUp || !_pIsConnected()) return WAIT_FOR_CONNECT_REQUEST;
    // From the room one goes on to the lobby, from the lobby to the room.
    if (_pIsInRoom()) return IN_ROOM;
    if (_pIsInLobby()) return LOBBY;
    // Connected, but not ready and in neither a room nor a lobby, also ends in waiting, and
    // SwitchToState then closes the line.
    return _pIsConnectedAndReady() ? CONNECTED_TO_SERVER : WAIT_FOR_CONNECT_REQUEST;
}

std::string NetworkConnectionManager::DescribeState() const {
    const std::string name = "\n\nPlayer Name: " + _pPlayerName();
    const std::string place = name + "\nServer Address: " + Rooms::ServerAddress() + "\n\nRegion: " + Rooms::Region();
    switch (_state) {
        case eState::WAIT_FOR_CONNECT_REQUEST:
            return "STATE: NOT CONNECTED\n\nInternet Connection Present: " +
                   ToText(TovakEngine::InternetCheckFacade::_pIsOnline()) +
                   "\nTovak Network Manager Present: " + ToText(_pProjectHasMpSupport()) +
                   "\nPlayer Name: " + _pPlayerName();
        case eState::CONNECTING_TO_SERVER:
            return "STATE: CONNECTING TO SERVER" + name + "\n\nConnection Status:" + ToText(Rooms::State());
        case eState::CONNECTED_TO_SERVER: return "STATE: CONNECTED TO SERVER" + place;
        case eState::LOBBY:
            return "STATE: IN LOBBY" + place +
                   "\n\nYou are in a lobby but not yet in a room,"
                   "\nThis is when you can see, join, search for or create rooms to join";
        // Only the room needs loops over players and properties, so its text is put together after
        // the switch.
        case eState::IN_ROOM: break;
    }
    std::string text = "STATE: IN ROOM" + place + "\n\nRoom Name: " + Rooms::RoomName() +
                       "\n\nRoom Members: " + std::to_string(_pNumberOfPlayersInRoom()) + " / " +
                       std::to_string(Rooms::MaxPlayers());
    for (const NetPlayerPtr& player : _pPlayersInRoom())
        text += "\n - " + player->NickName() + (player->IsHost() ? " [HOST]" : "");
    text += "\n\nCustom Properties: ";
    for (const RoomTable::Entry& entry : Rooms::Properties()) text += "\n" + entry.key + " - " + ToText(entry.value);
    return Rooms::Properties().IsEmpty() ? text + "\nNONE" : text;
}

// ---- requests ----

bool NetworkConnectionManager::IsReadyOrComplain() const {
    // Shared by the requests that need a ready server. They join it to the service call with &&,
    // so the service isn't asked when this fails.
    if (_pIsConnectedAndReady()) return true;
    Log("Request ignored, we are not connected to the server, do this first.", Log::Kind::ERROR);
    return false;
}

void NetworkConnectionManager::DisconnectFromServer() {
    // The check keeps a repeated call from disconnecting and telling the listeners again. The
    // default cause, Asked, marks the end as wanted.
    if (_state != eState::WAIT_FOR_CONNECT_REQUEST) SwitchToState(eState::WAIT_FOR_CONNECT_REQUEST);
}

void NetworkConnectionManager::SetPlayerName(const std::string& name) {
    Rooms::SetNickName(name);
    // Logs the name as the service now gives it back, not the argument.
    Log("Setting Player name to be: " + _pPlayerName());
}

bool NetworkConnectionManager::JoinLobbyDefault() {
    Log("Request To Join Default Lobby Recieved");
    return IsReadyOrComplain() && Rooms::JoinLobby();
}
bool NetworkConnectionManager::JoinCustomLobby() {
    Log("Request To Join Custom Lobby Recieved");
    return IsReadyOrComplain() && Rooms::JoinLobby(CustomLobby);
}

bool NetworkConnectionManager::JoinRandomRoom(const std::string& filter) {
    Log("Request To Join Random Room Recieved");
    return IsReadyOrComplain() && Rooms::FindRoom(filter, MAX_PLAYERS_PER_ROOM_DEFAULT, CustomLobby);
}

bool NetworkConnectionManager::JoinRoomByName(const std::string& name) {
    // Being in a room is tested first, so that the log names the room to be left rather than a
    // missing lobby.
    if (_pIsInRoom()) {
        Log("Tring to join room but already in a room, exit room and/or wait for exit room callback");
        return false;
    }
    if (!_pIsInLobby()) {
        Log("Tring to join room but but not in lobby, join lobby and/or wait for joined lobby callback");
        return false;
    }
    Log("Request To Join Room By Name Recieved, Name: " + name + ", InLobby - True");
    return Rooms::JoinRoom(name);
}

void NetworkConnectionManager::LeaveRoom() {
    Log("Request To Leave Room Recieved");
    if (_pIsInRoom()) Rooms::LeaveRoom();
    else Log("Request Ignored, we are not in a room.");
}

bool NetworkConnectionManager::CreateRandomRoom() {
    Log("Request To Create Random Room Recieved");
    _roomOptionsDefault.maxPlayers = _pMaxPlayersPerRoom();
    return Rooms::CreateRoom("", _roomOptionsDefault);
}

bool NetworkConnectionManager::CreateRandomRoomWithOptions(const RoomOptions& options) {
    Log("Request To Create Random Room with options Recieved");
    // The caller's options stay as they are; only this copy gets the manager's room size, which
    // replaces any size they had.
    RoomOptions sized = options;
    sized.maxPlayers = _pMaxPlayersPerRoom();
    // Names the same lobby in which JoinRandomRoom looks for a room, so such rooms can be found
    // there.
    return Rooms::CreateRoom("", sized, CustomLobby);
}

bool NetworkConnectionManager::CreateRoomWithProperties(const Ref<RoomProperties>& properties) {
    // Static, so it may be called when there is no manager; this has to be tested before
    // _pInstance is used below.
    if (!_pExists() || !properties) return false;
    RoomOptions options;
    options.maxPlayers = properties->_pMaxSize();
    options.cleanUpOnLeave = properties->_pCleanCacheOnPlayerLeave();
    options.visible = properties->_pVisible();
    // Without a least skill the room carries no skill property at all. A least skill of 0 counts
    // as set and is written.
    if (properties->_pSkillLevelHasBeenSet())
        options.properties.Set(ROOM_PROPERTY_SKILL, properties->_pSkillLevelMin());
    options.properties.Set(ROOM_PROPERTY_INPROGRESS, 0);
    options.lobbyKeys = {ROOM_PROPERTY_SKILL, ROOM_PROPERTY_INPROGRESS};
    // The room is created only from within a lobby; SetRoomOptionsAndCreateRoom tests that and
    // logs an error otherwise.
    return _pInstance()->SetRoomOptionsAndCreateRoom(properties->_pRoomName(), options);
}

bool NetworkConnectionManager::SetRoomOptionsAndCreateRoom(const std::string& roomName, const RoomOptions& options) {
    Log("Request To Create Custom Room Recieved, In Lobby - " + ToText(_pIsInLobby()));
    if (_pIsInLobby()) return Rooms::CreateRoom(roomName, options, CustomLobby);
    Log("Request ignored, we are not in a lobby", Log::Kind::ERROR);
    return false;
}

// ---- by the host ----

bool NetworkConnectionManager::IsHostInRoomOrComplain() const {
    // Both complaints fall through to the false at the end; only a host who is in a room gets
    // true. Not being the host is reported first, as a warning, the missing room as an error.
    if (!_pIsMaster())
        Log("We are not the host, Request ignored. Sort out your code to not call unless you are master client",
            Log::Kind::WARNING);
    else if (!_pIsInRoom()) Log("Request ignored, we are not in a room", Log::Kind::ERROR);
    else return true;
    return false;
}

void NetworkConnectionManager::LockAndHideCurrentRoom() {
    Log("Request to Hide room recieved");
    if (!IsHostInRoomOrComplain()) return;
    // Each flag is written only while it still has to change, so a second call leaves the room
    // alone.
    if (Rooms::IsVisible()) Rooms::SetVisible(false);
    if (Rooms::IsOpen()) Rooms::SetOpen(false);
}

void NetworkConnectionManager::KickPlayer(const std::string& nickName) {
    Log("Request to kick player recieved: " + nickName);
    if (!IsHostInRoomOrComplain()) return;
    // Names needn't be unique: the first player who bears it is kicked, and the search ends there.
    for (const NetPlayerPtr& player : _pPlayersInRoom())
        if (player->NickName() == nickName) return Rooms::Kick(player);
    Log("Player with name " + nickName + " not found, no-one was kicked");
}

void NetworkConnectionManager::LoadLevelOverNetwork(const std::string& sceneName) {
    if (_pIsMaster()) Rooms::LoadRoomScene(sceneName);
    else Log("non host trying to load scene over the network, only the master client can do this", Log::Kind::WARNING);
}

// ---- properties ----

void NetworkConnectionManager::WriteRoomProperties(const RoomTable& properties) {
    // The property methods are static and have no instance for the member Log, so they write to
    // ::Log, whatever _tovakDebugLogging says. An empty table is dropped without a word.
    if (properties.IsEmpty()) return;
    if (_pIsInRoom()) Rooms::SetProperties(properties);
    else ::Log::Warning("NetworkConnectionManager - request to change a room property when not in a room.");
}

Value NetworkConnectionManager::ReadRoomProperty(const std::string& key) {
    // The key is put into the table with an empty value, so the Find at the end has an entry to
    // return even when the room doesn't know the key. Outside a room ReadRoomProperties has
    // already warned, hence the second test before warning here.
    RoomTable wanted{{key, {}}};
    if (!ReadRoomProperties(wanted) && _pIsInRoom())
        ::Log::Warning("NetworkConnectionManager - requested property key not found in room custom props: " + key);
    return *wanted.Find(key);
}

bool NetworkConnectionManager::ReadRoomProperties(RoomTable& properties) {
    if (properties.IsEmpty()) return false;
    if (!_pIsInRoom()) {
        ::Log::Warning("NetworkConnectionManager - request to read a room property when not in a room.");
        return false;
    }
    bool areAllThere = true;
    // Gathered apart and written back after the loop, so that the table isn't changed while it is
    // walked. If C0 and RS are asked for and the room has only C0, C0 is filled in, RS keeps the
    // caller's value, and the result is false.
    RoomTable found;
    for (const RoomTable::Entry& entry : properties) {
        const Value* const value = Rooms::Properties().Find(entry.key);
        if (value) found.Set(entry.key, *value);
        else areAllThere = false;
    }
    for (const RoomTable::Entry& entry : found) properties.Set(entry.key, entry.value);
    return areAllThere;
}

// ---- the ticker ----

void NetworkConnectionManager::MessageSend_All_InfoTickerMessage(const std::string& message,
                                                                 NetworkInfoTicker::ELogType type) {
    // Sent as not reliable, so a line of news may get lost. The type travels as its number in one
    // byte.
    if (_pNetView())
        _pNetView()->Call("MessageReceive_Any_InfoTickerMessage", CallTarget::ALL, false, message, uint8_t(type));
}
void NetworkConnectionManager::MessageReceive_Any_InfoTickerMessage(const std::string& message, uint8_t type) {
    // The byte may hold a number that is no ELogType, such as 9; NetworkInfoTicker::Log turns
    // those away.
    NetworkInfoTicker::Log(message, NetworkInfoTicker::ELogType(type));
}
