// How a button feels: it shrinks under the finger, clicks, and fades while it cannot be pressed.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Enum.h"
#include "runtime/interface/Button.h"
#include "runtime/interface/CanvasGroup.h"
#include "runtime/interface/PointerData.h"

// Stands beside a button of scale 1, and before it: what a click does may switch the button off.
class ButtonEffects : public Component {
    DESCRIBED(ButtonEffects)
public:
    enum class ePressEffect { NONE = 0, SHRINK = 1 };
    enum class eSound { SELECT = 0, BACK = 1, NONE = 2 };

    static constexpr float DISABLED_ALPHA = 0.5f;
    static constexpr float ANIM_DURATION_SHRINK = 0.1f;  // seconds
    static constexpr float SHRINK_WIDTH_DELTA_PIXELS = 20;

    void CalculateShrinkScale();

    void OnCreation() override;
    void OnActivation() override;
    void EachFrame() override;
    void OnPointerDown(const PointerData& pointer) override;
    void OnPointerUp(const PointerData& pointer) override;
    void OnPointerExit(const PointerData& pointer) override { OnPointerUp(pointer); }
    void OnPointerClick(const PointerData& pointer) override;

private:
    void Animate();
    void Show(Vec3 scale, float share);  // of the full size

    ePressEffect _pressEffect = ePressEffect::SHRINK;  // authored
    bool _setAlphaBasedOnInteractability = true;       // authored
    eSound _sound = eSound::SELECT;                    // authored

    Ref<Button> _btnParent;
    Ref<CanvasGroup> _canvasGroup;
    Vec3 _initScale;
    bool _isPressed = false, _isAnimating = false;
    float _animTimer = 0;
    float _scaleShrink = 1;  // while pressed; 1: not reckoned yet
};
DESCRIBE_ENUM(ButtonEffects::ePressEffect, NONE, SHRINK)
DESCRIBE_ENUM(ButtonEffects::eSound, SELECT, BACK, NONE)
