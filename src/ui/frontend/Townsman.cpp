/*
 * Makes a townsman fidget or greet at irregular intervals. Idle() only sets numbers and triggers
 * on the state machine, while EachFrame() watches which state is playing and blends the greeting
 * layer in or out to suit.
 */
#include "ui/frontend/Townsman.h"

#include "islands/hopper/HopperModelController.h"
#include "runtime/animation/StateMachine.h"
#include "runtime/core/Random.h"
#include "runtime/core/Time.h"

DESCRIBE(Townsman, Component, _animator, _looks, _patience)

void Townsman::OnActivation() {
    _looks->RandomiseHopper(-1);
    _animator->SetBool("Grounded", true);
    Start(Idle());
}

void Townsman::EachFrame() {
    constexpr int greetings = 3;               // layer of the state machine
    constexpr float lastCheer = 5, speed = 6;  // passes of the clip; a second
    static const int wave = StateMachine::Id("Celebrations.Wave"), cheer = StateMachine::Id("Celebrations.Celebrate");
    const int state = _animator->CurrentState(greetings);
    // A wave holds the layer up as long as it plays, a cheer only for its first five passes.
    const bool greets = state == wave || (state == cheer && _animator->StateTime(greetings) < lastCheer);
    // At 6 a second the weight needs a sixth of a second from 0 to 1, so the arms don't jump.
    _greeting = MoveTowards(_greeting, greets ? 1 : 0, speed * Time::Delta());
    _animator->SetLayerWeight(greetings, _greeting);
}

Routine Townsman::Idle() {
    constexpr int fidgets = 4, wave = 3;  // kinds; one of the dances
    // A random first wait keeps townsmen who appear together from moving in step.
    co_await Seconds(LooksRandom::Float(0.5f, 3));
    for (;;) {
        const bool greets = LooksRandom::Int(0, 2) == 0;
        _animator->SetInt(greets ? "DanceId" : "FidgetId", greets ? wave : LooksRandom::Int(0, fidgets));
        _animator->SetTrigger(greets ? "Celebrate" : "Fidget");
        // With a patience of 7 the pause lies between 4.9 and 9.1 seconds.
        co_await Seconds(_patience * LooksRandom::Float(0.7f, 1.3f));
    }
}
