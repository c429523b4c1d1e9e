// A place in the frame for code that is no component.
#pragma once

#include <mutex>

#include "runtime/core/Component.h"
#include "runtime/core/Event.h"

namespace TovakEngine {

class StaticUpdateMessages {
public:
    // Handlers that run once, in the next frame, also while the app is paused. May be added from any thread.
    class NextUpdate {
    public:
        void Add(Callback<void()> handler);
        void Remove(const Callback<void()>& handler);
        bool IsEmpty();
        Event<> Take();

    private:
        std::mutex _mutex;
        Event<> _handlers;
    };

    static inline NextUpdate OnNextUpdate;
    static inline Event<> OnUpdate;  // every frame, after the ones above

    static void Init();
    // Throws before Init.
    static bool _pIsOnMainThread();

    // Carries the pump through the frames.
    class Relay : public Component {
        DESCRIBED(Relay)
    public:
        void EachFrame() override;
    };
};

}  // namespace TovakEngine
