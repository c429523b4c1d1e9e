/*
 * Works stick and button for a bot. Each frame it turns the way to the brain's follow point into a
 * stick, and the brain's jump and stuck signals into a button, unless a move steers him.
 */
#include "islands/hopper/CharacterController_AI.h"

#include "actors/MovementSystemBase.h"
#include "islands/hopper/ActorLogicIslandHopper.h"
#include "islands/hopper/BrainHopper.h"

DESCRIBE(CharacterController_AI, CharacterController)

void CharacterController_AI::EachFrame() {
    if (!_actorLogicHopper || DoesMoveSteer()) return;
    _pWorldSpaceJoystick(Way());
    _pJumpPressed(WantsJump());
}

Vec2 CharacterController_AI::Way() const {
    const BrainActorBase* const brain = _actorLogicHopper->_pBrain();
    if (!brain || brain->_pIsAtCurrentDestination() || !brain->_pMoveBehaviour()) return {};
    const Vec3 offset = brain->_pFollowPos() - _actorLogicHopper->_pPosition();
    constexpr float Near = 0.3f;  // metres, in which he slows down
    const Vec2 level{offset.x, offset.z};
    // At 0.15 m the stick is half out, from 0.3 m on fully. The first branch also takes a distance
    // of zero, which has no direction to normalise.
    const Vec2 way = level.Length() < Near ? level / Near : level.Normalised();
    const MovementSystemBase* const moves = _actorLogicHopper->_pMovementSystem();
    if (!moves) return way;
    // In a fall that is no jump the stick rests.
    if (!moves->_pIsJumping()) return _actorLogicHopper->_pIsGrounded() ? way : Vec2();
    const float since = moves->_pCurrentMove()->_pTimeSinceStart();
    // After 0.05 seconds two thirds are left, at 0.15 nothing; from then on he steers fully in the
    // air.
    return since <= TIME_JUMP_INTRO ? way * ((TIME_JUMP_INTRO - since) / TIME_JUMP_INTRO) : way;
}

// Held until he lands.
bool CharacterController_AI::WantsJump() const {
    const BrainHopper* const brain = _actorLogicHopper->_pBrainHopper();
    if (!brain) return false;
    // If he is still on the ground a frame later the button is let go, so that the next press
    // counts as new.
    if (_pJumpPressed()) return !_actorLogicHopper->_pIsGrounded();
    return brain->_pOnJumpLink() || brain->_pStuckTimerNorm() > 0.5f;
}
