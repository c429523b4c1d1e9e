/*
 * Runs the coroutines of components. Start puts a routine in the one shared list that UnderWay
 * holds and runs it up to its first wait. After that RunFrom, called with a point of the frame,
 * resumes those whose stored wait names that point. A routine that ends is only marked done, and
 * its entry leaves the list at the end of a RunFrom.
 */
#include "runtime/core/Routine.h"

#include <algorithm>
#include <vector>

#include "runtime/core/Log.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"

Wait NextFrame() { return Wait(Wait::Point::FRAME); }
Wait EndOfFrame() { return Wait(Wait::Point::END_OF_FRAME); }
Wait PhysicsStep() { return Wait(Wait::Point::PHYSICS_STEP); }
Wait Seconds(float seconds) {
    // The end is fixed when Seconds is called: at game time 10, Seconds(1.5f) is over at the first
    // test that finds 11.5 or more.
    return Until([end = Time::Now() + seconds] { return Time::Now() >= end; });
}
Wait RealSeconds(float seconds) {
    return Until([end = Time::RealNow() + seconds] { return Time::RealNow() >= end; });
}
Wait Until(std::function<bool()> condition) { return Wait(Wait::Point::FRAME, std::move(condition)); }

struct RoutineHandle::State {
    Routine::Handle coroutine;
    Component* owner = nullptr;  // ends its routines before it goes
    int64_t waitsSince = 0;      // frame
    // Also true while the wait's condition is tested. End then only marks the routine, since a
    // coroutine must not be destroyed while its own code runs.
    bool isRunning = false;
    bool isDone = false;
};

bool RoutineHandle::IsDone() const { return !_state || _state->isDone; }

namespace {

std::vector<std::shared_ptr<RoutineHandle::State>>& UnderWay() {
    static std::vector<std::shared_ptr<RoutineHandle::State>> underWay;
    return underWay;
}

}  // namespace

RoutineHandle Routines::Start(Component& owner, Routine routine) {
    if (!owner.Object().IsActive() || !owner.Object().IsInScene() || owner.IsDoomed()) {
        Log::Error("A routine cannot start: the object is not active", &owner);
        return RoutineHandle();
    }
    auto state = std::make_shared<RoutineHandle::State>();
    state->coroutine = routine.Take();
    state->owner = &owner;
    owner._hasRoutines = true;
    UnderWay().push_back(state);
    // The state is in the list before this first stretch runs, so a StopAll called from inside it
    // finds the routine.
    Resume(*state);
    return RoutineHandle(state);
}

void Routines::Resume(RoutineHandle::State& state) {
    state.isRunning = true;
    try {
        state.coroutine.resume();
        state.waitsSince = Time::Frame();
    } catch (const std::exception& e) {
        Log::Exception(e, state.owner);
    }
    state.isRunning = false;
    // An exception that leaves the coroutine body puts it at its final suspend point, so done()
    // holds after a throw too and End destroys it.
    if (state.isDone || state.coroutine.done()) End(state);
}

// A routine that stops itself runs on to its next wait.
void Routines::End(RoutineHandle::State& state) {
    state.isDone = true;
    // The handle is emptied before destroy() runs, so a second End, even one from a destructor
    // inside the coroutine, finds nothing left to destroy.
    if (!state.isRunning && state.coroutine) std::exchange(state.coroutine, nullptr).destroy();
}

void Routines::Stop(const RoutineHandle& routine) {
    if (routine._state) End(*routine._state);
}

void Routines::StopAll(const Component& owner) {
    // Walks a copy, because destroying a coroutine runs the destructors of its locals, and these
    // may start routines and so grow the list.
    for (const auto& state : std::vector(UnderWay()))
        if (state->owner == &owner) End(*state);
}

// The condition may throw, which ends the routine, or end it itself.
bool Routines::IsWaitOver(RoutineHandle::State& state) {
    bool isOver = false;
    state.isRunning = true;
    try {
        isOver = state.coroutine.promise().wait->IsOver();
    } catch (const std::exception& e) {
        Log::Exception(e, state.owner);
        state.isDone = true;
    }
    state.isRunning = false;
    if (state.isDone) End(state);
    return isOver && !state.isDone;
}

void Routines::RunFrom(Wait::Point point) {
    const auto snapshot = UnderWay();  // what starts meanwhile waits for the next time
    for (const auto& state : snapshot) {
        // A routine resumed earlier in this loop may have stopped this one or doomed its owner, so
        // this is asked anew for each.
        if (state->isDone || state->isRunning || state->owner->IsDoomed()) continue;
        if (state->coroutine.promise().wait->At() != point) continue;
        // The frame is compared first, so a condition is not called in the frame its wait began: a
        // wait from frame 7 is first tested in frame 8.
        if (point == Wait::Point::FRAME && (state->waitsSince == Time::Frame() || !IsWaitOver(*state))) continue;
        Resume(*state);
    }
    std::erase_if(UnderWay(), [](const auto& state) { return state->isDone; });
}
