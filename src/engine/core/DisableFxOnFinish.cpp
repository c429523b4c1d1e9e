/*
 * Starts the effect on activation, then polls it in EachFrame and deactivates the object at the
 * first frame without playback.
 */
#include "engine/core/DisableFxOnFinish.h"

#include "engine/core/Extensions.h"
#include "runtime/picture/ParticleSystem.h"

DESCRIBE(DisableFxOnFinish, Component, _fxParticles)

void DisableFxOnFinish::OnActivation() {
    if (_fxParticles) _fxParticles->Play();
}
void DisableFxOnFinish::EachFrame() {
    if (_fxParticles && !_fxParticles->IsPlaying()) Extensions::SetActiveIfChanged(Object(), false);
}
