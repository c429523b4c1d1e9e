/*
 * Flips a state on a click, shows it by a mark and tells the listeners, in that order and only on
 * a change.
 */
#include "runtime/interface/Toggle.h"

#include "runtime/interface/CanvasGroup.h"

DESCRIBE(Toggle, Component, _isOn, _interactable, _mark, _onChanged)

void Toggle::SetOn(bool on) {
    if (std::exchange(_isOn, on) == on) return;
    Show();
    _onChanged(on);
}
void Toggle::Show() {
    if (_mark) _mark->SetEnabled(_isOn);
}
void Toggle::OnPointerClick(const PointerData&) {
    if (_interactable && CanvasGroup::IsInteractable(*this)) SetOn(!_isOn);
}
