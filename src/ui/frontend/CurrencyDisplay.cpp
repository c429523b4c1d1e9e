/*
 * Keeps two labels at the player's soft and hard currency while the component is active, by
 * listening to the change events of ControllerInventory from activation to deactivation.
 */
#include "ui/frontend/CurrencyDisplay.h"

#include "progression/ControllerInventory.h"
#include "progression/GlobalDefines.h"

DESCRIBE(CurrencyDisplay, Component, _txtCurrencySoft, _txtCurrencyHard)

void CurrencyDisplay::OnActivation() {
    ControllerInventory::_OnCurrentyChangeSoft.Add(this, &CurrencyDisplay::ShowSoft);
    ControllerInventory::_OnCurrentyChangeHard.Add(this, &CurrencyDisplay::ShowHard);
    // The events tell only of changes from now on, so the amounts as they stand are fetched here
    // once. Without this, what changed while nobody listened would stay unseen.
    ShowSoft(ControllerInventory::_pCurrencySoft());
    ShowHard(ControllerInventory::_pCurrencyHard());
}
void CurrencyDisplay::OnDeactivation() {
    ControllerInventory::_OnCurrentyChangeSoft.Remove(this, &CurrencyDisplay::ShowSoft);
    ControllerInventory::_OnCurrentyChangeHard.Remove(this, &CurrencyDisplay::ShowHard);
}
void CurrencyDisplay::ShowSoft(double amount) {
    if (_txtCurrencySoft) _txtCurrencySoft->SetText(GlobalDefines::DoubleToFormattedString(amount));
}
void CurrencyDisplay::ShowHard(double amount) {
    if (_txtCurrencyHard) _txtCurrencyHard->SetText(GlobalDefines::DoubleToFormattedString(amount));
}
