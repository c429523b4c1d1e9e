// Cheaper materials on weak devices.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/picture/Material.h"

// Gives renderers other materials, once, when it is created.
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
