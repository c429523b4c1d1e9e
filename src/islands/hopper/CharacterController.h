// How somebody on foot is steered: a stick and a jump button.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"
#include "runtime/core/SceneObject.h"

class ActorLogicIslandHopper;

class CharacterController : public Component {
    DESCRIBED(CharacterController)
public:
    // Over the ground, x to the east and y to the north; at most 1 long. Held while a treasure island rises.
    Vec2 _pWorldSpaceJoystick() const { return _joystick; }
    void _pWorldSpaceJoystick(Vec2 value);
    bool _pJumpPressed() const { return _jumpPressed; }
    void _pJumpPressed(bool pressed);
    // Whether it came down since the last time this was asked: a quick tap may fall between two physics steps.
    bool TakeJumpPress() { return std::exchange(_wasPressed, false); }
    bool _pIsEnabled() const { return _isEnabled; }
    void _pIsEnabled(bool enabled) { _isEnabled = enabled; }
    virtual bool _pIsAiInput() const = 0;
    // By who is steered, in a physics step: those come before the frame's hooks, and the finger has moved already.
    virtual void ReadNow() {}
    // None for those who race.
    virtual void _pActorLogicHopper(const Ref<ActorLogicIslandHopper>& hopper);

    // The one that steers an object from now on, which is the player's own or a bot's. `present` may be the right one.
    template <class Players, class Bots>
    static Ref<CharacterController> Give(Ref<CharacterController> present, SceneObject& object, bool isPlayers) {
        if (present && present->_pIsAiInput() != isPlayers) return present;
        if (present) Destroy(present);
        if (isPlayers) return object.Add<Players>();
        return object.Add<Bots>();
    }

    void OnDeactivation() override;

protected:
    // A blow, a flight or a dance goes on by itself: the stick rests.
    bool DoesMoveSteer();

    Ref<ActorLogicIslandHopper> _actorLogicHopper;

private:
    Vec2 _joystick;
    bool _isEnabled = true, _jumpPressed = false, _wasPressed = false;
};
