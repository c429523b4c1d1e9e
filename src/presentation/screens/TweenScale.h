// Objects that grow and shrink along a curve.
#pragma once

#include "runtime/core/Component.h"
#include "runtime/core/Curve.h"
#include "runtime/core/Maths.h"

// What the two below have in common. In real time: it goes on while the game is paused.
class ScaleCurve {
protected:
    bool Step(Transform& target);  // false at the end of the curve

    Curve _curve;      // authored: factor of the scale by seconds
    float _delay = 0;  // authored: seconds

    Vec3 _initScale;
    float _time = 0;
};

// Once, when it is told. After the end it waits until it is switched off and on again.
class TweenScale : public Component, public ScaleCurve {
    DESCRIBED(TweenScale)
public:
    void Play() { _isPlaying = true; }
    void Stop() { _isPlaying = false; }
    void ResetScale();

    void OnCreation() override;
    void OnActivation() override;
    void EachFrame() override;

private:
    bool _doPlayOnAwake = false;  // authored
    bool _isPlaying = false;
};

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
