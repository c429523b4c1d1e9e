/*
 * Carries the client through connection, room and frame. Dispatch takes what the link brings one
 * message at a time, and Drain tells the notices each one raised before it takes the next. While a
 * room waits for its scene both queues stand still, until Flush finds the scene loaded. The end of
 * a room or connection empties the message queue and drops the passing notices. Calls run here, go
 * to the service, or both, depending on their target.
 */
#include "runtime/rooms/RoomClient.h"

#include <thread>

#include "runtime/core/Game.h"
#include "runtime/core/Log.h"
#include "runtime/core/Resources.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"

namespace {

constexpr double LongestConnecting = 10;  // seconds

}  // namespace

static const int phases = [] {
    Game::InPhase(Phase::ROOM_MESSAGES, [] { RoomClient::Get().Dispatch(); });
    Game::InPhase(Phase::ROOM_SENDING, [] { RoomClient::Get().Flush(); });
    Game::InPhase(Phase::ROOM_LIFE, [] { RoomClient::Get().KeepAlive(); });
    Game::WhileQuitting([] { return RoomClient::Get().FinishLines(); });
    return 0;
}();

void RoomClient::Note(const std::string& text) const {
    if (logLevel == RoomLogLevel::INFORMATION) Log::Info("Rooms: " + text);
}

// ---- the connection ----

void RoomClient::Open(std::unique_ptr<RoomLink> link, bool offline) {
    // The news of an old connection's end would end the new one.
    std::erase_if(_notices, [](const Notice& notice) { return notice.kind == Notice::DISCONNECTED; });
    _link = std::move(link);
    _hadLink = true;
    _connectingSince = Time::RealNow();
    isOffline = offline;
    properties = {};
    if (!offline) return;
    // Online this has to wait until the link is open, so Dispatch does it.
    Introduce({});
    TakeArrivals();
}

void RoomClient::ChangeLocalPlayer(const std::string& nick, const RoomTable& changed) {
    nickName = nick;
    properties.Merge(changed);
    if (room) {
        NetPlayer& player = *room->Player(room->own);
        player._nickName = nick;
        player._properties = properties;
    }
    Introduce(changed);
}

// The first time everything is new to the service.
void RoomClient::Introduce(const RoomTable& changed) {
    // Returning before the flag is set loses nothing: changes made until then are in properties,
    // which the first introduction sends whole.
    if (!_link || !_link->IsOpen()) return;
    Send(ToService::Me{nickName, std::exchange(_isIntroduced, true) ? changed : properties});
}

void RoomClient::End(RoomCause cause) {
    if (!_link) return;
    Note("the connection ended: " + ToText(cause));
    const bool wasOffline = std::exchange(isOffline, false);
    ForgetRoom();
    // ForgetRoom does this only when there was a room. The ROOM_LEFT notice it raised is not a
    // passing one, so it stays and is told before the disconnection.
    DropPassing();
    _link->Close();
    _closing.push_back(std::move(_link));
    _isIntroduced = isReady = isInLobby = false;
    _request = 0;
    if (!wasOffline) Tell([cause](RoomComponent& c) { c.OnServiceDisconnected(cause); }, Notice::DISCONNECTED);
}

void RoomClient::LeaveRoom() {
    if (!room) return;
    Send(ToService::Leave{});
    ForgetRoom();
}

void RoomClient::ForgetRoom() {
    if (!room) return;
    // Ownership is noted while the room's tables still exist; they go with the reset below.
    for (NetView* view : NetViews::All()) view->_isMineOutside = view->IsMine();
    if (!room->load.HasBegun()) room->load.Drop();
    room.reset();
    DropPassing();
    Tell([](RoomComponent& c) { c.OnRoomLeft(); }, Notice::ROOM_LEFT);
}

void RoomClient::DropPassing() {
    // Dispatch compares this count to learn that a handler ended the room or connection while it
    // was still going through a batch.
    ++_endings;
    _messages.clear();
    std::erase_if(_notices, [](const Notice& notice) { return notice.kind == Notice::PASSING; });
}

// ---- points of the frame ----

