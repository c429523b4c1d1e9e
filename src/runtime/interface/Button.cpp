/*
 * Turns a pointer's click into Click() once the button's own switch and the canvas groups above it
 * both allow it.
 */
#include "runtime/interface/Button.h"

#include "runtime/interface/CanvasGroup.h"

DESCRIBE(Button, Component, _interactable, _onClick, Click)

bool Button::ReactsToFingers() const { return _interactable && CanvasGroup::IsInteractable(*this); }
void Button::OnPointerClick(const PointerData&) {
    if (ReactsToFingers()) Click();
}
