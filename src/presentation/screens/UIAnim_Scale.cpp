/*
 * Scales an element in every frame, starting over with the delay at each activation.
 */
#include "presentation/screens/UIAnim_Scale.h"

#include "runtime/core/SceneObject.h"

DESCRIBE(UIAnim, Component)
DESCRIBE(UIAnim_Scale, UIAnim, _curve, _delay)

void UIAnim_Scale::OnCreation() { _initScale = transform().LocalScale(); }
void UIAnim_Scale::OnActivation() {
    _time = -_delay;
    Step(transform());
}

UIAnim_Scale& UIAnim_Scale::Pulse(SceneObject& target) {
    auto& pulse = target.Add<UIAnim_Scale>();
    // From 1 up to 1.2 at half time and back to 1, so the loop has no jump.
    pulse._curve = {{{0, 1}, {0.5f, 1.2f}, {1, 1}}, Curve::After::Loop};
    return pulse;
}
