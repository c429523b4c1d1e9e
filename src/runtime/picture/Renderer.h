// Components that show something in the scene.
#pragma once

#include <vector>

#include "runtime/core/Component.h"
#include "runtime/picture/Camera.h"
#include "runtime/picture/Material.h"
#include "runtime/picture/Mesh.h"

class Renderer : public Component {
    DESCRIBED(Renderer)
public:
    // The first slot. None is legal: the shapes' own colours show.
    const Ref<Material>& SharedMaterial() const;
    void SetSharedMaterial(const Ref<Material>& material);
    const std::vector<Ref<Material>>& SharedMaterials() const { return _materials; }
    void SetSharedMaterials(std::vector<Ref<Material>> materials) { _materials = std::move(materials); }
    // This renderer's own copy, made at the first request; who asks destroys it. A new shared material replaces it.
    Material& OwnMaterial(size_t slot = 0);
    // Other values for this renderer only, whatever its material is. Slot -1: all.
    void SetOverride(const MaterialValues& values, int slot = -1);
    const MaterialValues* Override(size_t slot) const;
    const Ref<Material>& MaterialOf(size_t slot) const;

private:
    std::vector<Ref<Material>> _materials;
    std::vector<std::pair<int, MaterialValues>> _overrides;  // by slot
    std::vector<Ref<Material>> _own;
};

class MeshRenderer : public Renderer {
    DESCRIBED(MeshRenderer)
public:
    static const std::vector<MeshRenderer*>& All();  // the running ones

    const Ref<Mesh>& GetMesh() const { return _mesh; }
    void SetMesh(const Ref<Mesh>& mesh) { _mesh = mesh; }
    // How far the shape has gone to one of its mesh's blends, 0 to 100.
    void SetBlend(size_t index, float weight);
    float Blend(size_t index) const { return index < 2 ? (index ? _blend1 : _blend0) : 0; }

    void OnActivation() override;
    void OnDeactivation() override;

private:
    Ref<Mesh> _mesh;
    float _blend0 = 0, _blend1 = 0;
    size_t _place = 0;  // in All
};

// Beside a mesh renderer: lets it wave. Looks only.
class Cloth : public Component {
    DESCRIBED(Cloth)
public:
    Vec3 ExternalAcceleration() const { return _externalAcceleration; }
    void SetExternalAcceleration(Vec3 acceleration) { _externalAcceleration = acceleration; }
    Vec3 RandomAcceleration() const { return _randomAcceleration; }
    void SetRandomAcceleration(Vec3 acceleration) { _randomAcceleration = acceleration; }

private:
    Vec3 _externalAcceleration{0, 0, -4}, _randomAcceleration{2, 2, 2};
};

// A line round this object's meshes and those below.
class Outline : public Component {
    DESCRIBED(Outline)
public:
    static const std::vector<Outline*>& All();
    Colour GetColour() const { return _colour; }
    void SetColour(Colour colour) { _colour = colour; }

    void OnActivation() override;
    void OnDeactivation() override;

private:
    Colour _colour;
};

// Meshes without scene objects, for the frame under way only.
class Drawing {
public:
    struct Submitted {
        Ref<Mesh> mesh;
        size_t slot;
        Ref<Material> material;
        Mat4 matrix;
        int layer;
        Ref<Camera> camera;  // none: all
        bool isForAll;
    };
    static void Submit(const Ref<Mesh>& mesh, size_t slot, const Ref<Material>& material, const Mat4& matrix, int layer,
                       const Ref<Camera>& camera = nullptr);
    static std::vector<Submitted>& OfFrame();
};
