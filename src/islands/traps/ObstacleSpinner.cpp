/*
 * Turns a bar a little each frame while active, with a sound loop from start to stop, and pushes
 * hoppers that touch it. Derived spinners change the turn of a frame through _pRotationThisFrame
 * and the sounds through _pSounds.
 */
#include "islands/traps/ObstacleSpinner.h"

#include "islands/hopper/ActorLogicIslandHopper.h"
#include "presentation/audio/SoundFacade.h"
#include "runtime/core/Time.h"

DESCRIBE(ObstacleSpinner, ObstacleApplyForce, _clockwise, _speedDegPerSec, _transSpinner)
DESCRIBE(ObstacleSpinnerWood, ObstacleSpinner)

void ObstacleSpinner::StartOperation() {
    ObstacleApplyForce::StartOperation();
    StartLoop(_pSounds().turning, _pPosOrigin());
}
void ObstacleSpinner::StopOperation() {
    ObstacleApplyForce::StopOperation();
    DropLoop();
}

float ObstacleSpinner::Turned(float degreesPerSecond) const {
    // At 360 degrees a second and a frame of 0.02 seconds this gives 7.2 degrees clockwise, else
    // -7.2.
    return (_clockwise ? degreesPerSecond : -degreesPerSecond) * Time::Delta();
}
float ObstacleSpinner::_pRotationThisFrame() const { return _pActive() ? Turned(_speedDegPerSec) : 0; }

void ObstacleSpinner::EachFrame() {
    ObstacleApplyForce::EachFrame();
    // Asked through the virtual method, so that a derived spinner can go on turning after it has
    // been stopped.
    const float turn = _pRotationThisFrame();
    if (turn != 0 && _transSpinner)
        _transSpinner->SetRotation(Quat::About(Vec3::Up(), turn) * _transSpinner->Rotation());
}

void ObstacleSpinner::OnHopperEnteredTriggerVolume(int, const Hopper& hopper) {
    // Where force on entering is switched off, the impact sound is left out too.
    if (!_pActive() || !_pApplyForceOnEnter()) return;
    ApplyForce(hopper);
    // The push above doesn't depend on the view; only the sound does.
    if (_pIsInCameraView()) SoundFacade::PlayOneShotSFX(_pSounds().impact, hopper->_pTargetPos());
}
void ObstacleSpinner::OnHopperStayTriggerVolume(int, const Hopper& hopper) {
    // Comes again for as long as the hopper touches the bar, hence without a sound.
    if (_pActive() && _pApplyForceOnStay()) ApplyForce(hopper);
}
