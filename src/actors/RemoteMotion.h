// How an actor that another machine moves gets from one synced place to the next: it glides on by the mean of its last
// steps, and arrives when the next place should come.
#pragma once

#include "actors/MovementHistory.h"

class ActorVisualBase;

class RemoteMotion {
public:
    // From `distToTeleportSqrd` (m²) on the actor jumps to where it should be.
    RemoteMotion(ActorVisualBase& actor, float distToTeleportSqrd, MovementHistory history)
        : _actor(actor), _distToTeleportSqrd(distToTeleportSqrd), _history(std::move(history)) {}

    // Its synced place was `from` and has changed by `delta`. Its own machine only remembers that: the actor may change
    // hands. Whether it is on its way there; what has gone too far for that was put there, and is there at once.
    bool AddStep(Vec3 from, Vec3 delta);
    // Each frame; nothing on its own machine, or before the first step.
    void Glide();                  // it arrives when the next place should
    void GlideAt(float maxSpeed);  // metres a second: it arrives when it can

    // What it did says nothing about where it goes; it still arrives where it was expected.
    void ForgetHistory() { _history.Clear(); }
    // It goes nowhere until its next step, and may be put anywhere.
    void Stop();

    // Who knows better than the last steps where it will be when the next place should come says so after AddStep; then it
    // goes on for longer when that is late.
    void GoTo(Vec3 goal) {
        _goal = goal;
        _mayGoOn = true;
    }

    // The present way.
    bool _pIsOnItsWay() const { return _isOnItsWay; }
    Vec3 _pStart() const { return _start; }
    Vec3 _pGoal() const { return _goal; }
    float _pSecondsToGoal() const { return _secondsToGoal; }  // at its start; 0: at once

private:
    float Share() const;  // of the present way

    ActorVisualBase& _actor;
    float _distToTeleportSqrd;
    MovementHistory _history;

    bool _isOnItsWay = false, _mayGoOn = false;
    Vec3 _start, _goal;
    float _seconds = 0, _secondsToGoal = 0;  // since the start
};
