// An effect that goes back to its pool when it has played.
#pragma once

#include "net/pools/ePooledTypeLocal.h"
#include "runtime/core/Component.h"

class ParticleSystem;

class PlayFxAndDestroy : public Component {
    DESCRIBED(PlayFxAndDestroy)
public:
    void OnActivation() override;
    void EachFrame() override;

protected:
    // Authored.
    Ref<ParticleSystem> _fxParticles;
    ePooledTypeLocal _poolType = ePooledTypeLocal::NUM_TYPES;  // NUM_TYPES: in no pool, it is destroyed
};
