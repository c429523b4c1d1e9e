// The shadow on the water below something that falls: it grows, so that one sees where the thing will come down.
#pragma once

#include "runtime/core/Component.h"

class ParticleSystem;

// On an object below the falling one, with the particles that are the shadow.
class FallingShadow : public Component {
    DESCRIBED(FallingShadow)
public:
    void OnCreation() override;
    void OnActivation() override { AfterEachFrame(); }
    void AfterEachFrame() override;

private:
    float _height = 30, _sizeAbove = 1, _sizeBelow = 5;  // authored: metres; the sizes at that height, and at the water

    Ref<ParticleSystem> _particles;
};
