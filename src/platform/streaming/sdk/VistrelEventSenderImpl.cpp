/*
 * Moves the service's events to the game's receiver. AddVistrelEvent parses the JSON on the
 * calling thread and queues the event; DispatchEventsToGameApp takes events out on the main thread
 * and calls the receiver method that fits the event id. Both sides meet only in the state behind
 * Get().
 */
#include "platform/streaming/sdk/VistrelEventSenderImpl.h"

#include <deque>

#include "platform/streaming/sdk/SdkProvider.h"
#include "platform/streaming/sdk/VslLog.h"
#include "runtime/core/Json.h"
#include "runtime/data/JsonRecord.h"

namespace Vistrel {

DESCRIBE(Event::VistrelEvent, void, eventId, eventMsg)

namespace {

// Many threads add, without waiting for each other; the main thread takes.
class EventQueue {
public:
    // When another thread was faster, compare_exchange_weak writes the newer top into
    // added->previous, so the empty loop simply tries again with the right link.
    void Add(Event::VistrelEvent event) {
        auto* added = new Arrival{std::move(event), _latest.load()};
        while (!_latest.compare_exchange_weak(added->previous, added)) {
        }
    }
    // For one thread only, as _inOrder has no lock. The exchange detaches the whole chain, newest
    // first, and push_front turns it round: C, B, A becomes A, B, C. Later arrivals are fetched
    // only once these are used up, which keeps the order.
    std::optional<Event::VistrelEvent> Take() {
        if (_inOrder.empty())
            for (std::unique_ptr<Arrival> next(_latest.exchange(nullptr)); next; next.reset(next->previous))
                _inOrder.push_front(std::move(next->event));
        if (_inOrder.empty()) return std::nullopt;
        auto first = std::move(_inOrder.front());
        _inOrder.pop_front();
        return first;
    }

private:
    struct Arrival {
        Event::VistrelEvent event;
        Arrival* previous;
    };
    std::atomic<Arrival*> _latest = nullptr;
    std::deque<Event::VistrelEvent> _inOrder;
};

struct State {
    EventQueue eventQueue;
    Ref<Event::VistrelEventReceiver> gameAppEventReceiver;
};
// Never deleted, so a service thread that reports while the program exits still finds the queue.
State& Get() {
    static State& state = *new State();
    return state;
}

template <class Record>
bool TryRead(const std::string& text, const char* what, Record& record) {
    try {
        JsonRecord::Read(text, record);
        return true;
    } catch (const JsonError& e) {
        Log::Error("VistrelEventSenderImpl " + std::string(what) + " cannot be read: " + e.what());
        return false;
    }
}

void DispatchUserState(const std::string& message, Event::VistrelEventReceiver& receiver) {
    VistrelSdk::VistrelSdkState state;
    if (!TryRead(message, "user state", state)) return;
    // A profile without an id is none, whatever else it says.
    for (auto* profile : {&state.currentProfile, &state.previousProfile})
        if (!*profile) *profile = {};
    // Comes before the receiver is told, so the game's handler runs after the update.
    if (VistrelEventSenderImpl::WasLoggedIn(state) || VistrelEventSenderImpl::WasLoggedOut(state))
        SdkProvider::GetSdk().UpdateCrashReporterConfig();
    receiver.OnUserStateChange(state);
}

void Dispatch(const Event::VistrelEvent& event, Event::VistrelEventReceiver& receiver) {
    VslLog::Log("VistrelEventSenderImpl " + event.eventId);
    if (event.eventId == Event::ON_VISTREL_UI_HIDDEN) {
        VslLog::Log("VistrelEventSenderImpl ON_VISTREL_UI_HIDDEN");
        receiver.OnVistrelUIHidden();
    } else if (event.eventId == Event::ON_USER_STATE_CHANGE) {
        VslLog::Log("VistrelEventSenderImpl ON_USER_STATE_CHANGE");
        DispatchUserState(event.eventMsg, receiver);
    } else if (event.eventId == Event::ON_VISTREL_UI_VISIBLE) {
        VslLog::Log("VistrelEventSenderImpl ON_VISTREL_UI_VISIBLE");
        receiver.OnVistrelUIVisible();
    } else Log::Error("VistrelEventSenderImpl unknown event \"" + event.eventId + "\"");
}

}  // namespace

void Event::RegisterEventReceiver(const Ref<VistrelEventReceiver>& receiver) {
    VistrelEventSenderImpl::RegisterEventReceiver(receiver);
}

void VistrelEventSenderImpl::RegisterEventReceiver(const Ref<Event::VistrelEventReceiver>& receiver) {
    Get().gameAppEventReceiver = receiver;
}

// Text that cannot be read is logged and dropped; it never reaches the queue.
void VistrelEventSenderImpl::AddVistrelEvent(const std::string& text) {
    Event::VistrelEvent event;
    if (TryRead(text, "event", event)) Get().eventQueue.Add(std::move(event));
}

void VistrelEventSenderImpl::DispatchEventsToGameApp() {
    // The receiver is looked up again for each event, since a handler may replace or clear it.
    // Checking it before Take() leaves the remaining events queued when there is none.
    while (Get().gameAppEventReceiver) {
        const auto event = Get().eventQueue.Take();
        if (!event) return;
        Dispatch(*event, *Get().gameAppEventReceiver);
    }
}

}  // namespace Vistrel
