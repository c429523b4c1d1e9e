// A component that shows something in the scene.
#pragma once

#include <vector>

#include "runtime/core/Component.h"
#include "runtime/picture/Material.h"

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
