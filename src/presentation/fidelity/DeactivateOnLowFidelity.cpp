/*
 * On a weak device, as FidelityFacade judges it at creation, turns off the authored components, or
 * the whole object when the list is empty; null entries are skipped.
 */
#include "presentation/fidelity/DeactivateOnLowFidelity.h"

#include "presentation/fidelity/FidelityFacade.h"
#include "runtime/core/SceneObject.h"

DESCRIBE(DeactivateOnLowFidelity, Component, _components)

void DeactivateOnLowFidelity::OnCreation() {
    if (FidelityFacade::_pIsLowFidelity()) DoDeactivate();
}
void DeactivateOnLowFidelity::DoDeactivate() {
    if (_components.empty()) Object().SetActive(false);
    for (const Ref<Component>& component : _components)
        if (component) component->SetEnabled(false);
}
