// Plays an effect whenever its object is switched on, and switches it off when the effect has ended.
#pragma once

#include "runtime/core/Component.h"

class ParticleSystem;

class DisableFxOnFinish : public Component {
    DESCRIBED(DisableFxOnFinish)
public:
    void OnActivation() override;
    void EachFrame() override;

private:
    Ref<ParticleSystem> _fxParticles;  // without one the object stays on
};
