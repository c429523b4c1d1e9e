// A pirate who lives in the home port: he stands about, and now and then greets the player.
#pragma once

#include "runtime/core/Routine.h"
#include "runtime/core/SceneObject.h"

class HopperModelController;
class StateMachine;

class Townsman : public Component {
    DESCRIBED(Townsman)
public:
    void OnActivation() override;
    void EachFrame() override;

private:
    Routine Idle();

    // Authored.
    Ref<StateMachine> _animator;
    Ref<HopperModelController> _looks;
    float _patience = 7;  // seconds between two things he does

    float _greeting = 0;  // how far his arms have gone from standing about to greeting, 0 to 1
};
