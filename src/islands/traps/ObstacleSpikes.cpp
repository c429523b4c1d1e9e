/*
 * Spikes driven by the timer of ObstacleTimedStrike: the animation's event ends the go signal and
 * strikes.
 */
#include "islands/traps/ObstacleSpikes.h"

#include "runtime/animation/StateMachine.h"
#include "runtime/picture/ParticleSystem.h"

DESCRIBE(ObstacleSpikes, ObstacleTimedStrike, _timeBetweenSpikes, _pfxOnRaise, OnAnimTrigRaise)

void ObstacleSpikes::OnAnimTrigRaise() {
    // Go is a bool and stays set until it is cleared here; the next BeginStrike sets it again.
    if (_pAnims()) _pAnims()->SetBool(ANIMBOOL_GO, false);
    Strike("GAME_OBST_EMERGE", _pfxOnRaise);
}
