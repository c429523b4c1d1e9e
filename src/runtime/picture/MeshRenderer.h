// Shows a mesh where its object stands.
#pragma once

#include "runtime/picture/Mesh.h"
#include "runtime/picture/Renderer.h"

class MeshRenderer : public Renderer {
    DESCRIBED(MeshRenderer)
public:
    static const std::vector<MeshRenderer*>& All();  // the running ones

    const Ref<Mesh>& GetMesh() const { return _mesh; }
    void SetMesh(const Ref<Mesh>& mesh) { _mesh = mesh; }
    // How far the shape has gone to one of its mesh's blends, 0 to 100.
    void SetBlend(size_t index, float weight);
    float Blend(size_t index) const { return index < 2 ? (index ? _blend1 : _blend0) : 0; }

    // All but its foot is nearly clear before what is KeptInView, and close before the camera.
    void SetOpens(bool value) { _opens = value; }
    bool Opens() const { return _opens; }
    // Then it doesn't open in places, but all of it as one thing, so far. Negative: in places.
    void SetClear(float share) { _clear = share; }
    float Clear() const { return _clear; }

    // Its opacity 0; more: all its colours go towards this one, brightly, as of what is hit.
    void SetFlash(Colour colour) { _flash = colour; }
    Colour Flash() const { return _flash; }

    void OnActivation() override;
    void OnDeactivation() override;

private:
    Ref<Mesh> _mesh;
    float _blend0 = 0, _blend1 = 0;
    bool _opens = false;
    float _clear = -1;
    Colour _flash{1, 1, 1, 0};
    size_t _place = 0;  // in All
};
