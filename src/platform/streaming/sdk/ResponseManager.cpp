/*
 * Keeps a locked queue of functions that any thread may fill and one loop empties in order.
 */
#include "platform/streaming/sdk/ResponseManager.h"

#include <deque>
#include <mutex>

namespace Vistrel {
namespace {

std::mutex responseLock;
std::deque<ResponseDispatcher> responseQueue;

// The lock is free again before the function runs, so that function may add another. An empty
// function ends the loop, even one that was queued.
ResponseDispatcher TakeFirst() {
    std::lock_guard lock(responseLock);
    if (responseQueue.empty()) return nullptr;
    ResponseDispatcher first = std::move(responseQueue.front());
    responseQueue.pop_front();
    return first;
}

}  // namespace

void ResponseManager::AddNewResponseFromAnyThread(ResponseDispatcher dispatcher) {
    std::lock_guard lock(responseLock);
    responseQueue.push_back(std::move(dispatcher));
}

void ResponseManager::DispatchResponseOnUiThread() {
    while (const ResponseDispatcher first = TakeFirst()) first();
}

}  // namespace Vistrel
