/*
 * Multiplies an object's own scale by a factor that rises from 1 to the peak and falls back,
 * following a clock that each trigger restarts. The static Pop adds a component for one such run.
 * The scale is written every frame, at rest too, so changes from elsewhere do not last.
 */
#include "presentation/screens/ScalePopper.h"

#include "runtime/core/SceneObject.h"
#include "runtime/core/Time.h"

DESCRIBE(ScalePopper, Component, _popScale, _popTime, _unpopTime, _popEasing, _unpopEasing)

void ScalePopper::Pop(SceneObject& obj, float popScale, float popTime, float unpopTime, Easing::EaseType popEasing,
                      Easing::EaseType unpopEasing, const Action& onEndPop) {
    auto& popper = obj.Add<ScalePopper>();
    popper._popScale = popScale;
    popper._popTime = popTime;
    popper._unpopTime = unpopTime;
    popper._popEasing = popEasing;
    popper._unpopEasing = unpopEasing;
    popper.TriggerPop([self = Ref(popper), onEndPop] {
        Destroy(self);
        onEndPop();
    });
}

void ScalePopper::OnCreation() {
    // The scale of an object that pops already is not its own.
    const ScalePopper* other = Object().Get<ScalePopper>();
    // If the search finds this very component, it is not popping yet, and the present scale is
    // taken.
    _baseScale = other->_isPopping ? other->_baseScale : transform().LocalScale();
}

void ScalePopper::TriggerPop(const Action& onEnd) {
    _isPopping = true;
    _popClock = 0;
    _onNextPopEnd.Add(onEnd);
}

void ScalePopper::EachFrame() { UpdatePop(Time::Delta()); }

void ScalePopper::UpdatePop(float dt) {
    if (_isPopping) _popClock += dt;
    const float factor = _isPopping ? PopFactor() : 1;
    // An easing may overshoot: with a peak of 2, a factor of 2.3 becomes 2 and one of 0.9 becomes
    // 1.
    transform().SetLocalScale(_baseScale * std::min(std::max(factor, 1.f), _popScale));
    if (!_isPopping || _popClock < _popTime || factor > 1) return;
    // Cleared before the callbacks run, so that one of them can trigger a new pop without losing
    // it.
    _isPopping = false;
    _onNextPopEnd.Take()();
}

float ScalePopper::PopFactor() {
    // A _popTime of 0 skips the rise. With 0.1 up and 0.2 back, a clock of 0.25 is 0.15 into the
    // way back.
    if (_popClock < _popTime) return Easing::Ease(_popEasing, _popClock, _popTime, 1.f, _popScale);
    const float since = _popClock - _popTime;
    return since < _unpopTime ? Easing::Ease(_unpopEasing, since, _unpopTime, _popScale, 1.f) : 1;
}
