// Work of a component that goes on over several frames, written as one coroutine:
//
//     Routine Dock::Load(int crates) {
//         co_await Seconds(1.5f);
//         while (crates-- > 0) { _crane->Lift(); co_await Until([this] { return _crane->IsIdle(); }); }
//     }
//     Start(Load(3));
//
// Its parameters are taken by value: references and a lambda's captures are dead after the first wait.
#pragma once

#include <coroutine>
#include <functional>
#include <memory>
#include <optional>
#include <utility>

class Component;

// What a routine can wait for.
class Wait {
public:
    enum class Point { FRAME, PHYSICS_STEP, END_OF_FRAME };  // where in the frame it goes on

    explicit Wait(Point point, std::function<bool()> isOver = nullptr) : _point(point), _isOver(std::move(isOver)) {}
    Point At() const { return _point; }
    bool IsOver() const { return !_isOver || _isOver(); }

private:
    Point _point;
    std::function<bool()> _isOver;
};

Wait NextFrame();
Wait EndOfFrame();            // of this frame, or of the next when the end has begun
Wait PhysicsStep();           // after the next step, its notices included
Wait Seconds(float seconds);  // game time; at least until the next frame
Wait RealSeconds(float seconds);
Wait Until(std::function<bool()> condition);  // tested once a frame, first in the next

// Anything that tells whether it is done can be waited for; one that is done already does not wait. The answer of
// `co_await` is its Result(), if it has that.
template <class T>
concept Awaited = requires(const std::remove_cvref_t<T>& operation) {
    { operation.IsDone() } -> std::convertible_to<bool>;
};

class [[nodiscard("a routine runs when it is started: Start(Load())")]] Routine {
public:
    struct promise_type;
    using Handle = std::coroutine_handle<promise_type>;

    Routine(Routine && other) noexcept : _handle(std::exchange(other._handle, nullptr)) {}
    Routine& operator=(Routine&&) = delete;
    ~Routine() {
        if (_handle) _handle.destroy();
    }
    Handle Take() { return std::exchange(_handle, nullptr); }

private:
    explicit Routine(Handle handle) : _handle(handle) {}

    Handle _handle;
};

struct Routine::promise_type {
    std::optional<Wait> wait;

    Routine get_return_object() { return Routine(Handle::from_promise(*this)); }
    std::suspend_always initial_suspend() noexcept { return {}; }
    std::suspend_always final_suspend() noexcept { return {}; }
    void return_void() {}
    void unhandled_exception() { throw; }

    struct WaitAwaiter {
        Wait wait;
        bool await_ready() const { return false; }
        void await_suspend(Handle handle) { handle.promise().wait = std::move(wait); }
        void await_resume() const {}
    };
    template <class T>
    struct OperationAwaiter {
        T operation;  // a reference when a lasting object is waited for
        bool await_ready() const { return operation.IsDone(); }
        void await_suspend(Handle handle) {
            handle.promise().wait = Until([this] { return operation.IsDone(); });
        }
        auto await_resume() const {
            if constexpr (requires { operation.Result(); }) return operation.Result();
        }
    };
    WaitAwaiter await_transform(Wait wait) { return {std::move(wait)}; }
    template <Awaited T>
    OperationAwaiter<T> await_transform(T&& operation) {
        return {std::forward<T>(operation)};
    }
};

template <class Parameter>
constexpr bool LastsInRoutines = !std::is_reference_v<Parameter>;
// The object of a member function; a lambda's type is not complete yet.
template <class Parameter>
constexpr bool IsRoutineObject = [] {
    using Object = std::remove_cvref_t<Parameter>;
    if constexpr (requires { sizeof(Object); }) return std::is_base_of_v<Component, Object>;
    else return true;
}();

template <class First, class... Others>
struct std::coroutine_traits<Routine, First, Others...> {
    static_assert((LastsInRoutines<First> || IsRoutineObject<First>)&&(LastsInRoutines<Others> && ...),
                  "a routine takes its parameters by value: references may be dead after its first wait");
    using promise_type = Routine::promise_type;
};

// A routine that was started. Can be waited for like any operation.
class RoutineHandle {
public:
    struct State;

    RoutineHandle() = default;
    bool IsDone() const;
    explicit operator bool() const { return _state != nullptr; }

private:
    friend class Routines;
    explicit RoutineHandle(std::shared_ptr<State> state) : _state(std::move(state)) {}

    std::shared_ptr<State> _state;
};

// All routines under way; the frame loop calls them.
class Routines {
public:
    static RoutineHandle Start(Component& owner, Routine routine);
    static void Stop(const RoutineHandle& routine);
    static void StopAll(const Component& owner);
    // Goes on with those whose wait ends at this point of the frame.
    static void RunFrom(Wait::Point point);

private:
    static void Resume(RoutineHandle::State& state);
    static void End(RoutineHandle::State& state);
    static bool IsWaitOver(RoutineHandle::State& state);
};
