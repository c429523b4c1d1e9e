/*
 * On a weak device, replaces the shared materials of the object's renderers at creation, either by
 * one authored material or by what the look-up table holds for each.
 */
#include "presentation/fidelity/LowFidelityMaterialSwap.h"

#include "presentation/fidelity/FidelityFacade.h"
#include "presentation/fidelity/LowFidelityMaterialLookUp.h"
#include "runtime/picture/Renderer.h"

DESCRIBE(LowFidelityMaterialSwap, Component, _lowFiMaterial, _specificNormalMaterial, _affectChildren)

void LowFidelityMaterialSwap::OnCreation() {
    if (FidelityFacade::_pIsLowFidelity()) DoSwap();
}
void LowFidelityMaterialSwap::DoSwap() {
    const auto renderers = _affectChildren ? Object().GetAllBelow<Renderer>(true) : Object().GetAll<Renderer>();
    for (Renderer* renderer : renderers) {
        const Ref<Material> normal = renderer->SharedMaterial();
        // With a specific material authored, renderers that have another one are left alone.
        if (!normal || (_specificNormalMaterial && !(normal == _specificNormalMaterial))) continue;
        const Ref<Material> cheaper =
            _lowFiMaterial ? _lowFiMaterial : LowFidelityMaterialLookUp::_pInstance()->GetLowFidelityMaterial(normal);
        // The table may have no row for this material; the renderer then keeps it.
        if (cheaper) renderer->SetSharedMaterial(cheaper);
    }
}
