// The one worker thread, and results that are still to come.
#pragma once

#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <vector>

class Threads {
public:
    static bool IsMain();
    // On the worker thread, in order. An exception in the work is logged.
    static void Run(std::function<void()> work);

private:
    friend class Game;

    static bool IsIdle();
    static void WaitUntilIdle();
    static void Finish();  // does what is left and ends the worker
};

// A value that somebody else will provide, from any thread. Copies share it. `co_await` goes on in the main thread.
template <class T>
class Pending {
public:
    Pending() : _state(std::make_shared<State>()) {}

    // The first value counts; further ones are ignored.
    void Complete(T value) const {
        std::vector<std::function<void(const T&)>> continuations;
        {
            std::lock_guard lock(_state->mutex);
            if (_state->value) return;
            _state->value = std::move(value);
            continuations = std::move(_state->continuations);
        }
        for (auto& continuation : continuations) Continue(std::move(continuation));
    }
    // Runs on the worker thread, also when the value is there already.
    void Then(std::function<void(const T&)> continuation) const {
        {
            std::lock_guard lock(_state->mutex);
            if (!_state->value) {
                _state->continuations.push_back(std::move(continuation));
                return;
            }
        }
        Continue(std::move(continuation));
    }

    bool IsDone() const {
        std::lock_guard lock(_state->mutex);
        return _state->value.has_value();
    }
    // Only when it is done.
    const T& Result() const {
        std::lock_guard lock(_state->mutex);
        return _state->value.value();
    }

private:
    struct State {
        std::mutex mutex;
        std::optional<T> value;
        std::vector<std::function<void(const T&)>> continuations;
    };
    void Continue(std::function<void(const T&)> continuation) const {
        Threads::Run([state = _state, continuation = std::move(continuation)] { continuation(*state->value); });
    }

    std::shared_ptr<State> _state;
};
