/*
 * Each frame a clip is started or stopped to match whether the ship is free to move, in view and
 * in a running game; the clip's own call adds ripples and sound.
 */
#include "ships/TurtleAnimController.h"

#include "presentation/audio/SoundFacade.h"
#include "runtime/animation/ClipPlayer.h"
#include "runtime/core/SceneObject.h"
#include "runtime/picture/ParticleSystem.h"
#include "ships/ActorLogicBoat.h"
#include "ships/SeaMatch.h"

DESCRIBE(TurtleAnimController, Component, _turtleBoatLogic, _rippleParticles, PlayParticles)

void TurtleAnimController::OnCreation() { _turtleAnim = Object().Get<ClipPlayer>(); }
void TurtleAnimController::BeforeFirstFrame() { _boatOwner = Object().GetAbove<ActorLogicBoat>(); }

void TurtleAnimController::EachFrame() {
    if (!_turtleBoatLogic || !_turtleAnim) return;
    const bool rows = !_turtleBoatLogic->_pIsLockedInPlace() && _turtleBoatLogic->_pIsInCameraViewPart() &&
                      SeaMatch::_pGamePlayActive();
    // Nothing is done while both agree, so a running clip isn't started anew each frame.
    if (rows == _turtleAnim->IsPlaying()) return;
    if (rows) _turtleAnim->Play();
    else _turtleAnim->Stop();
}

void TurtleAnimController::PlayParticles() {
    if (_rippleParticles) _rippleParticles->Play();
    // The ship above this object decides about the sound, not the authored one that decides about
    // rowing.
    if (_boatOwner && _boatOwner->_pIsPlayer())
        SoundFacade::PlayOneShotSFX(AUDIOGROUP_GAME_SHIP_ROW, _boatOwner->_pPosition());
}
