// Steers as the ship's brain wants to move.
#pragma once

#include "ships/BoatController.h"

class BoatController_AI : public BoatController {
public:
    Vec2 _pNormMovementInput() const override { return _normMovementInput; }
    void Tick() override;

private:
    Vec2 _normMovementInput;
};
