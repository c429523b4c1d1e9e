// Lets an object drift and sway about its place.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Maths.h"

class NoiseProfile;

class MovementNoise : public Component {
    DESCRIBED(MovementNoise)
public:
    void OnCreation() override;
    void OnActivation() override;
    void EachFrame() override;

private:
    Ref<NoiseProfile> _noise;  // authored

    Vec3 _initPos;
    Quat _initRot;
    float _timeOffset = 0;  // seconds: objects of one profile don't sway in step
};