void RoomClient::Dispatch() {
    // Closed links are still received from, so that they can finish. What they bring is thrown
    // away.
    std::erase_if(_closing, [](const auto& link) {
        link->Receive();
        return link->Ended().has_value();
    });
    Drain();
    if (!_link) return;
    if (!_isIntroduced) Introduce({});
    const int endings = _endings;
    for (RoomLink::Arrival& arrival : _link->Receive()) {
        // Unreliable news is dropped during a scene change, not queued, while reliable messages
        // wait their turn.
        if (!arrival.isReliable && room && room->isWaiting) continue;
        _messages.push_back(std::move(arrival));
        Drain();
        if (_endings != endings) return;  // a handler left; what else has come was for the old room or connection
    }
    if (const auto cause = _link->Ended()) End(*cause);
    else if (!isReady && Time::RealNow() - _connectingSince > LongestConnecting) End(RoomCause::NoServer);
    Drain();
}

void RoomClient::Drain() {
    // The condition is tested anew each round, since a notice or message can start the wait or end
    // the room. Notices go first because they belong to messages already taken.
    while (!(room && room->isWaiting)) {
        if (!_notices.empty()) {
            // Moved out and popped before it runs: its handler may leave the room, which erases
            // entries from this very queue.
            const Notice notice = std::move(_notices.front());
            _notices.pop_front();
            notice.tell();
        } else if (!_messages.empty()) {
            const RoomLink::Arrival message = std::move(_messages.front());
            _messages.pop_front();
            Take(message);
        } else return;
    }
}

// Offline the answer is there at once; what it changes can be seen, what it tells comes with the next dispatch.
void RoomClient::TakeArrivals() {
    for (const RoomLink::Arrival& arrival : _link->Receive()) Take(arrival);
}

void RoomClient::Flush() {
    // The first hooks of a scene that was put in place have run now: messages may reach it from the next frame on.
    if (room && room->load.IsDone()) room->isWaiting = false;
    // The 0.99 leaves some slack for frame times. At a rate of 60 a flush is due after 16.5 ms, so
    // a frame slightly shorter than 1/60 s does not put it off to the next one.
    if (!_link || (Time::RealNow() - _flushedAt) * sendRate < 0.99) return;
    _flushedAt = Time::RealNow();
    _link->Flush();
}

void RoomClient::KeepAlive() {
    if (_link) _link->KeepAlive();
}

