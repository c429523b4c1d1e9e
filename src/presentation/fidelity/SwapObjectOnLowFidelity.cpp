/*
 * On a weak device, hides one authored object and shows the other at creation; otherwise both stay
 * as they were.
 */
#include "presentation/fidelity/SwapObjectOnLowFidelity.h"

#include "presentation/fidelity/FidelityFacade.h"

DESCRIBE(SwapObjectOnLowFidelity, Component, originalGO, lowFiGO)

void SwapObjectOnLowFidelity::OnCreation() {
    if (FidelityFacade::_pIsLowFidelity()) DoSwap();
}
void SwapObjectOnLowFidelity::DoSwap() {
    originalGO->SetActive(false);
    lowFiGO->SetActive(true);
}
