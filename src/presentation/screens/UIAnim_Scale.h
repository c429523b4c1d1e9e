// An element that grows and shrinks.
#pragma once

#include "presentation/screens/ScaleCurve.h"
#include "runtime/core/Component.h"

// Base of animations of the interface.
class UIAnim : public Component {
    DESCRIBED(UIAnim)
};

// Each time it is switched on.
class UIAnim_Scale : public UIAnim, public ScaleCurve {
    DESCRIBED(UIAnim_Scale)
public:
    // The object grows a little and shrinks again, once a second, as long as the component exists.
    static UIAnim_Scale& Pulse(SceneObject& target);

    void OnCreation() override;
    void OnActivation() override;
    void EachFrame() override { Step(transform()); }
};
