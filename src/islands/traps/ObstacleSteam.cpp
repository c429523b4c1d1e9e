/*
 * The animation's event strikes once and opens a time of 3.5 seconds in which the vent blows.
 * Until it runs out, hoppers are pushed as they stay or as they leave, whichever the force
 * settings ask for.
 */
#include "islands/traps/ObstacleSteam.h"

#include "runtime/animation/StateMachine.h"
#include "runtime/core/Time.h"
#include "runtime/picture/ParticleSystem.h"

DESCRIBE(ObstacleSteam, ObstacleTimedStrike, _timeBetweenForce, _pfxOnRaise, OnAnimTrigRaise)

void ObstacleSteam::StartOperation() {
    // Clears what is left of an earlier blow, which would otherwise go on pushing after a restart.
    _timerDuration = 0;
    ObstacleTimedStrike::StartOperation();
}
void ObstacleSteam::StopOperation() {
    _timerDuration = 0;
    ObstacleTimedStrike::StopOperation();
}

void ObstacleSteam::OnAnimTrigRaise() {
    if (_pAnims()) _pAnims()->SetBool(ANIMBOOL_GO, false);
    // Set before the strike, so the hoppers' stay and exit notices count from here on.
    _timerDuration = TIME_UP;
    Strike("GAME_OBST_AIR_BURST", _pfxOnRaise);
}

void ObstacleSteam::EachFrame() {
    if (_timerDuration > 0) _timerDuration -= Time::Delta();
    ObstacleTimedStrike::EachFrame();
}

void ObstacleSteam::OnHopperStayTriggerVolume(int, const Hopper& hopper) {
    if (Blows() && _pApplyForceOnStay()) ApplyForce(hopper);
}
void ObstacleSteam::OnHopperExitedTriggerVolume(int, const Hopper& hopper) {
    if (Blows() && _pApplyForceOnEnter()) ApplyForce(hopper);
}
