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

private:
    Routine Idle();

    // Authored.
    Ref<StateMachine> _animator;
    Ref<HopperModelController> _looks;
    float _patience = 7;  // seconds between two things he does
};
