// How somebody on foot is steered: a stick and a jump button.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class ActorLogicIslandHopper;

class CharacterController : public Component {
    DESCRIBED(CharacterController)
public:
    // Over the ground, x to the east and y to the north; at most 1 long. Held while a treasure island rises.
    Vec2 _pWorldSpaceJoystick() const { return _joystick; }
    void _pWorldSpaceJoystick(Vec2 value);
    bool _pJumpPressed() const { return _jumpPressed; }
    void _pJumpPressed(bool pressed);
    bool _pIsEnabled() const { return _isEnabled; }
    void _pIsEnabled(bool enabled) { _isEnabled = enabled; }
    virtual bool _pIsAiInput() const = 0;
    // By who is steered, in a physics step: those come before the frame's hooks, and the finger has moved already.
    virtual void ReadNow() {}
    // None for those who race.
    virtual void _pActorLogicHopper(const Ref<ActorLogicIslandHopper>& hopper);

    void OnDeactivation() override;

protected:
    // A blow, a flight or a dance goes on by itself: the stick rests.
    bool DoesMoveSteer();

    Ref<ActorLogicIslandHopper> _actorLogicHopper;

private:
    Vec2 _joystick;
    bool _isEnabled = true, _jumpPressed = false;
};
