/*
 * Keeps the clocks and runs the parts of the program in a fixed order, from start to the last
 * saves. Start runs the registered functions and loads a scene; then Run, RunFor or a tool calls
 * Step, which advances the real clock, lets RunFrame do the work and stops the game once quitting
 * was asked for. Pause and focus changes are queued and told within a frame, after input.
 * Functions here share one State, and the quit flag stands apart because signal handlers set it.
 */
#include "runtime/core/Game.h"

#include <atomic>
#include <chrono>
#include <csignal>
#include <map>
#include <thread>
#include <vector>

#include "runtime/core/Application.h"
#include "runtime/core/Component.h"
#include "runtime/core/FrameWatch.h"
#include "runtime/core/Log.h"
#include "runtime/core/Resources.h"
#include "runtime/core/Routine.h"
#include "runtime/core/Scenes.h"
#include "runtime/core/Threads.h"
#include "runtime/core/Time.h"
#include "runtime/core/World.h"

using RealClock = std::chrono::steady_clock;

namespace {

// Caps the game time of one frame: after a hitch of 2 s the game moves on by a third of a second
// at scale 1, which also bounds the physics steps to catch up on.
constexpr float LongestDelta = 1 / 3.f;
constexpr float ShortestDelta = 1e-6f;  // time stands still at scale 0 only
constexpr auto LongestQuitting = std::chrono::seconds(3);

struct State {
    std::multimap<std::string_view, void (*)()> onLoad;  // by file
    std::array<Callback<void()>, size_t(Phase::END) + 1> phases;
    std::vector<Callback<bool()>> whileQuitting;
    std::weak_ptr<void> realTime;

    bool isStarted = false, isTool = false, isInFrame = false;
    int starts = 0;
    int frameRate = 60;
    double physicsTime = 0;   // game time that no physics step has covered yet
    float pausedSeconds = 0;  // since the last whole frame

    bool isPaused = false, hasFocus = true, heedsFocus = true;
    // Follows isPaused only when the notice is delivered, so a change in mid-frame does not cut
    // that frame short.
    bool wasPaused = false;  // as the components know it
    struct Notice {
        Hook hook;
        bool value;
    };
    std::vector<Notice> notices;
};

// Made at first use, because RunOnLoad objects register while statics are still being initialized.
// It is not deleted, so destructors of statics can still reach it at exit.
State& Get() {
    static State& state = *new State();
    return state;
}

std::atomic<bool> isQuitting = false;

}  // namespace

RunOnLoad::RunOnLoad(void (*function)(), std::string_view file) { Get().onLoad.emplace(file, function); }

// ---- time ----

namespace {

double realNow = 0.001;
std::optional<RealClock::time_point> runsSince;  // when the present frame of Game::Run began

}  // namespace

// Within Run the time since the frame began is added, so the clock moves during a frame; otherwise
// it moves just by the length given to Step.
double Time::RealNow() {
    return runsSince ? realNow + std::chrono::duration<double>(RealClock::now() - *runsSince).count() : realNow;
}

void Time::SetScale(float scale) {
    if (std::isfinite(scale) && scale >= 0) _scale = scale;
    else Log::Error("The time scale must be 0 or more");
}

// ---- application ----

void Application::Quit() { isQuitting = true; }
bool Application::IsQuitting() { return isQuitting; }
bool Application::IsPlaying() { return !Get().isTool; }
bool Application::IsPaused() { return Get().isPaused; }
bool Application::HasFocus() { return Get().hasFocus; }
void Application::HeedFocus(bool on) { Get().heedsFocus = on; }
bool Application::HeedsFocus() { return Get().heedsFocus; }

// A repeated value queues nothing. Pausing and resuming between two frames queues two notices,
// told in that order.
void Application::SetPaused(bool paused) {
    if (std::exchange(Get().isPaused, paused) != paused) Get().notices.push_back({Hook::OnPause, paused});
}
void Application::SetFocus(bool focused) {
    if (std::exchange(Get().hasFocus, focused) != focused) Get().notices.push_back({Hook::OnFocus, focused});
}

// ---- the loop ----

void Game::InPhase(Phase phase, Callback<void()> work) {
    Callback<void()>& place = Get().phases[size_t(phase)];
    if (place) return Log::Error("Two parts of the program want the same place in the frame");
    place = std::move(work);
}
void Game::WhileQuitting(Callback<bool()> work) { Get().whileQuitting.push_back(std::move(work)); }
void Game::SetFrameRate(int framesPerSecond) { Get().frameRate = std::max(framesPerSecond, 1); }
bool Game::IsStarted() { return Get().isStarted; }
int Game::Starts() { return Get().starts; }

