/*
 * Carries out work in order on one thread, which the first Run starts. Run queues work under the
 * worker's mutex and wakes Loop, which carries out each piece without the lock, so that work can
 * itself call Run. Finish ends the thread once the queue is empty, and a later Run starts another.
 */
#include "runtime/core/Threads.h"

#include <condition_variable>
#include <deque>
#include <thread>

#include "runtime/core/Log.h"

namespace {

const std::thread::id mainThread = std::this_thread::get_id();

// Started by the first work.
struct Worker {
    std::mutex mutex;
    std::condition_variable wakes, becomesIdle;
    std::deque<std::function<void()>> work;
    bool isBusy = false, isEnding = false;
    std::thread thread;

    void Loop() {
        std::unique_lock lock(mutex);
        while (true) {
            wakes.wait(lock, [this] { return isEnding || !work.empty(); });
            if (work.empty()) return;
            const auto next = std::move(work.front());
            work.pop_front();
            // Without this the worker would seem idle while its last piece still runs.
            isBusy = true;
            lock.unlock();
            Log::Guarded(next);
            lock.lock();
            isBusy = false;
            if (IsIdle()) becomesIdle.notify_all();
        }
    }
    bool IsIdle() const { return work.empty() && !isBusy; }
};

Worker& TheWorker() {
    static Worker& worker = *new Worker();
    return worker;
}

}  // namespace

// Before mainThread is set, it equals the id of no thread; static objects that ask so early get a
// yes.
bool Threads::IsMain() { return mainThread == std::thread::id() || std::this_thread::get_id() == mainThread; }

void Threads::Run(std::function<void()> work) {
    Worker& worker = TheWorker();
    std::lock_guard lock(worker.mutex);
    worker.work.push_back(std::move(work));
    if (!worker.thread.joinable()) worker.thread = std::thread([&worker] { worker.Loop(); });
    worker.wakes.notify_one();
}

bool Threads::IsIdle() {
    Worker& worker = TheWorker();
    std::lock_guard lock(worker.mutex);
    return worker.IsIdle();
}

void Threads::WaitUntilIdle() {
    Worker& worker = TheWorker();
    std::unique_lock lock(worker.mutex);
    // Work must not call this: it would wait for its own end.
    worker.becomesIdle.wait(lock, [&worker] { return worker.IsIdle(); });
}

void Threads::Finish() {
    Worker& worker = TheWorker();
    std::thread thread;
    {
        std::lock_guard lock(worker.mutex);
        worker.isEnding = true;
        // Moved out so that the join holds no lock, which Loop needs to end.
        thread = std::move(worker.thread);
        worker.wakes.notify_one();
    }
    if (thread.joinable()) thread.join();
    std::lock_guard lock(worker.mutex);
    worker.isEnding = false;
}
