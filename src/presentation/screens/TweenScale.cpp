#include "presentation/screens/TweenScale.h"

#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"

DESCRIBE(TweenScale, Component, _curve, _delay, _doPlayOnAwake, Play, Stop, ResetScale)
DESCRIBE(UIAnim, Component)
DESCRIBE(UIAnim_Scale, UIAnim, _curve, _delay)

bool ScaleCurve::Step(Transform& target) {
    const bool isOver = _curve.after == Curve::After::Stop && _time >= _curve.EndTime();
    if (_curve.keys.empty() || isOver) return false;
    _time += Time::UnscaledDelta();
    target.SetLocalScale(_initScale * _curve.At(std::max(0.f, _time)));
    return _time < _curve.EndTime();
}

void TweenScale::OnCreation() {
    _initScale = transform().LocalScale();
    _isPlaying = _doPlayOnAwake;
}
void TweenScale::OnActivation() {
    if (!_isPlaying) _time = -_delay;
    EachFrame();
}
void TweenScale::EachFrame() {
    if (_isPlaying) _isPlaying = Step(transform());
}
void TweenScale::ResetScale() { transform().SetLocalScale(_initScale); }

void UIAnim_Scale::OnCreation() { _initScale = transform().LocalScale(); }
void UIAnim_Scale::OnActivation() {
    _time = -_delay;
    Step(transform());
}

UIAnim_Scale& UIAnim_Scale::Pulse(SceneObject& target) {
    auto& pulse = target.Add<UIAnim_Scale>();
    pulse._curve = {{{0, 1}, {0.5f, 1.2f}, {1, 1}}, Curve::After::Loop};
    return pulse;
}
