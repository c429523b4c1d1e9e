// Steers for a pirate with a mind of his own: after the point that his brain follows.
#pragma once

#include "islands/hopper/CharacterController.h"

class CharacterController_AI : public CharacterController {
    DESCRIBED(CharacterController_AI)
public:
    static constexpr float TIME_JUMP_INTRO = 0.15f;  // seconds in which steering fades as he takes off

    bool _pIsAiInput() const override { return true; }
    void EachFrame() override;

private:
    Vec2 Way() const;
    bool WantsJump() const;
};
