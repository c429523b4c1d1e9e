// An event with lasting and one-shot handlers; both may be added from any thread.
#pragma once

#include <mutex>

#include "runtime/core/Event.h"

namespace TovakEngine {

template <class... Args>
class AutoEvent {
public:
    // One of the two lists of handlers.
    class Handlers {
    public:
        void Add(Callback<void(Args...)> handler) {
            std::lock_guard lock(_mutex);
            _event.Add(std::move(handler));
        }
        void Remove(const Callback<void(Args...)>& handler) {
            std::lock_guard lock(_mutex);
            _event.Remove(handler);
        }

    private:
        friend class AutoEvent;
        Event<Args...> Copy() {
            std::lock_guard lock(_mutex);
            return _event;
        }
        Event<Args...> Take() {
            std::lock_guard lock(_mutex);
            return _event.Take();
        }

        std::mutex _mutex;
        Event<Args...> _event;
    };

    Handlers _pOnEvent;      // run at every raise
    Handlers _pOnNextEvent;  // run at the next one only, behind the others

    void OnEvent(Args... args) {
        _pOnEvent.Copy()(args...);
        _pOnNextEvent.Take()(args...);
    }
};

}  // namespace TovakEngine
