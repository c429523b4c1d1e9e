// What the particles of the same object look like.
#pragma once

#include "runtime/picture/Renderer.h"

class ParticleRenderer : public Renderer {
    DESCRIBED(ParticleRenderer)
public:
    const Ref<Material>& TrailMaterial() const { return _trailMaterial; }
    void SetTrailMaterial(const Ref<Material>& material) { _trailMaterial = material; }

private:
    Ref<Material> _trailMaterial;
};
