#pragma once

#include "engine/core/TovakAssetSingleton.h"
#include "runtime/picture/Material.h"

// Cheaper materials for weak devices.
class LowFidelityMaterialLookUp : public TovakAssetSingleton<LowFidelityMaterialLookUp> {
    DESCRIBED(LowFidelityMaterialLookUp)
public:
    struct Row {
        DESCRIBED(Row)
        Ref<Material> _normalMaterial, _loFiMaterial;
    };

    // From the first row of the normal one, or none.
    Ref<Material> GetLowFidelityMaterial(const Ref<Material>& normalMaterial) const;

private:
    std::vector<Row> _rows;  // authored
};
