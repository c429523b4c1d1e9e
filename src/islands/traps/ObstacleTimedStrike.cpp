/*
 * Common course of the timed traps: the timer, or a hopper who enters, starts the animation, and
 * the animation's event then calls Strike in the derived class. The blow therefore comes later
 * than BeginStrike.
 */
#include "islands/traps/ObstacleTimedStrike.h"

#include "presentation/audio/SoundFacade.h"
#include "runtime/animation/StateMachine.h"
#include "runtime/core/Random.h"
#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"
#include "runtime/picture/ParticleSystem.h"

DESCRIBE(ObstacleTimedStrike, ObstacleApplyForce, _springOnTrigger, _randomiseTimePeriod, _timeOffsetStart)

void ObstacleTimedStrike::OnCreation() {
    ObstacleApplyForce::OnCreation();
    _anims = Object().GetBelow<StateMachine>(true);
}

void ObstacleTimedStrike::StartOperation() {
    ObstacleApplyForce::StartOperation();
    // With a period of 5 and an offset of 2, the first strike begins after about 3 seconds.
    _timerRaise = _timeOffsetStart;
}
void ObstacleTimedStrike::StopOperation() {
    ObstacleApplyForce::StopOperation();
    if (_anims) _anims->SetTrigger(ANIMTRIG_RESET);
}

void ObstacleTimedStrike::BeginStrike() {
    if (_anims) _anims->SetBool(ANIMBOOL_GO, true);
}
void ObstacleTimedStrike::OnHopperEnteredTriggerVolume(int, const Hopper&) {
    if (_springOnTrigger) BeginStrike();
}

void ObstacleTimedStrike::EachFrame() {
    ObstacleApplyForce::EachFrame();
    if (!_pActive() || _springOnTrigger) return;
    _timerRaise += Time::Delta();
    if (_timerRaise <= _pPeriod()) return;
    BeginStrike();
    // The random value is a head start on the next wait: with a period of 5 and 1.5 seconds up it
    // lies between 1.5 and 6.5. A value of 4 leaves a wait of 1 second; one above 5 begins the
    // next strike in the following frame.
    _timerRaise = _randomiseTimePeriod ? Random::Float(_pTimeUp(), LongestHeadStart()) : 0;
}

void ObstacleTimedStrike::Strike(const char* sound, const Effects& effects) {
    if (_pIsInCameraView()) {
        for (const auto& effect : effects)
            if (effect) effect->Play();
        SoundFacade::PlayOneShotSFX(sound, _pPosOrigin());
    }
    // Stands outside the view check, since hoppers must be thrown whether or not the camera sees
    // the trap.
    PushLocalHoppers();
}
void ObstacleTimedStrike::PushLocalHoppers() {
    for (const Hopper& hopper : _pLocalHoppersInVolume()) ApplyForce(hopper);
}
