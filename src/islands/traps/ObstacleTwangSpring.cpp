/*
 * A timed strike with a short or a long warning, chosen by which animation bool BeginStrike sets.
 * The clip calls back while winding up, for a sound alone, and at the release, for the blow.
 */
#include "islands/traps/ObstacleTwangSpring.h"

#include "presentation/audio/SoundFacade.h"
#include "runtime/animation/StateMachine.h"
#include "runtime/picture/ParticleSystem.h"

DESCRIBE(ObstacleTwangSpring, ObstacleTimedStrike, _longPreWarn, _timeBetweenRelease, _pfxOnRaise, OnAnimTrigRaise,
         OnAnimTrigCrank)

void ObstacleTwangSpring::BeginStrike() {
    if (_pAnims()) _pAnims()->SetBool(_pPreWarnAnimBool(), true);
}

void ObstacleTwangSpring::OnAnimTrigRaise() {
    if (_pAnims()) {
        // Clears both, whichever was set, so that the board doesn't go off again before the next
        // BeginStrike.
        _pAnims()->SetBool(ANIMBOOL_GO, false);
        _pAnims()->SetBool(ANIMBOOL_GO_LONG, false);
    }
    Strike("GAME_OBST_SPRING", _pfxOnRaise);
}
void ObstacleTwangSpring::OnAnimTrigCrank() {
    if (_pIsInCameraView()) SoundFacade::PlayOneShotSFX("GAME_OBST_CRANK", _pPosOrigin());
}
