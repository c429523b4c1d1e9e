/*
 * Finds the cheaper material by a linear search through the authored rows.
 */
#include "presentation/fidelity/LowFidelityMaterialLookUp.h"

#include <algorithm>

DESCRIBE(LowFidelityMaterialLookUp::Row, void, _normalMaterial, _loFiMaterial)
DESCRIBE(LowFidelityMaterialLookUp, TovakAssetSingleton<LowFidelityMaterialLookUp>, _rows)

Ref<Material> LowFidelityMaterialLookUp::GetLowFidelityMaterial(const Ref<Material>& normalMaterial) const {
    const auto row = std::ranges::find(_rows, normalMaterial, &Row::_normalMaterial);
    // A null material could match a row whose normal one was left empty, so it is ruled out here.
    return normalMaterial && row != _rows.end() ? row->_loFiMaterial : nullptr;
}
