// Steers a bot's runner along the track.
#pragma once

#include "islands/hopper/CharacterController.h"

class ActorLogicCharacter;

class CharacterController_Race : public CharacterController {
    DESCRIBED(CharacterController_Race)
public:
    bool _pIsAiInput() const override { return true; }

    void OnCreation() override;
    void EachFrame() override;

private:
    Ref<ActorLogicCharacter> _runner;
};
