// The frame loop.
#pragma once

#include <memory>
#include <string>

#include "runtime/core/Callback.h"

// What the parts of the program do in every frame beside the hooks, in this order. Each has a place of its own here, so
// that all programs run alike.
enum class Phase {
    // First of all, while the game is paused, too:
    LAST_DRAWINGS,  // what was drawn without objects goes
    INPUT,          // what the player did since the last frame
    SCREEN,         // takes its new size
    CANVASES,       // fit into it
    PAUSED_WORK,    // what goes on while no hook runs

    // After scene loads:
    RESOURCES,  // that were loaded in the background
    REQUESTS,
    ROOM_MESSAGES,
    SERVICE_ANSWERS,
    SOUND_CLOCK,

    SIMULATION,  // once a physics step, after its hooks: bodies move, contacts are told
    POINTERS,    // presses and drags of interface elements, before the frame hooks

    // After the frame hooks:
    ANIMATION,  // clips and state machines
    TWEENS,
    PARTICLES,

    // After all hooks and the destruction that follows:
    LAYOUT,
    ROOM_SENDING,
    PREFERENCES,  // are written when it is time
    PICTURE,
    SOUND,

    ROOM_LIFE,  // about once a second within a scene load that takes long
    END,        // once, when everything is destroyed: the last preferences are written
};

class Game {
public:
    // Without a name: the first scene that was built in.
    static void Start(const std::string& scene = "");
    // For tools: the game does not play, only components that run in tools get hooks and routines, and what is
    // destroyed is gone at once.
    static void StartTool(const std::string& scene = "");
    static bool IsStarted();
    static int Starts();  // in this process

    static void Run();  // frame after frame in real time, until the application quits
    // One frame of that length: the clocks move by it, nobody waits; only what the worker thread has to do gets done, or
    // a game without real time would be faster than the disk. False when the game has ended.
    static bool Step(float seconds = 1 / 60.f);
    static void RunFor(float seconds);  // in frames of 1/60 s
    static void Stop();                 // ends the game now: quit notices, last work, destruction
    static void Finish();               // quit notices and last work alone: the program ends within this frame

    static void SetFrameRate(int framesPerSecond);
    // As long as the answer is kept, a frame lasts its real length in Step, too: somebody outside is being waited for.
    static std::shared_ptr<void> RealTime();

    // The work is done at that place of every frame. One piece of work for each place.
    static void InPhase(Phase phase, Callback<void()> work);
    // Called in turn after the quit notices, until nobody had anything to do or 3 s without the worker thread are over;
    // the answer tells whether there was work.
    static void WhileQuitting(Callback<bool()> work);

private:
    friend class Scenes;

    static void RunPhases(Phase first, Phase last);
    static void RunFrame(float seconds);
    static void AdvanceTime();
    static void RunPhysics();
    static void FinishWork();
};

// Runs a function at each start, before the first scene; objects, resources and preferences work there. Those of several files
// run in the order of the files' paths.
#define RUN_ON_LOAD(function) static const ::RunOnLoad DESCRIBE_JOIN(runOnLoad_, __COUNTER__)(function);
struct RunOnLoad {
    explicit RunOnLoad(void (*function)(), std::string_view file = __builtin_FILE());
};
