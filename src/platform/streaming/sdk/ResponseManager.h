// Brings work of the service's threads to the main thread.
#pragma once

#include <functional>

namespace Vistrel {

using ResponseDispatcher = std::function<void()>;

class ResponseManager {
public:
    static void AddNewResponseFromAnyThread(ResponseDispatcher dispatcher);
    // In the main thread: all of them in order, also those that come meanwhile.
    static void DispatchResponseOnUiThread();
};

}  // namespace Vistrel
