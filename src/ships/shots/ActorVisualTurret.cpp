#include "ships/shots/ActorVisualTurret.h"

#include "presentation/audio/SoundFacade.h"
#include "runtime/picture/ParticleSystem.h"

DESCRIBE(ActorVisualTurret, ActorVisualProject, _pfxFire)

void ActorVisualTurret::OnFired() {
    if (!_isInCameraViewPart) return;
    if (_pfxFire) _pfxFire->Play();
    SoundFacade::PlayOneShotSFX("GAME_CANNON_FIRE", _pTargetPos());
    SoundFacade::PlayOneShotSFX("GAME_ABILITY_TURRET_FIRE", _pTargetPos(), {.delay = 0.15f});
}
