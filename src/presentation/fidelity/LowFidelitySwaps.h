// What scenes change about their objects on weak devices: once, when the object is created.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/picture/Material.h"

// Gives renderers other materials.
class LowFidelityMaterialSwap : public Component {
    DESCRIBED(LowFidelityMaterialSwap)
public:
    void OnCreation() override;
    void DoSwap();

private:
    Ref<Material> _lowFiMaterial;           // authored; none: by LowFidelityMaterialLookUp
    Ref<Material> _specificNormalMaterial;  // authored; none: whatever they have
    bool _affectChildren = false;           // authored: all below the object, too
};

// Switches components off, or the whole object when none are given.
class DeactivateOnLowFidelity : public Component {
    DESCRIBED(DeactivateOnLowFidelity)
public:
    void OnCreation() override;
    void DoDeactivate();

private:
    std::vector<Ref<Component>> _components;  // authored
};

// Shows another object instead.
class SwapObjectOnLowFidelity : public Component {
    DESCRIBED(SwapObjectOnLowFidelity)
public:
    void OnCreation() override;
    void DoSwap();

private:
    Ref<SceneObject> originalGO, lowFiGO;  // authored
};