// Callers share one token and State holds it weakly: when the last holder lets go, Step stops
// sleeping.
std::shared_ptr<void> Game::RealTime() {
    auto kept = Get().realTime.lock();
    if (!kept) Get().realTime = kept = std::make_shared<int>();
    return kept;
}

// Both ends are included, so inserting a Phase between them in the enum also puts it into this
// range.
void Game::RunPhases(Phase first, Phase last) {
    for (size_t i = size_t(first); i <= size_t(last); ++i)
        if (const auto& work = Get().phases[i]) Log::Guarded(work);
}

void Game::Start(const std::string& scene) {
    if (std::exchange(Get().isStarted, true)) return Log::Error("The game was started already");
    isQuitting = false;
    ++Get().starts;
    for (const auto& [file, function] : Get().onLoad) Log::Guarded(function);
    // A given name wins; with no name and no built-in scene the game still counts as started, but
    // without a scene.
    const std::string first =
        !scene.empty() || Scenes::Built().empty() ? scene : Scenes::NameOf(Scenes::Built().front());
    if (first.empty()) return;
    Scenes::LoadNow(first);
    Scenes::CarryOutLoads();
}

void Game::StartTool(const std::string& scene) {
    // Set before Start, so that functions run on load already find IsPlaying false.
    Get().isTool = true;
    Start(scene);
}

namespace {

void DeliverNotices() {
    // The queue is emptied first: a hook that pauses or resumes adds its notice for the next frame
    // and does not disturb this loop.
    for (const auto& notice : std::exchange(Get().notices, {})) {
        if (notice.hook == Hook::OnPause) Get().wasPaused = notice.value;
        World::Notify(notice.hook, [&](Component& component) {
            if (notice.hook == Hook::OnPause) component.OnPause(notice.value);
            else component.OnFocus(notice.value);
        });
    }
}

}  // namespace

void Game::AdvanceTime() {
    // The clamp comes before the scale, so scale 0 gives exactly 0, while a frame of no length at
    // scale 1 still gives 0.000001 s.
    Time::_delta = std::clamp(Time::_unscaledDelta, ShortestDelta, LongestDelta) * Time::_scale;
    Time::_now += Time::_delta;
    Get().physicsTime += Time::_delta;
}

void Game::RunFrame(float seconds) {
    ++Time::_frame;
    // Paused frames add up here: after two of 0.1 s, a resuming frame of 0.1 s has an unscaled
    // delta of 0.3 s.
    Time::_unscaledDelta = seconds + Get().pausedSeconds;
    // Read before the notices go out: the frame that brings the pause still runs whole, with its
    // time already advanced.
    const bool wasPaused = Get().wasPaused;
    if (!wasPaused) AdvanceTime();
    FrameWatch::Begin("Input");
    RunPhases(Phase::LAST_DRAWINGS, Phase::PAUSED_WORK);
    DeliverNotices();
    // Still paused, the frame ends here and its length is kept. Just resumed, the clock advances
    // now, since it was skipped above.
    if (wasPaused) {
        Get().pausedSeconds = Get().wasPaused ? Time::_unscaledDelta : 0;
        if (Get().wasPaused) return;
        AdvanceTime();
    }

    FrameWatch::Begin("Loading, messages");
    Scenes::CarryOutLoads();
    World::DestroyDoomed();
    RunPhases(Phase::RESOURCES, Phase::SOUND_CLOCK);
    World::CallFirstFrames();
    FrameWatch::Begin("Physics");
    RunPhysics();
    FrameWatch::Begin("EachFrame");
    RunPhases(Phase::POINTERS, Phase::POINTERS);
    // Repeated before each round of hooks, since the work in between may have added components.
    World::CallFirstFrames();
    World::CallFrames();
    FrameWatch::Begin("Animation");
    RunPhases(Phase::ANIMATION, Phase::PARTICLES);
    Routines::RunFrom(Wait::Point::FRAME);
    FrameWatch::Begin("AfterEachFrame");
    World::CallFirstFrames();
    World::CallAfterFrames();
    World::DestroyDoomed();
    FrameWatch::Begin("Layout, messages");
    RunPhases(Phase::LAYOUT, Phase::PREFERENCES);
    FrameWatch::Begin("Picture");
    RunPhases(Phase::PICTURE, Phase::PICTURE);
    FrameWatch::Begin("Sound");
    RunPhases(Phase::SOUND, Phase::SOUND);
    Routines::RunFrom(Wait::Point::END_OF_FRAME);
    World::DestroyDoomed();
    World::FreeDead();
    FrameWatch::Begin("Waiting");
}

