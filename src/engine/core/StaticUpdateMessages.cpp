/*
 * Calls OnUpdate handlers each frame and OnNextUpdate handlers once. The latter may be added from
 * any thread, as a mutex guards their list, and are run by the Relay component that Init creates.
 * While the game is paused or quitting, two runtime hooks run them instead.
 */
#include "engine/core/StaticUpdateMessages.h"

#include <chrono>
#include <optional>
#include <stdexcept>
#include <thread>

#include "runtime/core/Application.h"
#include "runtime/core/Game.h"
#include "runtime/core/SceneObject.h"

namespace TovakEngine {

DESCRIBE(StaticUpdateMessages::Relay, Component)

namespace {

// Empty until Init has run.
std::optional<std::thread::id> _mainThread;

bool RunNextUpdate() {
    // The list is taken out before anything is called, so a handler that adds itself again waits
    // for the next round instead of looping in this one.
    const Event<> handlers = StaticUpdateMessages::OnNextUpdate.Take();
    if (handlers.IsEmpty()) return false;
    handlers();
    return true;
}

// At the pace of frames: a handler may add itself again.
bool RunNextUpdateWhileQuitting() {
    using Clock = std::chrono::steady_clock;
    static Clock::time_point next;
    if (StaticUpdateMessages::OnNextUpdate.IsEmpty()) return false;
    // True without running anything: handlers still wait, but the 16 ms since the last round are
    // not over.
    if (Clock::now() < next) return true;
    next = Clock::now() + std::chrono::milliseconds(16);
    return RunNextUpdate();
}

// Saves go on while no frame runs: after a pause, too, the game may never come back.
const int entered = (Game::WhileQuitting(RunNextUpdateWhileQuitting),
                     Game::InPhase(Phase::PAUSED_WORK,
                                   [] {
                                       // Leaves the handlers to Relay unless the application is
                                       // paused.
                                       if (Application::IsPaused()) RunNextUpdate();
                                   }),
                     0);

}  // namespace

void StaticUpdateMessages::NextUpdate::Add(Callback<void()> handler) {
    std::lock_guard lock(_mutex);
    _handlers.Add(std::move(handler));
}

void StaticUpdateMessages::NextUpdate::Remove(const Callback<void()>& handler) {
    std::lock_guard lock(_mutex);
    _handlers.Remove(handler);
}

bool StaticUpdateMessages::NextUpdate::IsEmpty() {
    std::lock_guard lock(_mutex);
    return _handlers.IsEmpty();
}

// Hands the handlers out so that they run after the lock is released; a handler that calls Add
// would otherwise lock the same mutex twice.
Event<> StaticUpdateMessages::NextUpdate::Take() {
    std::lock_guard lock(_mutex);
    return _handlers.Take();
}

void StaticUpdateMessages::Init() {
    // Whichever thread runs Init counts as the main one.
    _mainThread = std::this_thread::get_id();
    SceneObject& object = SceneObject::Create("StaticUpdateMessages");
    object.Add<Relay>();
    object.KeepAcrossScenes();
}
RUN_ON_LOAD(StaticUpdateMessages::Init)

bool StaticUpdateMessages::_pIsOnMainThread() {
    // Before Init there is nothing to compare with, so the question throws instead of answering
    // false.
    if (!_mainThread) throw std::logic_error("No cached thread to compare against");
    return *_mainThread == std::this_thread::get_id();
}

void StaticUpdateMessages::Relay::EachFrame() {
    // Goes before OnUpdate, so what an OnUpdate handler adds here waits for a later round.
    RunNextUpdate();
    OnUpdate();
}

}  // namespace TovakEngine
