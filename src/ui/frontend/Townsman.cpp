#include "ui/frontend/Townsman.h"

#include "islands/hopper/HopperModelController.h"
#include "runtime/animation/StateMachine.h"
#include "runtime/core/Random.h"

DESCRIBE(Townsman, Component, _animator, _looks, _patience)

void Townsman::OnActivation() {
    _looks->RandomiseHopper(-1);
    _animator->SetBool("Grounded", true);
    Start(Idle());
}

Routine Townsman::Idle() {
    constexpr int greetings = 3, fidgets = 4;  // layer of the state machine; kinds
    constexpr int wave = 3;
    co_await Seconds(LooksRandom::Float(0.5f, 3));
    for (;;) {
        const bool greets = LooksRandom::Int(0, 2) == 0;
        _animator->SetLayerWeight(greetings, greets ? 1.f : 0.f);
        _animator->SetInt(greets ? "DanceId" : "FidgetId", greets ? wave : LooksRandom::Int(0, fidgets));
        _animator->SetTrigger(greets ? "Celebrate" : "Fidget");
        co_await Seconds(_patience * LooksRandom::Float(0.7f, 1.3f));
    }
}
