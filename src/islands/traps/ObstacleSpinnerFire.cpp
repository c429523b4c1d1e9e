/*
 * A spinner whose fire burns only while it is active and in view.
 */
#include "islands/traps/ObstacleSpinnerFire.h"

#include "runtime/picture/ParticleSystem.h"

DESCRIBE(ObstacleSpinnerFire, ObstacleSpinner, _pfxFire)

void ObstacleSpinnerFire::EachFrame() {
    ObstacleSpinner::EachFrame();
    const bool burns = _pActive() && _pIsInCameraView();
    // Acts on a change only, so that Play and Stop aren't called in every frame.
    if (!_pfxFire || _pfxFire->IsPlaying() == burns) return;
    if (burns) _pfxFire->Play();
    else _pfxFire->Stop();
}