// Covers the stored game time in whole steps and keeps the rest. With a step of 0.02 s and 0.05 s
// stored, two steps run, 0.01 s stays and _behindPhysicsStep becomes 0.5. Hooks see the step as
// their delta meanwhile, so the frame's own delta must be put back.
void Game::RunPhysics() {
    const float frameDelta = Time::_delta;
    Time::_delta = Time::PhysicsStep();
    for (; Get().physicsTime >= Time::PhysicsStep(); Get().physicsTime -= Time::PhysicsStep()) {
        World::CallFirstFrames();
        World::CallPhysicsSteps();
        RunPhases(Phase::SIMULATION, Phase::SIMULATION);
        Routines::RunFrom(Wait::Point::PHYSICS_STEP);
    }
    Time::_delta = frameDelta;
    Time::_behindPhysicsStep = float(Get().physicsTime) / Time::PhysicsStep();
}

bool Game::Step(float seconds) {
    if (!Get().isStarted) return false;
    if (std::exchange(Get().isInFrame, true)) {
        Log::Error("A frame cannot run within a frame");
        return true;
    }
    const auto begun = RealClock::now();
    realNow += seconds;
    RunFrame(seconds);
    // Cleared before Stop below, which within a frame would merely ask to quit again.
    Get().isInFrame = false;
    // Empty means that Run is not driving: the worker is waited for, and real time passes just
    // while somebody holds the RealTime token.
    if (!runsSince) {
        Threads::WaitUntilIdle();
        if (!Get().realTime.expired())
            std::this_thread::sleep_until(
                begun + std::chrono::duration_cast<RealClock::duration>(std::chrono::duration<float>(seconds)));
    }
    if (Application::IsQuitting()) Stop();
    return Get().isStarted;
}

void Game::RunFor(float seconds) {
    // Rounded to whole frames: 0.5 s gives 30, and less than half a frame gives none.
    const int frames = int(std::lround(seconds * 60));
    for (int i = 0; i < frames && Step(); ++i) {
    }
}

void Game::Run() {
    // The handler just sets the flag, and Step acts on it after the frame. A signal that was
    // ignored before is set back to ignored.
    for (const int signal : {SIGTERM, SIGINT, SIGHUP})
        if (std::signal(signal, [](int) { isQuitting = true; }) == SIG_IGN) std::signal(signal, SIG_IGN);  // nohup
    // With an empty handler such a write fails with an error, where the default action would end
    // the process.
    std::signal(SIGPIPE, [](int) {});  // whoever reads the log may have gone first
    auto previous = RealClock::now();
    while (Get().isStarted) {
        const auto now = RealClock::now();
        runsSince = now;
        const bool goesOn = Step(std::chrono::duration<float>(now - previous).count());
        // The start of this frame, not its end, so the sleep below counts towards the next frame's
        // length.
        previous = now;
        if (!goesOn) break;
        // Measured from the frame's start: at 60 frames a second it waits out what is left of 16.7
        // ms, and not at all after a longer frame.
        std::this_thread::sleep_until(now + RealClock::duration(std::chrono::seconds(1)) / Get().frameRate);
    }
    runsSince.reset();
}

// ---- the end ----

void Game::Stop() {
    if (!Get().isStarted) return;
    // Objects in use by the running frame must not vanish, so this only asks; Step calls again
    // after the frame.
    if (Get().isInFrame) return Application::Quit();
    // Quit hooks and last saves need the objects alive, and the END work needs them gone, so this
    // order matters.
    Finish();
    World::DestroyEverything();
    RunPhases(Phase::END, Phase::END);
    Threads::Finish();
    Get().isStarted = Get().isTool = false;
}

void Game::Finish() {
    // Set first, so that quit hooks and last work find IsQuitting true.
    isQuitting = true;
    World::Notify(Hook::OnQuit, [](Component& component) { component.OnQuit(); });
    FinishWork();
}

// Last saves go back and forth between the worker and the main thread. The time of the worker does not count: it will
// be waited for anyway.
void Game::FinishWork() {
    auto end = RealClock::now() + LongestQuitting;
    for (bool worked = true; worked && RealClock::now() < end;) {
        worked = !Threads::IsIdle();
        // A busy worker moves the deadline on: after 10 s of its work, the others still have 3 s.
        if (worked) end = RealClock::now() + LongestQuitting;
        // A copy, because work may register more work. Calling work() first in the condition makes
        // sure each one runs even when something has worked already.
        for (const auto& work : std::vector(Get().whileQuitting)) Log::Guarded([&] { worked = work() || worked; });
        if (worked) std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
}
