// What lies behind Rooms and NetView: the connection, and the room as this client knows it.
#pragma once

#include <deque>
#include <functional>
#include <map>

#include "runtime/core/Scenes.h"
#include "runtime/rooms/RoomLink.h"
#include "runtime/rooms/Rooms.h"

// Own writes that the service has not answered yet. Until the newest one is, what others wrote is older or of no effect.
template <class Key>
class OpenWrites {
public:
    void Add(const Key& key) { ++_open[key]; }
    void Answer(const Key& key) {
        const auto found = _open.find(key);
        if (found != _open.end() && --found->second <= 0) _open.erase(found);
    }
    bool Has(const Key& key) const { return _open.contains(key); }

private:
    std::map<Key, int> _open;
};

struct JoinedRoom {
    std::string name;
    int own = 0, host = 0;
    int maximum = 0;
    uint8_t flags = 0;
    RoomTable properties;
    OpenWrites<uint8_t> openSettings;
    OpenWrites<std::string> openKeys;

    uint16_t scene = 0;
    std::string sceneName;
    SceneLoad load;
    bool isWaiting = false;  // for the scene; so do all messages and notices

    std::map<int, NetPlayerPtr> players;
    std::map<int, int> owners;                 // by view; others are the host's
    std::map<int, std::deque<int>> transfers;  // own ones that are not answered yet
    int lastObject = LastRoomObject;

    NetPlayerPtr Player(int number) const {
        const auto found = players.find(number);
        return found == players.end() ? nullptr : found->second;
    }
    bool IsHost() const { return own == host; }
    int OwnerOf(int view) const;
    // Messages for the old scene's views have no receiver any more; unreliable ones may come from another room.
    bool IsPresent(int ofScene, int view, bool isReliable = true) const {
        return ofScene == scene || (view < FirstSceneView && isReliable);
    }
    bool CanSendFor(int view) const;
    void SetScene(uint16_t number, const std::string& name);
};

class RoomClient {
public:
    static RoomClient& Get() {
        static RoomClient& client = *new RoomClient();
        return client;
    }

    // ---- the connection ----
    void Open(std::unique_ptr<RoomLink> link, bool isOffline);
    void End(RoomCause cause);
    void LeaveRoom();
    template <class Message>
    void Send(const Message& message, bool isReliable = true) {
        if (_link) _link->Send(Pack(message), isReliable);
    }
    template <class Message>
    bool Request(const Message& message) {
        if (!isReady || room || _request) return false;
        _request = Message::Type;
        Send(message);
        if (isOffline) TakeArrivals();
        return true;
    }
    // Everybody hears of it, once there is a service that can.
    void ChangeLocalPlayer(const std::string& nick, const RoomTable& changed);

    // ---- the room ----
    void FollowScene();
    void Call(NetView& view, const std::string& name, CallTarget target, bool isReliable,
              const std::vector<Value>& arguments);
    void GiveOwner(NetView& view, int player);
    // Number, owner and pose are there before the first hook. None when there is no such template.
    SceneObject* Make(int id, const std::string& path, const RoomPose& pose,
                      const std::function<void()>& beforeHooks = {});
    int FreeObjectId();

    // ---- points of the frame ----
    void Dispatch();
    void Flush();
    void KeepAlive();
    bool FinishLines();

    RoomLink* Link() const { return _link.get(); }
    bool HadLink() const { return _hadLink; }
    void Note(const std::string& text) const;

    const CallRules* calls = &NoCalls;
    std::function<std::unique_ptr<RoomLink>()> makeLink;
    std::string nickName, region;
    RoomTable properties;  // of the own player
    bool isOffline = false, isReady = false, isInLobby = false;
    std::optional<JoinedRoom> room;
    std::vector<Ref<OwnershipListener>> listeners;
    int caller = -1;
    int sendRate = 60, timeoutMs = 65535;
    RoomLogLevel logLevel = RoomLogLevel::INFORMATION;

private:
    static inline const CallRules NoCalls;

    struct Notice {
        enum Kind { PASSING, ROOM_LEFT, DISCONNECTED } kind;  // passing ones end with the room or connection
        std::function<void()> tell;
    };

    void Introduce(const RoomTable& changed);
    void Drain();
    void TakeArrivals();
    void Take(const RoomLink::Arrival& arrival);
    void ForgetRoom();
    void DropPassing();

    void On(const FromService::Ready& message);
    void On(const FromService::InLobby& message);
    void On(const FromService::Failed& message);
    void On(const FromService::Entered& message);
    void On(const FromService::PlayerEntered& message);
    void On(const FromService::PlayerLeft& message);
    void On(const FromService::PlayerChanged& message);
    void On(const FromService::RoomChanged& message);
    void On(const FromService::SceneChanged& message);
    void On(const FromService::Called& message, bool isReliable);
    void On(const FromService::Made& message);
    void On(const FromService::Unmade& message);
    void On(const FromService::OwnerAsked& message);
    void On(const FromService::OwnerGiven& message);
    void On(const FromService::OwnerRefused& message);

    void Run(NetView& view, const std::string& name, const std::vector<Value>& arguments, int sender, bool isReliable);
    // To all room components, to listeners, to the subscribers of a view. They are told after the present message.
    void Tell(std::function<void(RoomComponent&)> notice, Notice::Kind kind = Notice::PASSING);
    void TellListeners(int view, std::function<void(OwnershipListener&, NetView&)> notice);
    void TellSubscribers(NetView* view, std::function<void(ViewSubscriber&, NetView&)> notice);

    std::unique_ptr<RoomLink> _link;
    std::vector<std::unique_ptr<RoomLink>> _closing;  // until what was sent has gone out
    bool _hadLink = false, _isIntroduced = false;
    uint8_t _request = 0;  // type of the one under way
    int _endings = 0;      // of rooms and connections
    double _connectingSince = 0, _flushedAt = 0;
    std::deque<Notice> _notices;              // of what has been taken already
    std::deque<RoomLink::Arrival> _messages;  // to be taken after them
};
