/*
 * Starts the particles of an effect when it is activated, and once they have stopped gives the
 * object back to its local pool or destroys it.
 */
#include "net/pools/PlayFxAndDestroy.h"

#include "net/pools/PoolHubLocal.h"
#include "runtime/picture/ParticleSystem.h"

DESCRIBE(PlayFxAndDestroy, Component, _fxParticles, _poolType)

void PlayFxAndDestroy::OnActivation() {
    if (_fxParticles) _fxParticles->Play();
}

void PlayFxAndDestroy::EachFrame() {
    if (!_fxParticles || _fxParticles->IsPlaying()) return;
    const bool isPooled = _poolType != ePooledTypeLocal::NUM_TYPES && PoolHubLocal::_pExists();
    // The hub answers false for an object it has no hook for, and then this one is destroyed too.
    if (!isPooled || !PoolHubLocal::_pInstance()->ReturnInstance(Object().Id(), _poolType)) Destroy(Object());
}
