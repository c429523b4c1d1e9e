// An event that brings its sender into being.
#pragma once

#include "runtime/core/Event.h"

namespace TovakEngine {

// With the first handler, not when one is taken out.
template <void (*EnsureSender)()>
class EnsuringEvent : public Event<> {
public:
    template <class... Handler>
    void Add(Handler... handler) {
        EnsureSender();
        Event<>::Add(std::move(handler)...);
    }
    template <class... Handler>
    void AddOnce(Handler... handler) {
        EnsureSender();
        Event<>::AddOnce(std::move(handler)...);
    }
};

}  // namespace TovakEngine
