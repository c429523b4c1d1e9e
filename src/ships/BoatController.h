// Who steers a ship: a hand or a brain.
#pragma once

#include "runtime/core/Maths.h"
#include "runtime/core/Referable.h"

class ActorLogicProject;

// Gives the direction in which to sail, each frame anew. It belongs to its ship, or to a camera that is steered so.
class BoatController : public Referable {
public:
    // x and y of the sea seen from above: of length 1, or zero. From a hand: of the screen.
    virtual Vec2 _pNormMovementInput() const = 0;
    bool _pHasActiveInput() const { return _pNormMovementInput().LengthSqr() >= 1e-10f; }
    virtual bool _pIsLocked() const;  // the ship may not be steered now
    virtual void Tick() {}
    virtual void EndDrag() {}  // the ship has sunk: the hand lets go

    bool _pIsEnabled() const { return _isEnabled; }
    void _pIsEnabled(bool value) { _isEnabled = value; }
    ActorLogicProject* _pBoat() const { return _boat.Get(); }
    void _pBoat(const Ref<ActorLogicProject>& value) { _boat = value; }

private:
    Ref<ActorLogicProject> _boat;
    bool _isEnabled = true;
};
