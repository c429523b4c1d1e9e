// A list of handlers that are called together.
#pragma once

#include <memory>
#include <vector>

#include "runtime/core/Callback.h"

// Handlers run in the order of adding, on the list as it was when the call began; one whose object is gone is
// skipped. An exception in a handler skips the rest and goes to the caller. Arguments may be references.
template <class... Args>
class Event {
public:
    using Handler = Callback<void(Args...)>;

    void Add(Handler handler) {
        if (!handler) return;
        Handlers& handlers = Own();
        std::erase_if(handlers, [](const Handler& h) { return !h; });
        handlers.push_back(std::move(handler));
    }
    template <class T, class Operation, class... Bound>
    void Add(T* object, Operation operation, Bound... bound) {
        Add(Handler(object, operation, std::move(bound)...));
    }

    // Nothing when an equal one is there: for what is set up again with each start of the game.
    void AddOnce(const Handler& handler) {
        if (!_handlers || std::find(_handlers->begin(), _handlers->end(), handler) == _handlers->end()) Add(handler);
    }

    // Takes the last equal one out, or nothing.
    void Remove(const Handler& handler) {
        if (!_handlers) return;
        for (size_t i = _handlers->size(); i-- > 0;) {
            if ((*_handlers)[i] != handler) continue;
            Handlers& handlers = Own();
            handlers.erase(handlers.begin() + i);
            return;
        }
    }
    template <class T, class Operation, class... Bound>
    void Remove(T* object, Operation operation, Bound... bound) {
        Remove(Handler(object, operation, std::move(bound)...));
    }

    void Clear() { _handlers.reset(); }
    bool IsEmpty() const {
        return !_handlers ||
               std::none_of(_handlers->begin(), _handlers->end(), [](const Handler& h) { return bool(h); });
    }
    // Hands the handlers over and empties the event.
    Event Take() { return std::exchange(*this, Event()); }

    void operator()(Args... args) const {
        ForEach([&](const Handler& handler) { handler(static_cast<Args>(args)...); });
    }
    // For callers that look after the exceptions of each.
    template <class F>
    void ForEach(F&& call) const {
        if (const auto snapshot = _handlers)
            for (const Handler& handler : *snapshot) call(handler);
    }

private:
    using Handlers = std::vector<Handler>;

    // The list for writing: a running call keeps the one it began with.
    Handlers& Own() {
        if (!_handlers) _handlers = std::make_shared<Handlers>();
        else if (_handlers.use_count() > 1) _handlers = std::make_shared<Handlers>(*_handlers);
        return *_handlers;
    }

    std::shared_ptr<Handlers> _handlers;
};
