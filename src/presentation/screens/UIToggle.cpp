/*
 * Keeps one of two states and shows the button object that belongs to it; a tap flips the state,
 * and listeners hear of it after the objects are switched.
 */
#include "presentation/screens/UIToggle.h"

#include "runtime/animation/Tween.h"
#include "runtime/core/SceneObject.h"
#include "runtime/interface/Button.h"

DESCRIBE(UIToggle, Component, _goButtonLeft, _goButtonRight)

void UIToggle::_pToggleState(eToggleState state) {
    // Setting the same state again ends here, so neither the objects nor the listeners are
    // bothered.
    if (std::exchange(__pToggleState, state) == state) return;
    UpdateToggledState();
    _OnToggleStateChanged(state);
}

void UIToggle::UpdateToggledState() {
    _goButtonLeft->SetActive(__pToggleState == eToggleState::LEFT);
    _goButtonRight->SetActive(__pToggleState == eToggleState::RIGHT);
}

void UIToggle::Toggle() {
    _pToggleState(__pToggleState == eToggleState::LEFT ? eToggleState::RIGHT : eToggleState::LEFT);
    for (const Ref<SceneObject>& button : {_goButtonLeft, _goButtonRight})
        Tweens::PunchScale(button, Vec3::One() * -0.075f, 0.2f, 0, 0);
}

// With a button beside it, it is as pressable as that.
void UIToggle::OnPointerClick(const PointerData&) {
    const Button* button = Object().Get<Button>();
    if (!button || button->ReactsToFingers()) Toggle();
}