// True as long as a closed link has not ended. It can be called repeatedly: without a link End
// returns at once, and the short sleep keeps the repetition from spinning.
bool RoomClient::FinishLines() {
    End(RoomCause::Asked);
    for (const auto& link : _closing) link->Receive();
    std::erase_if(_closing, [](const auto& link) { return link->Ended().has_value(); });
    if (!_closing.empty()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    return !_closing.empty();
}

// ---- notices ----

void RoomClient::Tell(std::function<void(RoomComponent&)> notice, Notice::Kind kind) {
    _notices.push_back({kind, [notice = std::move(notice)] {
                            // Receivers are looked up when the notice is told, not when it is
                            // raised. Sorting by object number gives a fixed order between
                            // objects, and the copied Refs let the loop notice components that an
                            // earlier handler destroyed or stopped.
                            auto components = SceneObject::FindAll<RoomComponent>();
                            std::stable_sort(components.begin(), components.end(),
                                             [](auto* a, auto* b) { return a->Object().Id() < b->Object().Id(); });
                            for (const Ref<RoomComponent>& component :
                                 std::vector<Ref<RoomComponent>>(components.begin(), components.end()))
                                if (component && component->IsRunning())
                                    Log::Guarded([&] { notice(*component); }, component.Get());
                        }});
}

void RoomClient::TellListeners(int view, std::function<void(OwnershipListener&, NetView&)> notice) {
    _notices.push_back({Notice::PASSING, [this, view = Ref<NetView>(NetViews::Find(view)), notice = std::move(notice)] {
                            // A copy, as a handler may add or remove listeners. The view is
                            // checked before each one, because a handler may also destroy it.
                            for (const auto& listener : std::vector(listeners))
                                if (listener && view) Log::Guarded([&] { notice(*listener, *view); });
                        }});
}

void RoomClient::TellSubscribers(NetView* view, std::function<void(ViewSubscriber&, NetView&)> notice) {
    if (!view || view->_subscribers.empty()) return;
    _notices.push_back({Notice::PASSING, [view = Ref<NetView>(view), notice = std::move(notice)] {
                            if (!view) return;
                            for (const auto& subscriber : std::vector(view->_subscribers))
                                if (subscriber && view) Log::Guarded([&] { notice(*subscriber, *view); });
                        }});
}

// ---- calls ----

void RoomClient::Call(NetView& view, const std::string& name, CallTarget target, bool isReliable,
                      const std::vector<Value>& arguments) {
    const CallRule* rule = calls->Find(name);
    // Checked before anything else, so a malformed call fails in the same way outside a room,
    // where it would only run here.
    const bool canTravel = std::all_of(arguments.begin(), arguments.end(), [](const Value& v) { return CanTravel(v); });
    if (!rule || !rule->Fits(arguments) || !canTravel)
        return Log::Error("There is no remote call " + name + " of this form", &view);
    const bool isHost = room && room->IsHost();
    if (room && !isHost && rule->sender == CallSender::HOST) return Note("only the host calls " + name);

    const bool isForMe = target == CallTarget::HOST && isHost;
    if (room && !isForMe && room->CanSendFor(view.Id())) {
        const bool isKept = target == CallTarget::ALL_BUFFERED_VIA_SERVER;
        Send(ToService::Call{room->scene, uint16_t(view.Id()), uint8_t(target), name, arguments}, isReliable || isKept);
    }
    // ALL runs here at once, without waiting for the service; the other targets run here only when
    // a message brings them. Outside a room ALL still runs, with -1 as the caller, while HOST does
    // nothing because nobody is host.
    if (isForMe || target == CallTarget::ALL) Run(view, name, arguments, room ? room->own : -1, isReliable);
}

// On the first component that describes the operation.
void RoomClient::Run(NetView& view, const std::string& name, const std::vector<Value>& arguments, int sender,
                     bool isReliable) {
    for (const auto& component : view.Object().Components()) {
        const Operation* operation = component->IsDoomed() ? nullptr : component->DescribedClass().FindOperation(name);
        if (!operation) continue;
        // Put back afterwards, so that an operation which triggers another call finds its own
        // caller again.
        const int before = std::exchange(caller, sender);
        bool fits = true;
        Log::Guarded([&] { fits = operation->Call(PlaceOf(*component), arguments); }, component.get());
        caller = before;
        if (!fits && isReliable) Log::Warning("The arguments do not fit the operation " + name, &view);
        return;
    }
    if (isReliable) Log::Warning("No component has the operation " + name, &view);
}

void RoomClient::GiveOwner(NetView& view, int player) {
    if (!room || !room->CanSendFor(view.Id())) return;
    if (!room->IsHost() && !view.IsMine()) return Note("only its owner and the host give a view away");
    // From now on OwnerOf names the new owner, before the service has answered. The answer takes
    // the entry out again.
    room->transfers[view.Id()].push_back(player);
    Send(ToService::GiveOwner{room->scene, uint16_t(view.Id()), player});
}

// ---- room objects ----

SceneObject* RoomClient::Make(int id, const std::string& path, const RoomPose& pose,
                              const std::function<void()>& beforeHooks) {
    auto* source = Resources::Load<NetView>(path);
    // One with a number of its own is there once: a host who tells anything could put a second in its place.
    if (!source || source->Id()) {
        Log::Error("There is no template \"" + path + "\" with a network view for room objects");
        return nullptr;
    }
    SceneObject& original = source->Object();
    const bool isActive = original.IsActiveSelf();
    // A clone of an inactive template starts inactive, so no hook runs before number and
    // registration are in place. The template is shared, so its own state is restored at once.
    original.SetActive(false);
    NetView* made = Clone(source, pose.position, pose.rotation);
    original.SetActive(isActive);
    made->_id = id;
    NetViews::Enter(*made);
    if (beforeHooks) beforeHooks();
    made->Object().SetActive(isActive);
    return &made->Object();
}

// Goes round the range, starting behind the number used last, so that a freed number is not reused
// at once. A new room starts with lastObject at LastRoomObject: the first step wraps to
// FirstRoomObject. Gives 0 when every number is taken, and needs a room.
int RoomClient::FreeObjectId() {
    constexpr int count = LastRoomObject - FirstRoomObject + 1;
    for (int i = 1; i <= count; ++i) {
        const int id = FirstRoomObject + (room->lastObject - FirstRoomObject + i) % count;
        if (!NetViews::Find(id)) return room->lastObject = id;
    }
    return 0;
}
