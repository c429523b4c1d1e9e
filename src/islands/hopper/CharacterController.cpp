/*
 * Holds the state of stick and jump button for somebody on foot, whether a player or a bot sets
 * it. Setters keep the stick within its length and turn a held button into single presses.
 */
#include "islands/hopper/CharacterController.h"

#include "actors/MovementSystemBase.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "match/ControllerNetworkGame.h"

DESCRIBE(CharacterController, Component)

void CharacterController::_pActorLogicHopper(const Ref<ActorLogicIslandHopper>& hopper) { _actorLogicHopper = hopper; }

void CharacterController::_pWorldSpaceJoystick(Vec2 value) {
    if (ControllerNetworkGame::_pTreasureIslandRising()) value = {};
    // (3, 4) becomes (0.6, 0.8), while (0.3, 0.4) stays as it is, so slow walking remains
    // possible.
    _joystick = value.LengthSqr() > 1 ? value.Normalised() : value;
}

void CharacterController::_pJumpPressed(bool pressed) {
    const bool isNew = pressed && !_jumpPressed;
    _jumpPressed = pressed;
    // Letting go does not clear it; only TakeJumpPress or deactivation does.
    _wasPressed |= isNew;
    if (isNew && _actorLogicHopper) _actorLogicHopper->OnJumpPressed();
}

bool CharacterController::DoesMoveSteer() {
    const MovementSystemBase* const moves = _actorLogicHopper ? _actorLogicHopper->_pMovementSystem() : nullptr;
    if (!moves || !moves->_pMoveControllingMovement()) return false;
    if (!SamePoint(_joystick, {})) _pWorldSpaceJoystick({});
    return true;
}

void CharacterController::OnDeactivation() {
    _pWorldSpaceJoystick({});
    _pJumpPressed(false);
    // Releasing the button leaves a press not yet taken, which would make him jump when he is next
    // active.
    _wasPressed = false;
}
